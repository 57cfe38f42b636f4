using MoldMakerOnboardingStep = Pelmora.Activities.Lab.Molds.MoldMakerLocation.MoldMakerOnboardingStep;

namespace Pelmora.Activities.Lab.Molds;

/// <summary>
/// One step of the way from colours to a figure. The location starts and stops it, and hands it every touch meanwhile.
/// </summary>
public abstract class MoldMakerStep(MoldMakerLocation works)
{
    /// <summary>What was only begun is shown again to a child who goes no further.</summary>
    protected const float SecondsBeforeHintAgain = 10;

    private FrameTask? _hint;

    protected MoldMakerLocation Works { get; } = works;

    public virtual void Start() { }
    public virtual void Stop() { }
    public virtual void OnTap(Vector2 position) { }
    public virtual void OnDown(Vector2 position) { }
    public virtual void OnUp() { }
    public virtual void OnDragStart(Vector2 position) { }
    public virtual void OnDragUpdate(Vector2 position, Vector2 delta) { }
    public virtual void OnDragEnd(Vector2 position) { }
    public virtual void LateUpdate() { }

    /// <summary>The child leaves, maybe long after this step.</summary>
    public virtual void Unload() { }

    /// <summary>Speaks, and lets the hand play, if there is still something to show.</summary>
    public virtual void ShowHint() { }

    /// <summary>Only for a child who has never done it.</summary>
    protected void ShowOnboardingStepIfDue(MoldMakerOnboardingStep step, float delay)
    {
        if (Works.Hints.IsDue(step))
            ShowOnboardingStep(delay);
    }

    /// <summary>In place of the hint that was to come before.</summary>
    protected void ShowOnboardingStep(float delay)
    {
        _hint?.Stop();
        _hint = Works.HintAfter(delay, () =>
        {
            if (Works.ActiveStep == this)
                ShowHint();
        });
    }

    protected void Play(SoundId sound, OnboardingGesture gesture, IReadOnlyList<Vector3> positions, float time, float delay)
    {
        Works.Say(sound);
        Managers.OnboardingManager.Play(
            Works.EnvCamera, new OnboardingGesturePrompt(gesture, positions, time, delay), "Standard");
    }
}
