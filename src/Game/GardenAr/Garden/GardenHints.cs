namespace Pelmora.GardenAr.Garden;

/// <summary>The hints of one part of the greenhouse, of which one at a time waits or shows.</summary>
internal sealed class GardenHints(Component owner, Func<Camera?> camera)
{
    private FrameTask? _waiting;

    /// <summary>Shows a hint after a while; the one that waited before is dropped.</summary>
    public void After(float seconds, Action show)
    {
        _waiting?.Stop();
        _waiting = owner.HintAfter(seconds, show);
    }

    /// <summary>Takes the hint away, shown or not.</summary>
    public void Cancel()
    {
        _waiting?.Stop();
        Managers.OnboardingManager.Stop();
    }

    public void Tap(Vector3 place, bool flipHand = false, float delay = 1) =>
        Play(new OnboardingGesturePrompt(OnboardingGesture.TAP, [place], Time: 0.75f, Delay: delay, FlipHand: flipHand));

    public void Drag(Vector3 from, Vector3 to) =>
        Play(new OnboardingGesturePrompt(OnboardingGesture.DRAG, [from, to], Time: 0.75f, Delay: 1));

    public void Play(params OnboardingGesturePrompt[] prompts) => Managers.OnboardingManager.Play(camera(), prompts);
}
