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
    private string _source = "";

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

    public abstract KivTweenType TweenType { get; }

    internal string SetTag { get; set; } = "";

    /// <summary>With nothing to change it ends at its first step, and its end action runs.</summary>
    private protected virtual bool IsEmpty => false;

    /// <summary>False when the target was destroyed.</summary>
    private protected virtual bool HasTarget => true;

    public void SetEndAction(Action? end) => _endAction = end;
    public void SetStarAction(Action? start) => _startAction = start;

    /// <summary>
    /// Says who has made the clip. Only then does it warn when its target is destroyed, which is mostly as it should be.
    /// </summary>
    public void SetSource(string source) => _source = source;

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
                {
                    PrintWarning(WordsForLoss(isAtEnd: false));
                    return true;
                }

                Apply(_ease!(0, 1, (float)(_seconds / Length)));
                return false;
            }

            left = (float)(_seconds - Length);
        }

        if (HasTarget)
            Complete();
        else
            PrintWarning(WordsForLoss(isAtEnd: true));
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

    private void PrintWarning(string? message)
    {
        if (_source.Length > 0 && message != null)
            Log.Warning($"{message}\n-------------------------\nCALLER STACK;\n{_source}\n------------------------\n\n");
    }

    private string? WordsForLoss(bool isAtEnd) => TweenType switch
    {
        KivTweenType.ScaleTo => "Transform was destroyed while animating scale",
        KivTweenType.RotateTo => "Transform was destroyed while animating rotation",
        KivTweenType.UIMoveBy or KivTweenType.UIMoveTo or KivTweenType.UIScrollTo when isAtEnd =>
            "Warning!: Rect Transform has been deleted before EndClip was called, and con no longer be moved.",
        _ when isAtEnd => null,
        KivTweenType.UIMoveBy => "Warning!: Rect Transform has been deleted during update, and con no longer be moved.",
        KivTweenType.UIMoveTo => "Warning!: Rect Transform has been deleted durring update and con no longer be moved.",
        KivTweenType.UIScrollTo => "Warning!: Scroll Rect has been deleted during update and con no longer be moved.",
        KivTweenType.MoveTo or KivTweenType.LocalMoveTo => $" Warning!: Transform has been Destroyed. - Set: {SetTag}",
        _ => $" Warning!: Transform has been Destroyed. Move By Clip in Set: {SetTag}",
    };
}

/// <summary>Only lets time pass.</summary>
internal sealed class WaitTweenClip(float time, Action? end) : KivTweenClip(time, EaseType.Linear, end)
{
    public override KivTweenType TweenType => KivTweenType.Wait;

    private protected override void Apply(float progress) { }
}

/// <summary>Hands the eased progress to a function: exactly 0 at the start and exactly 1 at the end.</summary>
internal sealed class FunctionClip(TweenFunction? function, float time, EaseType ease, Action? end)
    : KivTweenClip(time, ease, end, function != null)
{
    public override KivTweenType TweenType => KivTweenType.Function;

    private protected override void OnStart() => Apply(0);
    private protected override void Apply(float progress) => function?.Invoke(progress);
}
