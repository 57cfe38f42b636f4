using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using JitterBody = Jitter2.Dynamics.RigidBody;

namespace Pelmora.Engine.Physics;

/// <summary>Directions of the world in which a body cannot move, and about which it cannot turn.</summary>
[Flags]
public enum Axes
{
    None = 0,
    X = 1,
    Y = 2,
    Z = 4,
    Position = X | Y | Z,
    TurnX = 8,
    TurnY = 16,
    TurnZ = 32,
    Turn = TurnX | TurnY | TurnZ,
}

/// <summary>
/// Lets physics move its node: it falls, is pushed and bumps into things. The colliders on the node and below are its shape.
/// Turning speeds are in radians a second about each axis of the world.
/// </summary>
public sealed class RigidBody : Component
{
    private readonly List<SolidCollider> _colliders = [];
    private JitterBody? _body;
    private Vector3 _middle;
    private bool _isUnbalanced;
    private int _placeVersion;
    private Vector3 _velocity;
    private Vector3 _angularVelocity;

    public float Mass
    {
        get;
        set
        {
            ArgumentOutOfRangeException.ThrowIfNegativeOrZero(value);
            field = value;
            _isUnbalanced = true;
        }
    } = 1;

    /// <summary>The share of its speed that it loses in a second.</summary>
    public float Drag { get; set; }
    public float AngularDrag { get; set; } = 0.05f;

    /// <summary>0 floats.</summary>
    public float GravityScale { get; set; } = 1;

    /// <summary>How high it jumps off: 0 not at all, 1 as high as it has fallen.</summary>
    public float Bounce { get; set => Set(ref field, value); }
    public float Friction { get; set => Set(ref field, value); } = 0.5f;
    public Axes Frozen { get; set => Set(ref field, value); }

    /// <summary>The layers whose things it bumps into; it goes through all others. Triggers notice it all the same.</summary>
    public int BumpsInto
    {
        get;
        set
        {
            field = value;
            // What it touches already would go on holding it.
            foreach (var collider in _colliders.ToArray())
                collider.FindBody();
            _body?.SetActivationState(true);
        }
    } = Layers.All;

    /// <summary>Only the game moves it; others still bump into it.</summary>
    public bool IsKinematic { get; set => Set(ref field, value); }

    public Vector3 Velocity
    {
        get => _body?.Velocity ?? _velocity;
        set
        {
            _velocity = value;
            if (_body != null && !IsKinematic)
                _body.Velocity = value;
        }
    }

    public Vector3 AngularVelocity
    {
        get => _body?.AngularVelocity ?? _angularVelocity;
        set
        {
            _angularVelocity = value;
            if (_body != null && !IsKinematic)
                _body.AngularVelocity = value;
        }
    }

    /// <summary>Pushes for one step; call it in each physics step to go on.</summary>
    public void AddForce(Vector3 force) => AddImpulse(force * App.Current.Clock.DeltaSeconds);

    /// <summary>One blow: a body of mass 1 gets that much faster.</summary>
    public void AddImpulse(Vector3 impulse) => Velocity += impulse / Mass;

    /// <summary>Turns for one step.</summary>
    public void AddTorque(Vector3 torque) => AddTorqueImpulse(torque * App.Current.Clock.DeltaSeconds);

    public void AddTorqueImpulse(Vector3 impulse)
    {
        Balance();
        if (_body != null)
            AngularVelocity += JVector.Transform(impulse, _body.InverseInertia);
    }

    /// <summary>
    /// Blows it away from a point, for one step. At a distance of <paramref name="radius"/> nothing is felt any more.
    /// </summary>
    /// <param name="lift">How far below the point it seems to burst, which sends things upwards.</param>
    public void AddExplosion(float force, Vector3 center, float radius, float lift = 0)
    {
        var middle = _body == null ? Node.Position : (Vector3)_body.Position;
        var share = 1 - Vector3.Distance(center, middle) / radius;
        var away = middle - center + new Vector3(0, lift, 0);
        if (share > 0 && away != Vector3.Zero)
            AddForce(Vector3.Normalize(away) * force * share);
    }

