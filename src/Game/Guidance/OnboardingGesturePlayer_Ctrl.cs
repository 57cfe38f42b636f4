namespace Pelmora.Guidance;

/// <summary>A hand that shows over the screen what fingers can do there.</summary>
public sealed class OnboardingGesturePlayer_Ctrl : DialogController
{
    private const float PressSeconds = 0.3f;
    private const float ReleaseSeconds = 0.5f;
    private const float PressedSize = 0.82f;

    private KivTween.Set? _animateHand;

    /// <summary>Stands where the finger tip is.</summary>
    public Node? Hand { get; set; }

    /// <summary>Spreads around the finger tip while it presses.</summary>
    public Node? Ring { get; set; }

    public bool IsPlaying => _animateHand is { Active: true };

    internal void PlaySequence(Camera? camera, IReadOnlyList<OnboardingGesturePrompt> prompts)
    {
        StopSequence();
        if (prompts.Count > 0)
            PlayPrompt(camera, prompts, 0);
    }

    internal void StopSequence()
    {
        _animateHand?.Kill();
        Show(false);
    }

    protected override void OnInitialize() => Show(false);
    protected override void OnDestroyed() => _animateHand?.Kill();

    private void PlayPrompt(Camera? camera, IReadOnlyList<OnboardingGesturePrompt> prompts, int index)
    {
        var prompt = prompts[index];
        _animateHand = KivTween.CreateSet("AnimateHand", () =>
        {
            prompt.Callback?.Invoke();
            PlayPrompt(camera, prompts, (index + 1) % prompts.Count);
        });
        var track = _animateHand.AddTrack(0);
        Show(prompt.Delay <= 0);
        track.AddWait(prompt.Delay);
        Hand?.LocalScale = new(prompt.FlipHand ? -1 : 1, 1, 1);

        var places = prompt.Positions.Select(position => ConvertPosition(camera, position)).ToArray();
        for (var i = 0; i < places.Length; i++)
        {
            var isDrag = prompt.Gesture == OnboardingGesture.DRAG && i + 1 < places.Length;
            track.AddUIMoveTo(Hand, places[i], 0, EaseType.Linear, () => Show(true));
            track.AddStepFunction(Press, PressSeconds, EaseType.EaseOutQuad);
            if (isDrag)
                track.AddUIMoveTo(Hand, places[++i], prompt.Time, EaseType.EaseInOutQuad);
            track.AddStepFunction(Release, ReleaseSeconds, EaseType.EaseOutQuad, () => Show(false));
        }

        _animateHand.Play();
    }

    /// <summary>A place of the world on this canvas, seen from its middle.</summary>
    private Vector2 ConvertPosition(Camera? camera, Vector3 world)
    {
        var screen = (camera ?? Camera.Main)?.WorldToScreen(world) ?? default;
        return Node.FindInParents<Canvas>()?.PointOn(Node, new(screen.X, screen.Y)) ?? default;
    }

    private void Show(bool isShown) => Hand?.IsSwitchedOn = isShown;

    private void Press(float share)
    {
        Scale(float.Lerp(1, PressedSize, share));
        Ring?.LocalScale = new(share);
    }

    private void Release(float share)
    {
        Scale(float.Lerp(PressedSize, 1, share));
        Ring?.LocalScale = new(1 - share);
    }

    private void Scale(float size) => Hand?.LocalScale = new(MathF.CopySign(size, Hand.LocalScale.X), size, 1);
}
