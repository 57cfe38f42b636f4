using Pelmora.Creations.Images;

namespace Pelmora.Creations.PhotoPages;

/// <summary>Shows what a camera sees as a page of lines, live, and keeps such a page when the child takes a photo.</summary>
public sealed class PhotoSurface : Component
{
    [NamesDialog] private const string CaptureDialog = "PhotoCaptureDialog";
    private const int PageWidth = 1440;
    private const int PageHeight = 1080;

    private static readonly int[] Quad = [0, 1, 2, 0, 2, 3];

    /// <summary>What the slider leads through, from many fine lines to few bold ones of blurred pictures.</summary>
    private static readonly Look[] Looks =
    [
        new(EdgePow: 0.75f, OriginalStrength: 0.14f, Contrast: 10, Pow: 0.4f, Bold: -0.015f, Blur: 0.85f, Blur2: 0.8f),
        new(EdgePow: 1.9f, OriginalStrength: 0.53f, Contrast: 3.5f, Pow: 0.61f, Bold: 0.008f, Blur: 1.2f, Blur2: 1),
        new(EdgePow: 3, OriginalStrength: 0.8f, Contrast: 2, Pow: 0.8f, Bold: 0.03f, Blur: 1.5f, Blur2: 1.15f),
    ];

    private readonly RenderTarget[] _blurred = new RenderTarget[2];
    private RenderTarget _photo = null!;
    private RenderTarget _foundWays = null!;
    private RenderTarget _blurredWays = null!;
    private RenderTarget _foundLines = null!;
    private RenderTarget _foundStrokes = null!;
    private RenderTarget _preview = null!;
    private Material _plain = null!;
    private Material _ink = null!;
    private Material _ways = null!;
    private Material _lines = null!;
    private Material _strokes = null!;
    private bool _active;
    private bool _cameraOpened;
    private bool _capture;
    private bool _isStale;
    private long _drawnFor;
    private double _startTime;
    private Action? _activateEndAction;
    private Action? _captureEndAction;

    public required DeviceCamera DeviceCam { get; set; }
    public required TextureImage CameraFeed { get; set; }
    public required Image Cover { get; set; }
    public required Image Flash { get; set; }
    public required Node Frame { get; set; }
    public required GpuBlur Blur { get; set; }
    public required GpuBlur Blur2 { get; set; }

    /// <summary>Evens out which way the edges of a photo run.</summary>
    public required GpuBlur WaysBlur { get; set; }

    /// <summary>Rounds the edges of lines.</summary>
    public required GpuBlur InkBlur { get; set; }
    public required Material DiffOfGaussiansMaterial { get; set; }

    /// <summary>Is drawn instead of what the camera sees.</summary>
    public Texture? TestTexture2D { get; set; }

    /// <summary>For whoever runs <see cref="EdgeFilter"/> and <see cref="ShadowsFilter"/>; live pictures need neither.</summary>
    public EdgeSettings? EdgeSettings { get; set; }
    public ShadowSettings? ShadeSettings { get; set; }
    public OutlineProcess EdgeFilter { get; } = new() { ContrastValues = 200, AverageEdgeDirections = true };
    public ShadowProcess ShadowsFilter { get; } = new();

    /// <summary>The camera is on, and its lines are seen.</summary>
    public bool IsLive => _active && _cameraOpened;

    /// <summary>The page that was taken last.</summary>
    public Texture? FinalTexture { get; private set; }

    /// <summary>A page was taken since the camera was opened.</summary>
    public bool CaptureSuccess { get; private set; }

    public void Initialize()
    {
        DeviceCam.OnOpen += () => Log.Message("Open Camera");
        DeviceCam.OnClose += () => _cameraOpened = false;
        (_plain, _ink, _ways, _strokes) = (new("Flat"), new("PhotoInk"), new("PhotoWays"), new("PhotoStrokes"));
        _lines = DiffOfGaussiansMaterial.Copy();
        _preview = new(PageWidth, PageHeight, hasDepth: false);
        // Lines need no more detail than this, and a slow computer feels every pixel.
        _photo = new(PageWidth * 4 / 9, PageHeight * 4 / 9, hasDepth: false);
        _foundLines = new(_photo.Width, _photo.Height, hasDepth: false);
        _foundStrokes = new(_photo.Width, _photo.Height, hasDepth: false);
        _foundWays = new(_photo.Width, _photo.Height, hasDepth: false);
        _blurredWays = new(_photo.Width / 2, _photo.Height / 2, hasDepth: false);
        foreach (var (i, blur) in new[] { Blur, Blur2 }.Index())
            _blurred[i] = new(_photo.Width >> blur.Downsampling, _photo.Height >> blur.Downsampling, hasDepth: false);
        SetFilterValue(0.5f);
    }