    protected internal override void OnEnabled()
    {
        _body = PhysicsWorld.Current.Add(this);
        _body.Damping = (0, 0);
        Apply();
        Follow();
        (Velocity, AngularVelocity) = (_velocity, _angularVelocity);
        foreach (var collider in Node.FindAll<SolidCollider>())
            collider.FindBody();
    }

    protected internal override void OnDisabled()
    {
        (_velocity, _angularVelocity) = (default, default);
        foreach (var collider in _colliders.ToArray())
            collider.FindBody();
        PhysicsWorld.Current.Remove(this, _body!);
        _body = null;
    }

    internal void Add(SolidCollider collider)
    {
        _colliders.Add(collider);
        Place(collider);
        _body!.AddShape(collider.Shape!, MassInertiaUpdateMode.Preserve);
        _isUnbalanced = true;
    }

    internal void Remove(SolidCollider collider)
    {
        _colliders.Remove(collider);
        _body!.RemoveShape(collider.Shape!, MassInertiaUpdateMode.Preserve);
        _isUnbalanced = true;
    }

    /// <summary>A collider may have moved within the body, or with it.</summary>
    internal void Fit(SolidCollider collider)
    {
        if (!Place(collider))
            return;
        _isUnbalanced = true;
        PhysicsWorld.Current.Tree.Update(collider.Shape!);
    }

    /// <summary>Goes to where the game has put the node.</summary>
    internal void Follow()
    {
        if (_placeVersion == Node.PlaceVersion)
            return;
        _placeVersion = Node.PlaceVersion;
        _body!.Data.Orientation = Node.Rotation;
        _body.Position = Node.Position + Vector3.Transform(_middle, Node.Rotation);
    }

    internal void Prepare(Vector3 gravity, float seconds)
    {
        Balance();
        if (IsKinematic || !_body!.IsActive)
            return;
        ref var body = ref _body.Data;
        body.Velocity = (body.Velocity + gravity * GravityScale * seconds) * MathF.Max(1 - Drag * seconds, 0);
        body.AngularVelocity *= MathF.Max(1 - AngularDrag * seconds, 0);
    }

    /// <summary>Puts the node where physics has brought the body.</summary>
    internal void MoveNode()
    {
        if (IsKinematic || !_body!.IsActive)
            return;
        Node.Rotation = _body.Orientation;
        Node.Position = _body.Position - Vector3.Transform(_middle, _body.Orientation);
        _placeVersion = Node.PlaceVersion;
    }

    private void Set<T>(ref T field, T value)
    {
        field = value;
        if (_body != null)
            Apply();
    }

    private void Apply()
    {
        _body!.MotionType = IsKinematic ? MotionType.Kinematic : MotionType.Dynamic;
        _body.AllowedMotion = (MotionAxes)((int)(Axes.Position | Axes.Turn) & ~(int)Frozen);
        (_body.Restitution, _body.Friction) = (Bounce, Friction);
        // It would drift away from its node at its last speed.
        if (IsKinematic)
            (_body.Velocity, _body.AngularVelocity) = (default, default);
    }

    private bool Place(SolidCollider collider)
    {
        var toBody = Quaternion.Inverse(Node.Rotation);
        var place = Vector3.Transform(collider.Node.ToWorld(collider.Center) - Node.Position, toBody) - _middle;
        return collider.Shape!.Fit(place, Quaternion.Normalize(toBody * collider.Node.Rotation), collider.Node.WorldScale);
    }

    /// <summary>A thing turns about the middle of its weight, wherever its node has its origin.</summary>
    private void Balance()
    {
        if (!_isUnbalanced || _body == null)
            return;
        _isUnbalanced = false;
        var (sum, total) = (Vector3.Zero, 0f);
        foreach (var collider in _colliders)
        {
            collider.Shape!.CalculateMassInertia(out _, out var center, out var mass);
            sum += (Vector3)center * mass;
            total += mass;
        }

        if (total <= 0)
        {
            _body.SetMassInertia(JSymmetricMatrix.Identity * (0.4f * Mass), Mass);
            return;
        }

        _middle += sum / total;
        foreach (var collider in _colliders)
            Place(collider);
        _body.Position = Node.Position + Vector3.Transform(_middle, Node.Rotation);
        _body.SetMassInertia(Mass);
    }
}
