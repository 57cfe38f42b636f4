using System.Numerics;
using Jitter2.Collision.Shapes;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;
using JitterBody = Jitter2.Dynamics.RigidBody;

namespace Pelmora.Engine.Physics;

/// <summary>A shape in space. It follows its node, or is part of the <see cref="RigidBody"/> on the node or above it.</summary>
public abstract class SolidCollider : Collider
{
    private int _placeVersion;

    /// <summary>Where its middle is in the node.</summary>
    public Vector3 Center { get; set => Change(ref field, value); }

    public sealed override Bounds Bounds
    {
        get
        {
            if (Shape == null)
                return new(Node.ToWorld(Center), default);
            PhysicsWorld.Current.Refresh();
            return Bounds.Between(Shape.WorldBoundingBox.Min, Shape.WorldBoundingBox.Max);
        }
    }

    internal sealed override Node Owner => Body?.Node ?? Node;
    internal ColliderShape? Shape { get; private set; }

    /// <summary>The body that it is part of.</summary>
    internal RigidBody? Body { get; private set; }

    /// <summary>What carries the shape when that is not the body: things only bump into the solid parts of one.</summary>
    internal JitterBody? Stand { get; set; }

    /// <summary>A shape of the library, and how far it has to be stretched.</summary>
    private protected abstract (RigidBodyShape Shape, Vector3 Stretch) MakeShape();

    protected internal override void OnEnabled()
    {
        var (shape, stretch) = MakeShape();
        Shape = new(this, shape, stretch);
        Body = Node.FindInParents<RigidBody>() is { IsRunning: true } body ? body : null;
        _placeVersion = Node.PlaceVersion;
        PhysicsWorld.Current.Add(this);
    }

    protected internal override void OnDisabled()
    {
        PhysicsWorld.Current.Remove(this);
        Shape = null;
        Body = null;
    }

    private protected sealed override void Renew()
    {
        OnDisabled();
        OnEnabled();
    }

    /// <summary>The body above it has come or gone.</summary>
    internal void FindBody()
    {
        if (IsRunning)
            Renew();
    }

    /// <summary>Goes to where its node is now.</summary>
    internal void Follow()
    {
        if (_placeVersion == Node.PlaceVersion)
            return;
        _placeVersion = Node.PlaceVersion;
        if (Stand != null)
            StandUp(Stand);
        else
            Body!.Fit(this);
    }

    internal void StandUp(JitterBody stand)
    {
        Shape!.Fit(Vector3.Zero, Quaternion.Identity, Node.WorldScale);
        stand.Data.Orientation = Node.Rotation;
        // This also tells the world about the new place.
        stand.Position = Node.ToWorld(Center);
    }
}
