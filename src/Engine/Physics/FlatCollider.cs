using System.Numerics;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Physics;

/// <summary>
/// A shape for flat games, in the plane of x and y; its depth only decides what is in front. It follows its node, or is part
/// of the <see cref="FlatBody"/> on the node or above it.
/// </summary>
public abstract class FlatCollider : Collider
{
    private readonly FlatShape _shape = new();
    private int _placeVersion = -1;

    /// <summary>Where its middle is in the node.</summary>
    public Vector2 Center { get; set => Change(ref field, value); }

    public sealed override Bounds Bounds => Bounds.Between(new(Shape.Min, Node.Position.Z), new(Shape.Max, Node.Position.Z));

    internal sealed override Node Owner => Body?.Node ?? Node;

    /// <summary>The body that it is part of.</summary>
    internal FlatBody? Body { get; private set; }

    /// <summary>What bodies bump into, as long as there are any.</summary>
    internal FlatSolid? Solid { get; set; }

    /// <summary>Its shape in the world, where the node is now.</summary>
    internal FlatShape Shape
    {
        get
        {
            if (_placeVersion != Node.PlaceVersion)
            {
                _placeVersion = Node.PlaceVersion;
                var world = Node.WorldMatrix;
                var toWorld = new Matrix3x2(world.M11, world.M12, world.M21, world.M22, world.M41, world.M42);
                _shape.Set(Corners, Rounding, Matrix3x2.CreateTranslation(Center) * toWorld);
            }

            return _shape;
        }
    }

    /// <summary>Its outline around the middle; a single corner with a rounding is a circle.</summary>
    private protected abstract ReadOnlySpan<Vector2> Corners { get; }
    private protected virtual float Rounding => 0;

    protected internal override void OnEnabled()
    {
        _placeVersion = -1;
        Body = Node.FindInParents<FlatBody>() is { IsRunning: true } body ? body : null;
        FlatWorld.Current.Add(this);
    }

    protected internal override void OnDisabled()
    {
        FlatWorld.Current.Remove(this);
        Body = null;
    }

    /// <summary>The body above it has come or gone.</summary>
    internal void FindBody()
    {
        if (IsRunning)
            Renew();
    }

    private protected sealed override void Renew()
    {
        OnDisabled();
        OnEnabled();
    }
}
