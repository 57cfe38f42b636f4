namespace Pelmora.Activities.Lab.ColorBots;

/// <summary>The bar over a door: how long the robot in front of it still waits.</summary>
public sealed class ColorBotsTimer : Component
{
    private FrameTask? _countdown;
    private KivTween.Set? _anim;
    private float _targetScale;
    private bool _paused;

    /// <summary>Seconds in which the bar fills before it runs down.</summary>
    public float AnimateTime { get; set; } = 1.5f;

    /// <summary>The width of the bar when it is full, and when it is empty.</summary>
    public Vector2 FillXScale { get; set; } = new(4, 0);
    public required Sprite Fill { get; set; }

    /// <summary>The robot has waited long enough.</summary>
    public event Action? OnComplete;

    /// <summary>The share of the time that is left.</summary>
    public float Progress { get; private set; } = 1;

    public void StartTimer(float seconds)
    {
        Reset();
        _countdown = Run(CountDown(seconds));
    }

    public void StopTimer()
    {
        _countdown?.Stop();
        _anim?.Kill();
    }

    public void Reset()
    {
        StopTimer();
        Stretch(FillXScale.Y);
        Progress = 1;
    }

    public void PauseTimer() => _paused = true;
    public void UnpauseTimer() => _paused = false;

    public void AnimateToPercent(float share)
    {
        if (!Node.IsActive)
            return;
        _anim?.Kill();
        _targetScale = float.Lerp(FillXScale.X, FillXScale.Y, 1 - share);
        _anim = Tween.StepFunction(eased => Stretch(_targetScale * eased), AnimateTime, EaseType.EaseInOutBack);
    }

    private IEnumerator<Step> CountDown(float seconds)
    {
        AnimateToPercent(1);
        yield return Step.Seconds(AnimateTime);
        _anim?.Kill();
        for (var elapsed = 0f; elapsed < seconds; elapsed += _paused ? 0 : Clock.DeltaSeconds)
        {
            var share = elapsed / seconds;
            Stretch(float.Lerp(FillXScale.X, FillXScale.Y, share));
            Progress = 1 - share;
            yield return Step.NextFrame;
        }

        OnComplete?.Invoke();
    }

    private void Stretch(float width) => Fill.Node.LocalScale = Fill.Node.LocalScale with { X = width };
}
