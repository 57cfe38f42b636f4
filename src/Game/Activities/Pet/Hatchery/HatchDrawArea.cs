using Pelmora.Drawing;
using Pelmora.Engine.Files;
using Pelmora.Guidance;

namespace Pelmora.Activities.Pet.Hatchery;

/// <summary>The child draws on the egg. When it has finished, the drawing is kept as the skin of the pet.</summary>
public sealed class HatchDrawArea : HatchArea
{
    private const float SecondsUntilDrawHint = 10;
    private const float SecondsUntilToolsHint = 60;

    private static readonly string[] DrawingDialogs = ["ColoringHud", "ColoringToolsDialog"];

    private FrameTask? _promptToDraw;
    private FrameTask? _promptToOpenTools;
    private bool _coloringToolsOpened;
    private bool _checkingForOpenTools;
    private bool _exited;

    public SurfaceManager? SurfaceMgr { get; set; }

    /// <summary>Shows the drawing on the egg, as large as the canvas.</summary>
    public Sprite? EggDrawLayerObject { get; set; }

    /// <summary>The egg as the skin gets it: unrolled, and without a shadow on it.</summary>
    public Sprite? EggTemplate { get; set; }
    public Camera? EggCaptureCamera { get; set; }

    /// <summary>In pixels; skins are square.</summary>
    public int EggCaptureSize { get; set; } = 1024;

    /// <summary>The tools that the child gets.</summary>
    [NamesEntry<ToolsData>(nameof(ToolsData.Tools))] public List<string> Tools { get; set; } = [];

    /// <summary>Keeps the drawing until the pet has hatched.</summary>
    private static string TempTexturePath => Data.PDP_PATH + "UserPets/TempEggTexture";

    public override void EnterArea()
    {
        base.EnterArea();
        if (Location is { } location)
        {
            location.OnColorToolsOpened += OnColoringDrawerOpened;
            location.OnTapped += OnTapped;
        }

        _coloringToolsOpened = _checkingForOpenTools = _exited = false;
        StartDrawHint();
        SafeFile.Delete(TempTexturePath);
    }

    protected override void Initialize()
    {
        if (_exited)
            return;
        Managers.DialogManager.ShowAsync<HatcheryConfirm_Ctrl>("HatcheryConfirmDialog", "Standard");
        PrepareCanvas();
        Managers.DialogManager.ShowAsync<ColoringHud_Ctrl>("ColoringHud", "Standard", hud => hud.SetTools(Tools, true),
            _ => Signal.Send(SignalType.SelectColoringTool, ToolType.Marker));
    }

    public override void ExitArea(bool quitting)
    {
        base.ExitArea(quitting);
        if (Location is { } location)
        {
            location.OnColorToolsOpened -= OnColoringDrawerOpened;
            location.OnTapped -= OnTapped;
            if (!quitting && EggCaptureCamera != null)
            {
                ImageCapturer.CaptureCompressedImage(EggCaptureCamera, EggCaptureSize, EggCaptureSize, TempTexturePath);
                location.SetUserTexturePath(TempTexturePath);
            }
        }

        // The taps that crack the shell are no strokes.
        SurfaceMgr?.DeactivateInputs();
        StopHints();
        _coloringToolsOpened = _exited = true;
        foreach (var dialog in DrawingDialogs)
            Managers.DialogManager.Remove(dialog);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        SurfaceMgr?.CleanUp();
    }

    private void PrepareCanvas()
    {
        if (SurfaceMgr == null || EggDrawLayerObject == null)
            return;
        var (size, place) = (EggDrawLayerObject.Node.LocalScale, EggDrawLayerObject.Node.Position);
        (SurfaceMgr.SurfaceBaseWidth, SurfaceMgr.SurfaceBaseHeight) = (size.X, size.Y);
        SurfaceMgr.Node.Position = place;
        SurfaceMgr.Initialize();
        SurfaceMgr.PinchAllowed = false;
        SurfaceMgr.SetColoringSavePageId(UnfinishedEgg.Drawing, UnfinishedEgg.HasDrawing);
        SurfaceMgr.Deserialize();
        if (SurfaceMgr.Coloring?.ColoringSurfaceImage?.Texture is not { } drawing)
            return;
        EggDrawLayerObject.Picture = Picture.Of(drawing);
        EggTemplate?.Picture = EggDrawLayerObject.Picture;
        EggTemplate?.Color = Location?.Egg?.BaseColor ?? Color.White;
    }

    private void StartDrawHint()
    {
        _promptToDraw?.Stop();
        _promptToDraw = Run(HintAfter(SecondsUntilDrawHint, "Coloring_UseFinger",
            () => new(OnboardingGesture.DRAG, [Middle + new Vector3(-250, -100, 0), Middle + new Vector3(250, 100, 0)], 0.75f, 1)));
    }

    /// <summary>The first touch says that the child knows how to draw. Some time later it may need to hear of the other tools.</summary>
    private void OnTapped()
    {
        _promptToDraw?.Stop();
        Managers.OnboardingManager.Stop();
        if (_coloringToolsOpened || _checkingForOpenTools)
            return;
        _checkingForOpenTools = true;
        _promptToOpenTools = Run(HintAfter(SecondsUntilToolsHint, "Coloring_TapToolBox",
            () => new(OnboardingGesture.TAP, [Cam!.ViewportToWorld(new(0.5f, 0.08f, 0))], 0.75f, 1.5f)));
    }

    private void OnColoringDrawerOpened()
    {
        (_coloringToolsOpened, _checkingForOpenTools) = (true, false);
        _promptToOpenTools?.Stop();
        Managers.OnboardingManager.Stop();
    }

    private void StopHints()
    {
        _promptToDraw?.Stop();
        _promptToOpenTools?.Stop();
        Managers.OnboardingManager.Stop();
    }

    private Vector3 Middle => Cam!.ViewportToWorld(new(0.5f, 0.5f, 0));

    private IEnumerator<Step> HintAfter(float seconds, string voice, Func<OnboardingGesturePrompt> hint)
    {
        yield return Step.Seconds(seconds);
        Managers.SoundManager.PlaySound(voice);
        if (Cam != null)
            Managers.OnboardingManager.Play(Cam, hint(), "Standard");
    }
}
