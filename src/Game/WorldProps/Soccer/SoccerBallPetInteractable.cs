/*
 * Moves the ball by its own simple physics, from a direction and a speed. Touching pets set both
 * through Kick, and Update then moves, spins and slows the ball until the speed is used up.
 * Heights are local, so the parent's height is the ground.
 */
namespace Pelmora.WorldProps.Soccer;

/// <summary>
/// The ball of a pitch, whose parent stands on the centre spot. A pet that touches it kicks it, more or less at the goal.
/// </summary>
public sealed class SoccerBallPetInteractable : Component, ITriggerEnter, ITriggerStay
{
    private const float KickSpeed = 2.5f;
    private const float DribbleSpeed = 2;
    private const float GoalBias = 0.8f;
    private const float Gravity = 1.5f;
    private const float Friction = 0.8f;
    private const float SecondsBetweenKicks = 0.4f;

    private Vector3 _direction;
    private double _heardAt = double.NegativeInfinity;
    private float _speed;

    public required SoccerPetInteractable SoccerPetInteractable { get; set; }

    /// <summary>Heard when a pet gets to it.</summary>
    public SoundId KickSound { get; set; }

    public void Reset() => (Node.LocalPosition, _speed) = (Vector3.Zero, 0);

    public void OnTriggerEnter(Collider other)
    {
        if (other.Find<PetDrag>() is not { } drag)
            return;
        // Every entry kicks, even when the sound below is held back.
        Kick(drag.Pet, KickSpeed);
        // It may be stuck between two pets.
        if (Clock.Seconds - _heardAt < SecondsBetweenKicks)
            return;
        _heardAt = Clock.Seconds;
        this.PlayHere(KickSound);
    }

    public void OnTriggerStay(Collider other)
    {
        if (other.Find<PetDrag>() is { } drag)
            Kick(drag.Pet, DribbleSpeed);
    }

    public void Kick(Character pet, float speed)
    {
        // A pet in neither team aims at the right goal too.
        var goal = SoccerPetInteractable.IsInLeftTeam(pet) ? SoccerPetInteractable.LeftGoal : SoccerPetInteractable.RightGoal;
        var (away, home) = ((Node.Position - pet.Node.Position).Direction, (goal.Node.Position - Node.Position).Direction);
        // Only the sideways part is aimed. The lift builds on what is left of the last one: from 0
        // it becomes 0.2, then 0.36 if kicked again at once.
        _direction = (away + GoalBias * home).Level.Direction with { Y = 0.8f * _direction.Y + 0.2f };
        // A dribble must not slow a ball that is already faster.
        _speed = MathF.Max(_speed, speed);
    }

    protected override void Update()
    {
        if (_speed <= 0)
            return;
        var seconds = Clock.DeltaSeconds;
        // On the ground a downward direction is cut to 0, or the ball would sink further.
        _direction.Y = Node.LocalPosition.Y > 0 ? _direction.Y - Gravity * seconds : MathF.Max(_direction.Y, 0);
        Node.Position += _direction * (_speed * seconds);
        // Rolls about the level axis across its way, 1.25 turns a second at speed 2.5. Straight up
        // there is no such axis.
        if (Vector3.Cross(Vector3.UnitY, _direction).Direction is var axle && axle != Vector3.Zero)
            Node.Rotation = Quaternion.CreateFromAxisAngle(axle, _speed * seconds * MathF.PI) * Node.Rotation;
        _speed -= Friction * seconds;
    }
}
