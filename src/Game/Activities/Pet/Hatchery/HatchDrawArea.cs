/*
 * Runs the station where the child paints the egg, and stores the result as an image file for the
 * pet's skin. EnterArea resets the flags and starts the hint timer; once the camera is close,
 * Initialize prepares the canvas and opens the dialogs. LateUpdate keeps the egg sprites on the
 * canvas's current texture, so that ExitArea can photograph the result. Strokes, taps and the
 * drawer event steer two delayed prompts, one to draw and one to open the tools. EnterArea and
 * ExitArea must come in pairs, because they add and remove the same handlers.
 */
using Pelmora.Engine.Files;

namespace Pelmora.Activities.Pet.Hatchery;

public enum HatcheryOnboardingStep
{
    Draw,
    OpenToolbox,
    Tap,
}

/// <summary>The child draws on the egg. When it has finished, the drawing is kept as the skin of the pet.</summary>
public sealed class HatchDrawArea : HatchArea
{
    private const float SecondsUntilDrawHint = 10;
    private const float SecondsUntilToolsHint = 60;

    /// <summary>
    /// ExitArea closes all three, though Initialize opens only the first two, so that a tools
    /// dialog still open does not follow the child to the next station.
    /// </summary>
    private static readonly string[] DrawingDialogs = ["ColoringControls", "ColoringHud", "ColoringToolsDialog"];

    private FrameTask? _promptToDraw;
    private FrameTask? _promptToOpenTools;
    private bool _coloringToolsOpened;
    /// <summary>
    /// True from the first stroke until the tools are opened; it keeps further strokes from pushing
    /// the toolbox prompt back.
    /// </summary>
    private bool _checkingForOpenTools;
    private bool _hasDrawn;
    private bool _exited;

    public required SurfaceManager SurfaceMgr { get; set; }

    /// <summary>Shows the drawing on the egg, as large as the canvas.</summary>
    public Sprite? EggDrawLayerObject { get; set; }

    /// <summary>The egg as the skin gets it: unrolled, and without a shadow on it.</summary>
    public required Sprite EggTemplate { get; set; }
    public required Camera EggCaptureCamera { get; set; }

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

