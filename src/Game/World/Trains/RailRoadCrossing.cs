/*
 * Works a level crossing from the trigger calls of the train's colliders. The first to enter
 * lights the lamps and has loose toys hop off the rails, a stay call then starts the arms down,
 * and the last exit raises them and puts the lamps out. A count of the colliders inside tells when
 * the train is gone, so enter and exit calls must come in pairs.
 */
namespace Pelmora.World.Trains;

/// <summary>Lowers its arms and lights its lamps for as long as any part of the train is in the trigger on its node.</summary>
public sealed class RailRoadCrossing : Component, ITriggerEnter, ITriggerStay, ITriggerExit
{
    private const string TrainTag = "Train";
    private const float MoveSeconds = 0.5f;
    private const float FloorReach = 0.2f;
    private const float HopAsideSpeed = 0.2f;

    private bool _isTrainPresent;
    private int _numberOfPresentTriggers;
    private float _armDegrees;
    private FrameTask? _moveCoroutine;

    public IReadOnlyList<Node> Arms { get; set; } = [];

    /// <summary>In degrees about z; closed is 0.</summary>
    public float OpenAngle { get; set; } = 80;
    public Curve MovementCurve { get; set; } = Curve.EaseInOut;
    public IReadOnlyList<Node> Lights { get; set; } = [];

    public void OnTriggerEnter(Collider other)
    {
        if (other.Node.Tag != TrainTag)
            return;
        // Arms that are still rising halt here; OnTriggerStay then lowers them from the angle they
        // have reached.
        if (!_isTrainPresent)
            _moveCoroutine?.Stop();
        SwitchLights(true);
        if (_numberOfPresentTriggers++ == 0)
            ClearRails();
    }

    public void OnTriggerStay(Collider other)
    {
        // MoveArms sets the flag, so these repeated calls start the motion once and do not restart
        // it.
        if (other.Node.Tag == TrainTag && !_isTrainPresent)
            MoveArms(isTrainPresent: true);
    }

    public void OnTriggerExit(Collider other)
    {
        // With three colliders inside, the count goes 3, 2, 1, 0, and the arms rise at 0.
        if (other.Node.Tag != TrainTag || --_numberOfPresentTriggers > 0)
            return;
        MoveArms(isTrainPresent: false);
        SwitchLights(false);
    }

    protected override void OnStart() => TurnArms(OpenAngle);

    private void SwitchLights(bool isOn)
    {
        foreach (var light in Lights)
            light.IsSwitchedOn = isOn;
    }

    /// <summary>While the crossing is barred it has no floor, so whatever lies on the rails hops aside.</summary>
    private void ClearRails()
    {
        if (EnvironmentMap.Current is not { } map || Node.Find<BoxCollider>() is not { } reach)
            return;
        foreach (var toy in map.EnvObjects.ToArray())
        {
            if (toy is not { Movable: true, IsPet: false, IsDragging: false, IsFalling: false } || CarryingHand.IsHeld(toy))
                continue;
            var place = toy.MoveTarget.Position;
            // The point tested lies half a unit up, so that a toy level with the bottom of the box
            // still counts as inside.
            if (!reach.Bounds.Contains(place + Vector3.UnitY / 2) || FloorMap.Current.Nearest(place, FloorReach) != null)
                continue;
            toy.DragVelocity = new(place.X < Node.Position.X ? -HopAsideSpeed : HopAsideSpeed, 1, 0);
            map.ForceDropObject(toy);
        }
    }

    private void TurnArms(float degrees)
    {
        _armDegrees = degrees;
        for (var i = 0; i < Arms.Count; i++)
            Arms[i].LocalAngles = Arms[i].LocalAngles with { Z = degrees };
    }

    private void MoveArms(bool isTrainPresent)
    {
        _isTrainPresent = isTrainPresent;
        _moveCoroutine?.Stop();
        _moveCoroutine = Run(MoveArmsRoutine());
    }

    private IEnumerator<Step> MoveArmsRoutine()
    {
        // Starts at the present angle, so that a reversal does not jump: arms caught at 30 rise
        // from 30 to 80.
        var (start, target) = (_armDegrees, _isTrainPresent ? 0 : OpenAngle);
        Managers.SoundManager.PlaySound(_isTrainPresent
            ? "Open_Train_Crossing_Down"
            : "Open_Train_Crossing_Up", position: Node.Position);
        for (var elapsed = 0f; elapsed < MoveSeconds; elapsed += Clock.DeltaSeconds)
        {
            TurnArms(float.Lerp(start, target, Math.Clamp(MovementCurve.At(elapsed / MoveSeconds), 0, 1)));
            yield return Step.NextFrame;
        }

        // The loop ends before it reads the curve at 1, so the exact angle is set here.
        TurnArms(target);
    }
}
