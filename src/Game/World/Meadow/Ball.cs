/*
 * Moves between two states that the body's kinematic flag tells apart: held by a finger, or
 * rolling under physics. StartDrag sets the flag, Drag places the ball by hand, and EndDrag clears
 * it and turns the last step of the drag into speed. A tap goes through Kick, as do the kicks of
 * pets. While nobody holds it, PhysicsUpdate brings a ball that has got out back to the edge.
 */
namespace Pelmora.World.Meadow;

/// <summary>Can be tapped, thrown, and kicked by pets. It never leaves the meadow.</summary>
public sealed class Ball : Tuned
{
    private const float Radius = 0.36f;
    private const float KickSpeed = 4.5f;
    private const float ThrowSeconds = 0.08f;
    private const float FastestThrow = 9;

    private RigidBody _body = null!;
    private Vector3 _lastPlace;

    /// <summary>In a finger.</summary>
    public bool IsHeld => _body.IsKinematic;

    private static WorldEnvironment? World => WorldEnvironment.S_World_Environment;

    /// <summary>Sends it off in a low bow.</summary>
    public void Kick(Vector3 towards)
    {
        var way = (towards - Node.Position) with { Y = 0 };
        // Normalizing a zero way would give NaN as the velocity.
        if (IsHeld || way == Vector3.Zero)
            return;
        _body.Velocity = Vector3.Normalize(way) * KickSpeed + new Vector3(0, KickSpeed * 0.7f, 0);
        PlayActivateSound();
    }

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        base.Activate(position, hitPoint, type);
        // The push points from the touched spot through the middle, so a tap on the left sends it
        // right; only the depth is left to chance.
        Kick(Node.Position + (Node.Position - hitPoint) with { Z = Chance.Range(-0.3f, 0.3f) });
    }

    public override void StartDrag(Vector2 position)
    {
        _body.IsKinematic = true;
        Drag(position, default);
    }

    public override void Drag(Vector2 position, Vector2 delta)
    {
        if (World is not { } world)
            return;
        // Taken before the move, so that EndDrag can measure the last step.
        _lastPlace = Node.Position;
        var place = world.PlaceAt(position, Node.Position.Z);
        Node.Position = Vector3.Lerp(Node.Position, world.Inside(place with { Y = MathF.Max(place.Y, Radius) }), 0.5f);
    }

    public override void EndDrag(Vector2 position)
    {
        // A last step of 0.4 gives a speed of 5; one of 1 would give 12.5 and is cut to 9.
        var speed = (Node.Position - _lastPlace) / ThrowSeconds;
        _body.IsKinematic = false;
        _body.Velocity = speed.Length() > FastestThrow ? Vector3.Normalize(speed) * FastestThrow : speed;
    }

    protected override void OnCreated() => _body = Node.Get<RigidBody>();

    protected override void PhysicsUpdate()
    {
        if (IsHeld || World?.Inside(Node.Position) is not { } inside || inside == Node.Position)
            return;
        // It comes back as if from a soft hedge.
        var velocity = _body.Velocity;
        // Points inwards on each axis that was overstepped, and is 0 on the others, which keep
        // their speed. Past the right edge at 3, it comes back at -2.1.
        var back = inside - Node.Position;
        _body.Velocity = new(back.X == 0 ? velocity.X : MathF.CopySign(velocity.X, back.X) * 0.7f, velocity.Y,
            back.Z == 0 ? velocity.Z : MathF.CopySign(velocity.Z, back.Z) * 0.7f);
        Node.Position = inside;
    }
}