        // Must happen before the two-second zoom ends: with _exited still set, Initialize would
        // return without opening the canvas.
        _coloringToolsOpened = _checkingForOpenTools = _hasDrawn = _exited = false;
        // Counts from entry, not from the open canvas: the zoom takes 2 of the 10 seconds, which
        // leaves 8 to begin drawing.
        StartOnboardingDelayPrompt(SecondsUntilDrawHint, HatcheryOnboardingStep.Draw);
        SafeFile.Delete(TempTexturePath);
    }

    protected override void Initialize()
    {
        // Runs at the end of the zoom; a child that has left by then must not get the dialogs over
        // another station.
        if (_exited)
            return;
        Managers.DialogManager.ShowAsync<HatcheryConfirm_Ctrl>(
            "HatcheryConfirmDialog", "Standard", button => button.IsSecond = true);
        PrepareCanvas();
        Managers.DialogManager.ShowAsync("ColoringControls", "Standard");
        Managers.DialogManager.ShowAsync<ColoringHud_Ctrl>("ColoringHud", "Standard", hud => hud.SetTools(Tools, true));
    }

    public override void ExitArea(bool quitting)
    {
        base.ExitArea(quitting);
        if (Location is { } location)
        {
            location.OnColorToolsOpened -= OnColoringDrawerOpened;
            location.OnTapped -= OnTapped;
            if (!quitting)
            {
                // Skipped when the child quits, which leaves no file at the path, since EnterArea
                // has deleted the older one.
                ImageCapturer.CaptureCompressedImage(EggCaptureCamera, EggCaptureSize, EggCaptureSize, TempTexturePath);
                location.SetUserTexturePath(TempTexturePath);
            }
        }

        // The taps that crack the shell are no strokes.
        SurfaceMgr.DeactivateInputs();
        StopOnboardingPrompt(HatcheryOnboardingStep.Draw, isForced: true);
        StopOnboardingPrompt(HatcheryOnboardingStep.OpenToolbox, isForced: true);
        // A stroke signal that still comes in after the exit finds the tools marked as opened, and
        // so cannot schedule the toolbox prompt.
        _coloringToolsOpened = _exited = true;
        foreach (var dialog in DrawingDialogs)
            Managers.DialogManager.Remove(dialog);
    }

    protected override void OnDestroyed() => SurfaceMgr.CleanUp();

    /// <summary>The canvas takes a new, finer texture when the window grows.</summary>
    protected override void LateUpdate()
    {
        // Passes only when the canvas has a texture other than the one shown, so a Picture is
        // built once per change and not once per frame.
        if (SurfaceMgr.Coloring?.ColoringSurfaceImage?.Texture is not { } drawing || drawing == EggTemplate.Picture?.Texture)
            return;
        EggTemplate.Picture = Picture.Of(drawing);
        EggDrawLayerObject?.Picture = EggTemplate.Picture;
    }

    private void PrepareCanvas()
    {
        // The canvas takes its size and place from the layer on the egg, so that strokes appear
        // where the finger is.
        if (EggDrawLayerObject is { Node: var layer })
        {
            (SurfaceMgr.SurfaceBaseWidth, SurfaceMgr.SurfaceBaseHeight) = (layer.LocalScale.X, layer.LocalScale.Y);
            SurfaceMgr.Node.Position = layer.Position;
        }

        SurfaceMgr.Initialize();
        Listen(SignalType.ColoringStrokeBegan, OnStrokeBegan);
        SurfaceMgr.PinchAllowed = false;
        EggTemplate.Color = Location?.Egg.BaseColor ?? Color.White;
        EggDrawLayerObject?.Color = EggTemplate.Color;
    }

    private void StartOnboardingDelayPrompt(float delay, HatcheryOnboardingStep step)
    {
        // Replaces a timer of the same step that is still running. Forced, because an unforced
        // stop of the draw prompt would schedule the toolbox prompt.
        StopOnboardingPrompt(step, isForced: true);
        if (step == HatcheryOnboardingStep.Draw)
            _promptToDraw = Run(ShowOnboardingStep(step, delay));
        else if (step == HatcheryOnboardingStep.OpenToolbox)
            _promptToOpenTools = Run(ShowOnboardingStep(step, delay));
    }

    /// <param name="isForced">otherwise the child has done it, and some time later may need to hear of the other tools</param>
    private void StopOnboardingPrompt(HatcheryOnboardingStep step, bool isForced)
    {
        (step == HatcheryOnboardingStep.Draw ? _promptToDraw : _promptToOpenTools)?.Stop();
        // Only the first stroke of a visit gets in here, and only if the tools are still unopened.
        // With strokes at 5 and 20 seconds, the toolbox prompt is due at 65; the second stroke
        // does not move it.
        if (step == HatcheryOnboardingStep.Draw && !isForced && !_coloringToolsOpened && !_checkingForOpenTools)
        {
            _checkingForOpenTools = true;
            StartOnboardingDelayPrompt(SecondsUntilToolsHint, HatcheryOnboardingStep.OpenToolbox);
        }

        // Shared by both steps: whichever gesture is on the screen ends, even when only the timer
        // of the other step was meant.
        Managers.OnboardingManager.Stop();
    }

    private IEnumerator<Step> ShowOnboardingStep(HatcheryOnboardingStep step, float delay)
    {
        yield return Step.Seconds(delay);
        var isDraw = step == HatcheryOnboardingStep.Draw;
        // A HUD that is missing does not hold the hint back; only one that is there and forbids
        // drawing does.
        if (isDraw)
            yield return Step.Until(
                () => Managers.DialogManager.GetDialog("ColoringHud") is not ColoringHud_Ctrl { LetsDraw: false });
        yield return Step.Until(() => Managers.SoundManager is { IsAsking: false, IsSpeaking: false });
        Managers.SoundManager.PlaySound(isDraw ? "Coloring_UseFinger" : "Coloring_TapToolBox");
        // Without a camera the spoken hint has already been given, and only the gesture is left
        // out.
        if (Cam == null)
            yield break;
        var (middle, stroke) = (Cam.ViewportToWorld(new(0.5f, 0.5f, 0)), new Vector3(250, 100, 0));
        OnboardingGesturePrompt hint = isDraw
            ? new(OnboardingGesture.DRAG, [middle - stroke, middle + stroke], 0.75f, 1)
            : new(OnboardingGesture.TAP, [Cam.ViewportToWorld(new(0.5f, 0.08f, 0))], 0.75f, 1.5f);
        Managers.OnboardingManager.Play(Cam, hint, "Standard");
    }

    private void OnStrokeBegan()
    {
        // Set before OnTapped, which then ends the draw prompt instead of restarting it.
        _hasDrawn = true;
        OnTapped();
    }

    private void OnTapped()
    {
        // Until the first stroke, each tap starts the wait afresh: a tap at 8 seconds moves the
        // hint from 10 to 18.
        if (_hasDrawn)
            StopOnboardingPrompt(HatcheryOnboardingStep.Draw, isForced: false);
        else
            StartOnboardingDelayPrompt(SecondsUntilDrawHint, HatcheryOnboardingStep.Draw);
    }

    private void OnColoringDrawerOpened()
    {
        (_coloringToolsOpened, _checkingForOpenTools) = (true, false);
        StopOnboardingPrompt(HatcheryOnboardingStep.OpenToolbox, isForced: false);
    }
}