    /// <param name="end">runs once: when the first picture is drawn, or when there will be none</param>
    public void Activate(Action? end)
    {
        _activateEndAction = end;
        Cover.Color = Flash.Color = Color.White.WithAlpha(0);
        (_capture, CaptureSuccess, _cameraOpened, _active) = (false, false, false, true);
        ShowCameraFeed();
        Run(DeviceCam.Open(FinishOpening));
    }

    public void Deactivate()
    {
        DeviceCam.Close();
        _active = false;
    }

    public void SwitchCamera(Action? end)
    {
        Deactivate();
        DeviceCam.SwitchCamera();
        Activate(end);
    }

    /// <param name="value">from 0, few lines, to 1</param>
    public void SetFilterValue(float value)
    {
        var place = (1 - Math.Clamp(value, 0, 1)) * (Looks.Length - 1);
        var first = Math.Min((int)place, Looks.Length - 2);
        var (from, to, share) = (Looks[first], Looks[first + 1], place - first);
        _lines.Set("_EdgePow", float.Lerp(from.EdgePow, to.EdgePow, share));
        _lines.Set("_OriginalStrength", float.Lerp(from.OriginalStrength, to.OriginalStrength, share));
        _lines.Set("_Contrast", float.Lerp(from.Contrast, to.Contrast, share));
        _lines.Set("_Pow", float.Lerp(from.Pow, to.Pow, share));
        _ink.Set("_Bold", float.Lerp(from.Bold, to.Bold, share));
        Blur.KernelSize = float.Lerp(from.Blur, to.Blur, share);
        Blur2.KernelSize = float.Lerp(from.Blur2, to.Blur2, share);
        _isStale = true;
    }

    /// <summary>Keeps the next picture as a page, and closes the camera.</summary>
    public void HandleCapture(Action? end)
    {
        Log.Warning($"PRESS CAPTURE AT: {Clock.UnscaledSeconds}", isRoutine: true);
        (_capture, _captureEndAction) = (true, end);
    }

    /// <summary>Nobody waits for the first picture any more.</summary>
    public void StopImageProcess() => FinishActivate();

    public void EndCapture()
    {
        if (!_active)
            return;
        Deactivate();
        var end = _captureEndAction;
        _captureEndAction = null;
        end?.Invoke();
        Log.Warning($"Full Image Process Time: {Clock.UnscaledSeconds - _startTime}", isRoutine: true);
    }

    public void ShowCameraFeed() => CameraFeed.Node.IsSwitchedOn = true;
    public void HideCameraFeed() => CameraFeed.Node.IsSwitchedOn = false;

    public void FinishActivate()
    {
        var end = _activateEndAction;
        _activateEndAction = null;
        end?.Invoke();
    }

    /// <summary>The lines over the shadows, once both filters have worked on the same picture.</summary>
    public PixelArray MergeImages()
    {
        var merged = new PixelArray(EdgeFilter.Original.Dims);
        for (var x = 0; x < merged.W; x++)
        {
            for (var y = 0; y < merged.H; y++)
                merged.Pixels[x, y] = ImageUtil.Multiply(EdgeFilter.Filtered.Pixels[x, y], ShadowsFilter.Filtered.Pixels[x, y]);
        }

        return merged;
    }

    /// <summary>The middle of a picture that has a wanted shape, in shares of its size.</summary>
    public static Rect CalcNormalizedCropRect(int width, int height, float aspect)
    {
        var ratio = (float)width / height;
        return ratio > aspect
            ? new((1 - aspect / ratio) / 2, 0, aspect / ratio, 1)
            : new(0, (1 - ratio / aspect) / 2, 1, ratio / aspect);
    }

    protected override void Update()
    {
        if (!_active)
            return;
        if (DeviceCam.HasValidCamera && !(_capture && _cameraOpened))
            DeviceCam.UpdateCamera();
        _isStale |= DeviceCam.DidUpdate;
        if (!_cameraOpened)
            return;
        if (_capture)
            Capture();
        else if (_isStale && IsSeenAnew())
            ShowLive();
    }

