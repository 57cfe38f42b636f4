using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Pelmora.Engine.Physics;

/// <summary>A collider as the physics library knows it.</summary>
internal sealed class ColliderShape(SolidCollider collider, RigidBodyShape shape, Vector3 stretch) : TransformedShape(shape,
    JVector.Zero)
{
    // Rounding alone moves shapes this much within a body that is far from the middle of the world.
    private const float Tolerance = 1e-3f;
    private const float SameTurn = 0.999999f;

    private Vector3 _place;
    private Quaternion _turn = Quaternion.Identity;
    private Vector3 _scale;
    private JBoundingBox _box;
    private JQuaternion _turnOfBox;

    public SolidCollider Collider => collider;

    /// <summary>Takes its place in the body that carries it. False when it was there already.</summary>
    public bool Fit(Vector3 place, Quaternion turn, Vector3 scale)
    {
        if (Vector3.DistanceSquared(_scale, scale) < Tolerance * Tolerance
            && Vector3.DistanceSquared(_place, place) < Tolerance * Tolerance
            && MathF.Abs(Quaternion.Dot(_turn, turn)) > SameTurn)
            return false;
        (_place, _turn, _scale) = (place, turn, scale);
        _turnOfBox = default;
        Translation = place;
        // What is scaled away still needs a size for the search tree.
        var size = Vector3.Max(Vector3.Abs(scale * stretch), new(Tolerance));
        _turnOfBox = default;
        Transformation = JMatrix.CreateFromQuaternion(turn) * JMatrix.CreateScale(size);
        return true;
    }

    public override void CalculateBoundingBox(in JQuaternion orientation, in JVector position, out JBoundingBox box)
    {
        // Most things move without turning, and then their box stays as it is.
        if (_turnOfBox != orientation)
        {
            _turnOfBox = orientation;
            base.CalculateBoundingBox(orientation, JVector.Zero, out _box);
        }

        box = new(_box.Min + position, _box.Max + position);
    }

    public override bool LocalRayCast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        if (OriginalShape is not MeshShape mesh)
            return base.LocalRayCast(origin, direction, out normal, out lambda);
        JMatrix.Inverse(Transformation, out var toMesh);
        if (!mesh.LocalRayCast(JVector.Transform(origin - Translation, toMesh),
            JVector.Transform(direction, toMesh), out normal, out lambda))
            return false;
        normal = JVector.Normalize(JVector.TransposedTransform(normal, toMesh));
        return true;
    }
}
