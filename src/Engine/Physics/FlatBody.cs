using System.Numerics;
using nkast.Aether.Physics2D.Dynamics;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Physics;

public enum FlatMotion
{
    /// <summary>Falls, is pushed and bumps into things.</summary>
    Dynamic,

    /// <summary>Goes its way at its speed, whatever is there.</summary>
    Kinematic,

    /// <summary>Stays where the game puts it.</summary>
    Static,
}

/// <summary>
/// Lets physics move its node in the plane of x and y. The flat colliders on the node and below are its shape. Turning speeds
/// are in radians a second.
/// </summary>
public sealed class FlatBody : Component
{
    private int _placeVersion = -1;

    public FlatMotion Motion
    {
        get;
        set
        {
            field = value;
            if (IsRunning)
                StartMotion();
        }
    }

    public float Mass
    {
        get;
        set
        {
            ArgumentOutOfRangeException.ThrowIfNegativeOrZero(value);
            field = value;
            Balance();
        }
    } = 1;

    /// <summary>0 floats.</summary>
    public float GravityScale { get; set; } = 1;

    /// <summary>Slows it down. Any strength is allowed: it never turns the motion round.</summary>
    public float Drag { get; set; }
    public float AngularDrag { get; set; } = 0.05f;

    /// <summary>It never tips over.</summary>
    public bool IsUpright { get => Carrier.FixedRotation; set => Carrier.FixedRotation = value; }

    /// <summary>The layers whose things it bumps into; it goes through all others.</summary>
    public int BumpsInto { get; set; } = Layers.All;

    public Vector2 Velocity
    {
        get => new(Carrier.LinearVelocity.X, Carrier.LinearVelocity.Y);
        set => Carrier.LinearVelocity = new(value.X, value.Y);
    }

    public float AngularVelocity { get => Carrier.AngularVelocity; set => Carrier.AngularVelocity = value; }

    /// <summary>Setting it to false lets it rest until something wakes it.</summary>
    public bool IsAwake { get => Carrier.Awake; set => Carrier.Awake = value; }

    // What hangs on springs may creep too slowly for the library to notice.
    internal Body Carrier { get; } = new() { BodyType = BodyType.Dynamic, SleepingAllowed = false };

    /// <summary>Pushes for one step; call it in each step to go on.</summary>
    public void AddForce(Vector2 force) => AddImpulse(force * App.Current.Clock.DeltaSeconds);

    /// <summary>One blow: a body of mass 1 gets that much faster.</summary>
    public void AddImpulse(Vector2 impulse)
    {
        if (Motion == FlatMotion.Dynamic)
            Velocity += impulse / Mass;
    }

    protected internal override void OnEnabled()
    {
        FlatWorld.Current.Add(this);
        StartMotion();
        foreach (var collider in Node.FindAll<FlatCollider>())
            collider.FindBody();
    }

    protected internal override void OnDisabled()
    {
        FlatWorld.Current.Remove(this);
        (Velocity, AngularVelocity) = (default, 0);
    }

    internal static void Put(Body body, Node node)
    {
        var (place, rotation) = (node.Position, node.Rotation);
        body.SetTransform(new(place.X, place.Y), 2 * MathF.Atan2(rotation.Z, rotation.W));
    }

    /// <summary>Weighs what it should, however large its shape is.</summary>
    internal void Balance()
    {
        if (Motion != FlatMotion.Dynamic)
            return;
        Carrier.ResetMassData();
        var (mass, inertia) = (Carrier.Mass, Carrier.Inertia);
        Carrier.Mass = Mass;
        Carrier.Inertia = inertia / mass * Mass;
    }

    /// <summary>Goes to where the game has put the node.</summary>
    internal void Follow()
    {
        if (_placeVersion == Node.PlaceVersion)
            return;
        _placeVersion = Node.PlaceVersion;
        Put(Carrier, Node);
    }

    internal void Prepare(Vector2 gravity, float seconds)
    {
        if (Motion != FlatMotion.Dynamic || !Carrier.Awake)
            return;
        Velocity = (Velocity + gravity * GravityScale * seconds) / (1 + Drag * seconds);
        AngularVelocity /= 1 + AngularDrag * seconds;
    }

    /// <summary>Puts the node where physics has brought the body.</summary>
    internal void MoveNode()
    {
        if (Motion == FlatMotion.Static || !Carrier.Awake)
            return;
        Node.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, Carrier.Rotation);
        Node.Position = new(Carrier.Position.X, Carrier.Position.Y, Node.Position.Z);
        _placeVersion = Node.PlaceVersion;
    }

    private void StartMotion()
    {
        Carrier.BodyType = Motion switch
        {
            FlatMotion.Dynamic => BodyType.Dynamic,
            FlatMotion.Kinematic => BodyType.Kinematic,
            _ => BodyType.Static,
        };
        Balance();
    }
}