    protected override void OnDestroyed()
    {
        foreach (var target in new[] { _photo, _foundWays, _blurredWays, _foundLines, _foundStrokes, _preview }.Concat(_blurred))
            target?.Release();
    }

    private void FinishOpening()
    {
        if (!_active)
            return;
        _cameraOpened = _isStale = DeviceCam.IsOpen;
        if (_cameraOpened)
            return;
        FinishActivate();
        // Somebody may have asked for a photo while the camera was still waking.
        if (_capture)
            EndCapture();
    }

    /// <summary>
    /// A slow computer takes several steps for each picture in its window, and needs the lines only once. Without a window they
    /// are only looked at now and then.
    /// </summary>
    private bool IsSeenAnew()
    {
        var renderer = Renderer.Current;
        var turn = renderer.HasWindow ? renderer.WindowsDrawn : Clock.Frame / 60;
        if (turn == _drawnFor)
            return false;
        _drawnFor = turn;
        return true;
    }

    private void ShowLive()
    {
        ProcessFilters();
        FinishActivate();
    }

    private void Capture()
    {
        Managers.DialogManager.Remove(CaptureDialog);
        ProcessFilters();
        var strokes = _foundStrokes.GetPixels();
        // A covered camera gives no page, whatever grain it has: blue tells of night.
        if (strokes[2] < byte.MaxValue / 2 && PagePieces.Tidy(strokes, _foundStrokes.Width))
        {
            FaintOutlines.Draw(strokes, _foundStrokes.Width);
            ShowInk(Texture.FromPixels(_foundStrokes.Width, _foundStrokes.Height, strokes));
            FinalTexture = Texture.FromPixels(PageWidth, PageHeight, _preview.GetPixels());
            CaptureSuccess = true;
        }

        EndCapture();
    }

    private void ProcessFilters()
    {
        _startTime = Clock.UnscaledSeconds;
        _isStale = false;
        DrawCamera(TestTexture2D ?? DeviceCam.CameraTexture!);
        Blur.Blur(_photo, _blurred[0]);
        Blur2.Blur(_photo, _blurred[1]);
        _ways.Set("_BlurredTex", _blurred[1]);
        _foundWays.Blit(_blurred[0], _ways);
        WaysBlur.Blur(_foundWays, _blurredWays);
        _lines.Set("_BlurredTex", _blurred[1]);
        _lines.Set("_WaysTex", _blurredWays);
        _lines.Set("_EdgesTex", _foundWays);
        _foundLines.Blit(_blurred[0], _lines);
        Blur2.Blur(_foundLines, _blurred[1]);
        _strokes.Set("_PhotoTex", _blurred[0]);
        _strokes.Set("_BlurredTex", _blurred[1]);
        _strokes.Set("_WaysTex", _blurredWays);
        _foundStrokes.Blit(_foundLines, _strokes);
        ShowInk(_foundStrokes);
        CameraFeed.Texture = _preview;
    }

    private void ShowInk(Texture strokes)
    {
        InkBlur.Blur(strokes, _foundLines);
        _preview.Blit(_foundLines, _ink);
    }

    /// <summary>Upright, in the shape of a page, and as in a mirror when the camera looks at the child.</summary>
    private void DrawCamera(Texture picture)
    {
        var turned = MathF.Round(DeviceCam.WebCamImageRotation / 90) * 90;
        var aspect = (float)PageWidth / PageHeight;
        var part = CalcNormalizedCropRect(picture.Width, picture.Height, turned % 180 == 0 ? aspect : 1 / aspect);
        var view = Matrix4x4.CreateScale(1, DeviceCam.WebCamVerticallyMirrored ? -1 : 1, 1)
            * Matrix4x4.CreateRotationZ(turned * MathF.PI / 180)
            * Matrix4x4.CreateScale(DeviceCam.WebCamFrontFacing ? -1 : 1, 1, 1);
        ReadOnlySpan<Vertex> corners =
        [
            Corner(-1, -1, part), Corner(-1, 1, part), Corner(1, 1, part), Corner(1, -1, part),
        ];
        _photo.Draw(_plain, picture, corners, Quad, view);
    }

    private static Vertex Corner(float x, float y, Rect part) =>
        new(new(x, y, 0), part.Min + new Vector2(x + 1, y + 1) / 2 * part.Size, uint.MaxValue, default);

    private readonly record struct Look(
        float EdgePow, float OriginalStrength, float Contrast, float Pow, float Bold, float Blur, float Blur2);
}
