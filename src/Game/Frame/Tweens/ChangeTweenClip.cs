namespace Pelmora.Frame.Tweens;

/// <summary>Brings a node's place, size or turn from what it is at the start to a target, whatever else changes it.</summary>
internal sealed class ChangeTweenClip(Node? node, TweenValue value, Vector3 target, float time, EaseType ease, Action? end)
    : KivTweenClip(time, ease, end, node != null)
{
    private Vector3 _origin;
    private Vector3 _target = target;

    /// <summary>For angles: never turns by more than half a circle.</summary>
    public bool GoesShortWay { get; init; }

    public override KivTweenType TweenType => value.TweenType;

    private protected override bool HasTarget => node.Exists();

    private protected override void OnStart()
    {
        if (!node.Exists())
        {
            // The end action runs all the same. Only in an interface does it not, where the dialog that waited for it is gone as
            // well.
            if (value != TweenValue.Place && value != TweenValue.Scroll)
                EndAtStart();
            return;
        }

        _origin = value.Get(node);
        if (GoesShortWay)
            _target = new(Near(_origin.X, _target.X), Near(_origin.Y, _target.Y), Near(_origin.Z, _target.Z));
    }

    private protected override void Apply(float progress) => value.Set(node!, Vector3.Lerp(_origin, _target, progress));

    private static float Near(float from, float to)
    {
        while (MathF.Abs(from - to) > 180)
            to += from > to ? 360 : -360;
        return to;
    }
}

/// <summary>Turns a node along the shortest arc.</summary>
internal sealed class RotateQuaternionToTweenClip(Node? node, Quaternion target, float time, EaseType ease, Action? end)
    : KivTweenClip(time, ease, end, node != null)
{
    private Quaternion _origin;

    public override KivTweenType TweenType => KivTweenType.RotateTo;

    private protected override bool HasTarget => node.Exists();

    private protected override void OnStart()
    {
        if (node.Exists())
            _origin = node.LocalRotation;
        else
            EndAtStart();
    }

    private protected override void Apply(float progress) =>
        node!.LocalRotation = Quaternion.Lerp(_origin, target, Math.Clamp(progress, 0, 1));

    private protected override void Complete() => node!.LocalRotation = target;
}
