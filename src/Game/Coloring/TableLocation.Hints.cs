namespace Pelmora.Coloring;

// Shows a child who does nothing how to draw, and later that there are more tools.
public abstract partial class TableLocation
{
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

    /// <summary>Nobody can draw here, and what there is lies in the tool box.</summary>
    private bool HasOnlyStickers => Tools.Count == 1 && DefaultTool == ToolType.Sticker;

    private void ShowOnboardingStep(ColoringOnboardingStep step)
    {
        if (step == ColoringOnboardingStep.Draw && Hud is { LetsDraw: false } hud)
        {
            // The hint comes again, and by then a line may be possible.
            if (hud.NeedsRoom || !HasOnlyStickers)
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
            Say(HasOnlyStickers ? "Coloring_PickSticker" : "Coloring_TapToolBox");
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
        if (!HasOnlyStickers || _coloringToolsOpened || HasPicture)
        {
            if (IsBeginning(position))
                StopOnboardingPrompt(ColoringOnboardingStep.Draw, forceStop: false);
        }
        // The page does not answer before there is a sticker on it, so the way to them is shown at once.
        else if (!Managers.SoundManager.IsSpeaking)
        {
            StartOnboardingDelayPrompt(0, ColoringOnboardingStep.Draw);
        }
    }

    /// <summary>Whether a child that touches this place has found out what to do here, and may hear of more tools.</summary>
    protected virtual bool IsBeginning(Vector2 position) => true;

    private void HandleToolsOpened()
    {
        (_coloringToolsOpened, _checkingForOpenTools) = (true, false);
        StopOnboardingPrompt(ColoringOnboardingStep.OpenToolbox, forceStop: false);
        if (HasOnlyStickers)
            StopOnboardingPrompt(ColoringOnboardingStep.Draw, forceStop: true);
    }
}
