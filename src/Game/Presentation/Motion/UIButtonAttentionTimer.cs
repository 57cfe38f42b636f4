/*
 * Waits WaitTime seconds and then makes BounceTarget swell and shrink in a loop until it is
 * stopped. Enabling the node or a call to StartTimer begins the wait, and WaitAndBounce hands over
 * to Bounce. A press or disabling the node ends both the wait and the animation through StopTimer.
 */
namespace Pelmora.Presentation.Motion;

/// <summary>Lets a button ask for attention when nobody has pressed it for a while.</summary>
public sealed class UIButtonAttentionTimer : Component
{
    private FrameTask? _wait;
    private KivTween.Set? _animateBounce;
    private Vector3 _startScale = Vector3.One;

    // In seconds.
    public float WaitTime { get; set; } = 60;
    public float WaitBetweenBounces { get; set; } = 1;

    /// <summary>Times its own size.</summary>
    public float ScaleToPercent { get; set; } = 1.2f;
    public bool StartOnEnabled { get; set; } = true;

    /// <summary>Waits again after each press.</summary>
    public bool ResetOnPress { get; set; } = true;
    public Button? ButtonRef { get; set; }
    public Node? BounceTarget { get; set; }

    public void StartTimer()
    {
        // Ends an earlier wait first, so that two waits never run side by side.
        StopTimer();
        if (Node.IsActive)
            _wait = Run(WaitAndBounce());
    }

    public void StopTimer()
    {
        _wait?.Stop();
        _wait = null;
        StopAnimating();
    }

    public void Bounce()
    {
        // The wait is over by then, so a target that is hidden at this moment gets no bounce until
        // the timer is started again.
        if (!BounceTarget.Exists() || !BounceTarget.IsActive)
            return;
        StopAnimating();
        _animateBounce = Tween.CreateSet("AnimateBounce");
        var track = _animateBounce.AddTrack(0);
        track.AddScaleTo(BounceTarget, _startScale * ScaleToPercent, 0.25f, EaseType.EaseInBack);
        track.AddScaleTo(BounceTarget, _startScale, 0.25f, EaseType.EaseOutBack);
        // With the default pause one round takes 0.25 + 0.25 + 1 = 1.5 seconds.
        track.AddWait(WaitBetweenBounces);
        track.Loop();
        _animateBounce.Play();
    }

    public void StopAnimating()
    {
        if (_animateBounce == null)
            return;
        _animateBounce.Kill();
        _animateBounce = null;
        // A tween killed halfway would leave the target at a size in between.
        if (BounceTarget.Exists())
            BounceTarget.LocalScale = _startScale;
    }

    protected override void OnCreated()
    {
        // Read once, before any bounce changes it; a target set later is scaled from a size of
        // one.
        if (BounceTarget != null)
            _startScale = BounceTarget.LocalScale;
        if (ButtonRef != null)
            Listen(ButtonRef.Clicked, OnButtonPressed);
    }

    protected override void OnEnabled()
    {
        if (StartOnEnabled)
            StartTimer();
    }

    protected override void OnDisabled() => StopTimer();

    private void OnButtonPressed()
    {
        StopTimer();
        if (ResetOnPress)
            StartTimer();
    }

    private IEnumerator<Step> WaitAndBounce()
    {
        yield return Step.Seconds(WaitTime);
        Bounce();
    }
}
