/*
 * Turns its node by a fixed angle about its own axis at a touch, calling for a pet each time, and
 * ignores touches while a turn is still running, so that turns do not overlap.
 */
namespace Pelmora.WorldProps.Machines;

/// <summary>Turns one step further at each touch.</summary>
public sealed class TapRotatable : Touchable
{
    private const float TurnSeconds = 0.35f;

    private FrameTask? _rotateCoroutine;

    public Vector3 Axis { get; set; } = Vector3.UnitY;
    public float RotationDegrees { get; set; } = 90;
    public Curve RotationCurve { get; set; } = Curve.EaseInOut;

    private Vector3 RotationVector => Axis * RotationDegrees;

    public override void Touch(Vector2 position, Vector3 hitPoint)
    {
        base.Touch(position, hitPoint);
        if (_rotateCoroutine is { Running: true })
            return;
        _rotateCoroutine = Run(RotateRoutine());
        // Tap does nothing in this class, so the base version is called directly, once for each
        // turn that starts.
        base.Tap(position, hitPoint);
        Find<PetAttractor>()?.Attract();
    }

    /// <summary>The touch with which a tap begins has answered already.</summary>
    public override void Tap(Vector2 position, Vector3 hitPoint) { }

    protected override void OnStart()
    {
        // The upper limit is exclusive: with 90 degrees the start is turned by 0, 90, 180 or 270.
        Node.Rotation *= Angles.Turn(RotationVector * Chance.Range(0, 4));
        base.OnStart();
    }

    private IEnumerator<Step> RotateRoutine()
    {
        var (from, to) = (Node.Rotation, Node.Rotation * Angles.Turn(RotationVector));
        yield return Step.Through(
            Gradually.Over(TurnSeconds, share => Node.Rotation = Quaternion.Lerp(from, to, RotationCurve.At(share))));
        // The curve need not end at exactly 1; without this, errors would add up over the turns.
        Node.Rotation = to;
    }
}
