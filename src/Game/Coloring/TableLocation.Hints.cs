namespace Pelmora.Coloring;

// Shows a child who does nothing how to draw, and later that there are more tools.
public abstract partial class TableLocation
{
    private const float SecondsUntilPinch = 0.25f;

    private bool _coloringToolsOpened;
    private bool _checkingForOpenTools;

    protected enum ColoringOnboardingStep
    {
        Draw,
        OpenToolbox,
    }

    /// <summary>Looks at the page, so that the hand knows where to point.</summary>
    public Camera? EnvCamera { get; set; }

    protected void StartOnboardingDelayPrompt(float seconds, ColoringOnboardingStep step)
    {
        if (!IsTracing)
            Hints.Start(step, seconds, () => ShowOnboardingStep(step), isOptional: step == ColoringOnboardingStep.OpenToolbox);
    }

    /// <param name="forceStop">without it, the next hint follows in a while</param>
    protected void StopOnboardingPrompt(ColoringOnboardingStep step, bool forceStop)
    {
        Hints.Stop(step);
        if (step != ColoringOnboardingStep.Draw || forceStop || _coloringToolsOpened || _checkingForOpenTools)
            return;
        _checkingForOpenTools = true;
        StartOnboardingDelayPrompt(60, ColoringOnboardingStep.OpenToolbox);
    }

    /// <summary>The child has come for stickers, and they lie in the tool box.</summary>
    private bool BeginsWithStickers => DefaultTool == ToolType.Sticker;

    /// <summary>A finger on the page can only touch stickers.</summary>
    private static bool TakesOnlyStickers => Hud is { SelectedTool: ToolType.Sticker, NeedsRoom: false };

    private void ShowOnboardingStep(ColoringOnboardingStep step)
    {
        if (step == ColoringOnboardingStep.Draw && Hud is { LetsDraw: false } hud)
        {
            // The hint comes again, and by then a line may be possible.
            if (hud.NeedsRoom || !BeginsWithStickers)
                return;
            step = ColoringOnboardingStep.OpenToolbox;
        }

        if (step == ColoringOnboardingStep.Draw)
        {
            Say("Coloring_UseFinger");
            Managers.OnboardingManager.Play(EnvCamera,
                new OnboardingGesturePrompt(OnboardingGesture.DRAG, [new(-250, -100, 0), new(250, 100, 0)], 0.75f, 1),
                "Standard");
        }
        else
        {
            Say(TakesOnlyStickers ? "Coloring_PickSticker" : "Coloring_TapToolBox");
            if (EnvCamera == null)
                return;
            var toolBox = EnvCamera.ViewportToWorld(new(0.5f, 0.08f, 0));
            Managers.OnboardingManager.Play(EnvCamera,
                new OnboardingGesturePrompt(OnboardingGesture.TAP, [toolBox], 0.75f, 1.5f), "Standard");
        }
    }

    public void OnDown(Vector2 position)
    {
        _pressed = true;
        if (IsBeginning(position))
            NoteBeginning();
        else if (TakesOnlyStickers)
            Run(ShowWayToStickers());
    }

    /// <summary>
    /// Whether a child that touches this place has found out what to do here, though it draws no line. Lines are known anyway,
    /// also those that come onto the page from beside it.
    /// </summary>
    protected virtual bool IsBeginning(Vector2 position) => false;

    /// <summary>The child may hear of more tools.</summary>
    private void NoteBeginning() => StopOnboardingPrompt(ColoringOnboardingStep.Draw, forceStop: false);

    /// <summary>The page does not answer where no sticker lies, so the child is shown at once where the next one is.</summary>
    private IEnumerator<Step> ShowWayToStickers()
    {
        // It may be the first of two fingers that zoom.
        yield return Step.Seconds(SecondsUntilPinch);
        if (!TakesOnlyStickers || InputState.Current.Pair != null || Managers.SoundManager.IsSpeaking)
            yield break;
        // Who cannot begin without the box is told until it is open.
        StartOnboardingDelayPrompt(
            0, BeginsWithStickers && !_coloringToolsOpened ? ColoringOnboardingStep.Draw : ColoringOnboardingStep.OpenToolbox);
    }

    private void HandleToolsOpened()
    {
        (_coloringToolsOpened, _checkingForOpenTools) = (true, false);
        StopOnboardingPrompt(ColoringOnboardingStep.OpenToolbox, forceStop: false);
        if (BeginsWithStickers)
            StopOnboardingPrompt(ColoringOnboardingStep.Draw, forceStop: true);
    }
}
