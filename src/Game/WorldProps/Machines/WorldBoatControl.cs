/*
 * Turns sail and wheel directly while the finger drags, and hands them over to physics when it
 * lets go. Drag records each step in degrees, and EndDrag makes a torque of their mean. A creaking
 * sound repeats from StartDrag to EndDrag.
 */
namespace Pelmora.WorldProps.Machines;

/// <summary>A drag up or down turns a ship's wheel and its sail; let go, both spin on.</summary>
public sealed class WorldBoatControl : Touchable
{
    private const int StepsThatCount = 6;
    private const float SecondsBetweenCreaks = 1.7f;

    private readonly RingBuffer<float> _deltas = new(StepsThatCount);
    private FrameTask? _soundRoutine;

    public required RigidBody Sail { get; set; }

    /// <summary>Its axle lies along the ship's x.</summary>
    public required RigidBody Wheel { get; set; }
    public float RotateSpeed { get; set; }
    public float InertiaStrength { get; set; }
    public float WheelRatio { get; set; } = 1;
    public SoundId WheelSound { get; set; }

    public override void StartDrag(Vector2 position)
    {
        // Spin left from an earlier release would otherwise go on turning both against the hand.
        Wheel.Velocity = Wheel.AngularVelocity = Sail.Velocity = Sail.AngularVelocity = Vector3.Zero;
        base.StartDrag(position);
        _soundRoutine?.Stop();
        _soundRoutine = Run(PlaySoundRoutine());
    }

    public override void Drag(Vector2 position, Vector2 delta)
    {
        var degrees = delta.Y * Clock.DeltaSeconds * RotateSpeed;
        Sail.Node.LocalRotation *= Angles.Turn(0, degrees, 0);
        // Multiplied from the left, the turn goes about the ship's x axis in world space, however
        // far the wheel has turned.
        Wheel.Node.Rotation =
            Quaternion.CreateFromAxisAngle(Node.Right, float.DegreesToRadians(degrees * WheelRatio)) * Wheel.Node.Rotation;
        _deltas.Add(degrees);
        base.Drag(position, delta);
    }

    public override void EndDrag(Vector2 position)
    {
        // Six steps of 4 degrees have a mean of 4; with an InertiaStrength of 5 the sail gets a
        // torque of 20, and the wheel 40 at a WheelRatio of 2.
        var torque = Enumerable.Range(0, StepsThatCount).Sum(_deltas.ValueAt) / StepsThatCount * InertiaStrength;
        Sail.AddTorque(Sail.Node.Up * torque);
        Wheel.AddTorque(Wheel.Node.Right * (WheelRatio * torque));
        _soundRoutine?.Stop();
        base.EndDrag(position);
    }

    private IEnumerator<Step> PlaySoundRoutine()
    {
        while (true)
        {
            this.PlayHere(WheelSound);
            yield return Step.Seconds(SecondsBetweenCreaks);
        }
    }
}
