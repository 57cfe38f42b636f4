namespace Pelmora.Frame.Tweens;

/// <summary>One timed change of one target.</summary>
public abstract class KivTweenClip
{
    private readonly Easing.Function? _ease;
    private readonly bool _isUsable;
    private Action? _startAction;
    private Action? _endAction;
    private double _seconds;
    private bool _isRunning;
    private bool _hasEnded;

    /// <summary>A clip without a target takes no time and does nothing, not even its end action.</summary>
    private protected KivTweenClip(float time, EaseType ease, Action? end, bool hasTarget = true)
    {
        if (!hasTarget)
            return;
        _ease = Easing.EaseFunction(ease);
        _isUsable = _ease != null;
        _endAction = end;
        Length = time;
    }

    /// <summary>In seconds.</summary>
    public float Length { get; }

    /// <summary>Tells the kinds apart where a set is shown.</summary>
    internal virtual Color DebugColor => Color.Black;

    /// <summary>With nothing to change it ends at its first step, and its end action runs.</summary>
    private protected virtual bool IsEmpty => false;

    /// <summary>False when the target was destroyed.</summary>
    private protected virtual bool HasTarget => true;

    public void SetEndAction(Action? end) => _endAction = end;
    public void SetStartAction(Action? start) => _startAction = start;

    internal void Start()
    {
        _startAction?.Invoke();
        (_seconds, _isRunning, _hasEnded) = (0, _isUsable && !IsEmpty, false);
        OnStart();
    }

    /// <summary>True when the clip has finished in this step; tells how much of the time it did not need.</summary>
    internal bool Update(float delta, out float left)
    {
        left = 0;
        if (_hasEnded)
            return true;

        if (_isRunning)
        {
            _seconds += delta;
            if (_seconds < Length)
            {
                if (!HasTarget)
                    return true;
                Apply(_ease!(0, 1, (float)(_seconds / Length)));
                return false;
            }

            left = (float)(_seconds - Length);
        }

        if (HasTarget)
            Complete();
        _endAction?.Invoke();
        return true;
    }

    /// <summary>Ends the clip at its start, for want of a target.</summary>
    private protected void EndAtStart()
    {
        _hasEnded = true;
        _endAction?.Invoke();
    }

    /// <summary>Takes the first value.</summary>
    private protected virtual void OnStart() { }

    private protected abstract void Apply(float progress);

    /// <summary>Puts the last value in place.</summary>
    private protected virtual void Complete() => Apply(1);
}

/// <summary>Only lets time pass.</summary>
internal sealed class WaitTweenClip(float time, Action? end) : KivTweenClip(time, EaseType.Linear, end)
{
    private protected override void Apply(float progress) { }
}

/// <summary>Hands the eased progress to a function: exactly 0 at the start and exactly 1 at the end.</summary>
internal sealed class FunctionClip(TweenFunction? function, float time, EaseType ease, Action? end)
    : KivTweenClip(time, ease, end, function != null)
{
    internal override Color DebugColor => Color.Hex("CB17BC");

    private protected override void OnStart() => Apply(0);
    private protected override void Apply(float progress) => function?.Invoke(progress);
}
