/*
 * Keeps the fixtures of one flat collider in step with its node. Follow, which FlatWorld calls
 * ahead of each world step, compares place versions, puts a carrier of its own where the node is,
 * and has TakeShape bring the world corners into the carrier's space. Only when these have changed
 * does Cut replace the fixtures. Remove ends its use by taking out the carrier or just the pieces.
 */
using System.Numerics;
using nkast.Aether.Physics2D.Common;
using nkast.Aether.Physics2D.Common.Decomposition;
using nkast.Aether.Physics2D.Dynamics;
using Vector2 = System.Numerics.Vector2;

namespace Pelmora.Engine.Physics;

/// <summary>A flat collider as the physics library knows it: convex pieces on a body, or on a stand of their own.</summary>
internal sealed class FlatSolid(FlatCollider collider, World world)
{
    private const float Tolerance = 1e-3f;

    /// <summary>
    /// Chosen once: a collider that changes its body needs a new FlatSolid.
    /// </summary>
    private readonly Body _carrier = collider.Body?.Carrier ?? world.CreateBody();
    private readonly List<Fixture> _pieces = [];
    private Vector2[] _corners = [];
    private float _radius;
    private int _placeVersion = -1;

    /// <summary>Goes to where the collider is now.</summary>
    public void Follow()
    {
        if (_placeVersion == collider.Node.PlaceVersion)
            return;
        _placeVersion = collider.Node.PlaceVersion;
        if (collider.Body == null)
            FlatBody.Put(_carrier, collider.Node);
        if (TakeShape())
            Cut();
    }

    public void Remove()
    {
        if (collider.Body == null)
            world.Remove(_carrier);
        else
            Clear();
    }

    /// <summary>True when it was stretched or has moved within its body since the last time.</summary>
    private bool TakeShape()
    {
        var shape = collider.Shape;
        // Undoes the carrier's position first, then its rotation. With an unturned carrier at (5,
        // 0), a world corner at (6, 1) becomes (1, 1).
        var toCarrier = Matrix3x2.CreateTranslation(-_carrier.Position.X, -_carrier.Position.Y)
            * Matrix3x2.CreateRotation(-_carrier.Rotation);
        var hasChanged = _corners.Length != shape.Corners.Length || MathF.Abs(_radius - shape.Radius) > Tolerance;
        if (_corners.Length != shape.Corners.Length)
            _corners = new Vector2[shape.Corners.Length];
        _radius = shape.Radius;
        for (var i = 0; i < _corners.Length; i++)
        {
            var corner = Vector2.Transform(shape.Corners[i], toCarrier);
            // A corner that barely moved keeps its old value, so slow drift adds up against it
            // until it passes the tolerance.
            if (Vector2.DistanceSquared(corner, _corners[i]) < Tolerance * Tolerance)
                continue;
            _corners[i] = corner;
            hasChanged = true;
        }

        return hasChanged;
    }

    private void Cut()
    {
        Clear();
        if (_corners.Length == 1)
        {
            // A single corner is the centre of a circle; with a radius of 0 it gets no fixture.
            if (_radius > 0)
                _pieces.Add(_carrier.CreateCircle(_radius, 1, new(_corners[0].X, _corners[0].Y)));
        }
        else
        {
            var outline =
                new Vertices(_corners.Select(static corner => new nkast.Aether.Physics2D.Common.Vector2(corner.X, corner.Y)));
            _pieces.AddRange(
                _carrier.CreateCompoundPolygon(Triangulate.ConvexPartition(outline, TriangulationAlgorithm.Bayazit), 1));
        }

        // FlatWorld finds the collider of a fixture through this tag, both to filter pairs and to
        // note bumps.
        foreach (var piece in _pieces)
            piece.Tag = collider;
        collider.Body?.Balance();
    }

    private void Clear()
    {
        foreach (var piece in _pieces)
            _carrier.Remove(piece);
        _pieces.Clear();
    }
}
