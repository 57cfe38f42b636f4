using Pelmora.Guidance;

namespace Pelmora.Coloring;

// Shows a child who does nothing how to draw, and later that there are more tools.
public sealed partial class ColoringLocation
{
    private FrameTask? _promptToDraw;
    private FrameTask? _promptToOpenTools;
    private bool _coloringToolsOpened;
    private bool _checkingForOpenTools;

    private enum ColoringOnboardingStep
    {
        Draw,
        OpenToolbox,
    }

    /// <summary>Looks at the page, so that the hand knows where to point.</summary>
    public required Camera EnvCamera { get; set; }

    private void StartOnboardingDelayPrompt(float seconds, ColoringOnboardingStep step)
    {
        StopOnboardingPrompt(step, forceStop: true);
        var prompt = Run(ShowOnboardingStep(step, seconds));
        if (step == ColoringOnboardingStep.Draw)
            _promptToDraw = prompt;
        else
            _promptToOpenTools = prompt;
    }

    /// <param name="forceStop">without it, the next hint follows in a while</param>
    private void StopOnboardingPrompt(ColoringOnboardingStep step, bool forceStop)
    {
        if (step == ColoringOnboardingStep.Draw)
        {
            _promptToDraw?.Stop();
            if (!forceStop && !_coloringToolsOpened && !_checkingForOpenTools && !IsTracing)
            {
                _checkingForOpenTools = true;
                StartOnboardingDelayPrompt(60, ColoringOnboardingStep.OpenToolbox);
            }
        }
        else
        {
            _promptToOpenTools?.Stop();
        }

        Managers.OnboardingManager.Stop();
    }

    private IEnumerator<Step> ShowOnboardingStep(ColoringOnboardingStep step, float delay)
    {
        if (IsTracing)
            yield break;
        yield return Step.Seconds(delay);
        if (step == ColoringOnboardingStep.Draw)
        {
            Managers.SoundManager.PlaySound("Coloring_UseFinger");
            Managers.OnboardingManager.Play(EnvCamera, new OnboardingGesturePrompt(OnboardingGesture.DRAG, [new(-250, -100, 0), new(250, 100, 0)], 0.75f, 1), "Standard");
        }
        else
        {
            Managers.SoundManager.PlaySound("Coloring_TapToolBox");
            var toolBox = EnvCamera.ViewportToWorld(new(0.5f, 0.08f, 0));
            Managers.OnboardingManager.Play(EnvCamera, new OnboardingGesturePrompt(OnboardingGesture.TAP, [toolBox], 0.75f, 1.5f), "Standard");
        }
    }

    private void OnDown(Vector2 position)
    {
        _pressed = true;
        StopOnboardingPrompt(ColoringOnboardingStep.Draw, forceStop: false);
    }

    private void HandleToolsOpened()
    {
        (_coloringToolsOpened, _checkingForOpenTools) = (true, false);
        // Who has found the tools needs no hand that points at the page behind them.
        StopOnboardingPrompt(ColoringOnboardingStep.Draw, forceStop: false);
        StopOnboardingPrompt(ColoringOnboardingStep.OpenToolbox, forceStop: false);
    }
}
