namespace Pelmora.Frame.Tweens;

/// <summary>Adds an offset bit by bit, so that several of them, and other motion, add up.</summary>
internal sealed class MoveByTweenClip(Node? node, TweenValue value, Vector3 amount, float time, EaseType ease, Action? end)
    : KivTweenClip(time, ease, end, node != null)
{
    private Vector3 _moved;
    private Vector3 _lastStart;
    private Vector3 _lastEnd;

    /// <summary>The riding clip before it on the same track, whose offset it carries on.</summary>
    public MoveByTweenClip? Previous { get; init; }

    /// <summary>Puts its whole offset on top of a place that something else has set since the last step.</summary>
    public bool RidesOnMove { get; init; }

    public override KivTweenType TweenType => value.TweenType switch
    {
        KivTweenType.LocalMoveTo => KivTweenType.LocalMoveBy,
        KivTweenType.UIMoveTo => KivTweenType.UIMoveBy,
        _ => Previous == null ? KivTweenType.MoveBy : KivTweenType.MoveToModifier,
    };

    private protected override bool HasTarget => node.Exists();

    private protected override void OnStart()
    {
        _moved = Vector3.Zero;
        if (Previous != null)
            (_lastStart, _lastEnd) = (Previous._lastStart, Previous._lastEnd);
    }

    private protected override void Apply(float progress)
    {
        var place = value.Get(node!);
        if (RidesOnMove && Vector3.DistanceSquared(place, _lastEnd) >= 1e-10f)
            (_lastStart, place) = (place, _lastEnd + place - _lastStart);

        _lastEnd = place + amount * progress - _moved;
        _moved = amount * progress;
        value.Set(node!, _lastEnd);
    }
}
