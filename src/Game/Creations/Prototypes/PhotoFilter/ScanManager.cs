using Pelmora.Creations.Images;

namespace Pelmora.Creations.Prototypes.PhotoFilter;

/// <summary>Runs the camera for its panel, and brings what it has taken to the photo bench.</summary>
public sealed class ScanManager : Component
{
    [NamesAsset<Template>] private const string GreenLine = "GreenLine";

    private static readonly IntVec2 PhotoSize = new(960, 720);

    private bool _initialized;

    /// <summary>That of the scene, or a new one.</summary>
    public static ScanManager Instance =>
        SceneTree.Current.FindNode("Scanner")?.Find<ScanManager>() ?? new Node("Scanner").Add<ScanManager>();

    public DeviceCamera? DeviceCam { get; set; }
    public ScanDialogController? ScanDialog { get; set; }

    public bool HasCamera => DeviceCam is { HasValidCamera: true };

    public bool Initialize()
    {
        DeviceCam ??= Node.Add<DeviceCamera>();
        if (!_initialized)
            DeviceCam.OnOpen += ShowCamera;
        _initialized = true;
        Run(DeviceCam.Open(EnterDialog));
        return true;
    }

    public void CaptureImage()
    {
        Log.Message($"Capture Image: Time = {Clock.Seconds}");
        if (DeviceCam is not { IsOpen: true, CameraTexture: { } picture })
            return;
        var isLarger = picture.Width >= PhotoSize.X && picture.Height >= PhotoSize.Y;
        Run(BeginScan(ImageUtil.ConvertWebCamTextureToTexture2D(picture, isLarger, PhotoSize)));
    }

    public void UseSavedImage(Texture picture, string name)
    {
        Log.Message($"Processing Saved Image: {name} Time = {Clock.Seconds}");
        Run(BeginScan(picture));
    }

    public void RecognizeContour() => Log.Message("Recognizing.");

    /// <summary>Draws what was recognised as a closed line over the camera's picture.</summary>
    /// <param name="points">as shares of the size</param>
    /// <param name="position">of their origin, from the middle of the picture</param>
    public Line DrawContour(IReadOnlyList<Vector2> points, Vector2 position, Vector2 size)
    {
        var line = Assets.Current.Find<Template>(GreenLine)!.Spawn<Line>(ScanDialog?.CameraFeed.Node);
        line.Points = [.. points.Concat(points.Take(1)).Select(point => new Vector3(position + point * size, 0))];
        return line;
    }

    public void CancelCamera()
    {
        Log.Message("Cancel Camera");
        CameraExit();
    }

    public void CameraExit() => DeviceCam?.Close();

    protected override void Update()
    {
        if (!_initialized || !HasCamera)
            return;
        DeviceCam!.UpdateCamera();
        if (DeviceCam.DidUpdate)
            ScanDialog?.CameraFeed.Texture = DeviceCam.CameraTexture;
    }

    private static IEnumerator<Step> BeginScan(Texture picture)
    {
        yield return Step.NextFrame;
        DemoGame.Inst.LoadImageForProcessing(picture);
    }

    /// <summary>Only now is it known which cameras there are, and whether they give a picture.</summary>
    private void EnterDialog()
    {
        ScanDialog?.Enter();
        if (!DeviceCam!.IsOpen)
            ScanDialog?.DeactivateCapture();
    }

    private void ShowCamera()
    {
        Log.Message("Open Camera");
        ScanDialog?.UpdateCameraFeed(DeviceCam!.CameraTexture!);
    }
}
