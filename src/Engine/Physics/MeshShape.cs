using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;
using Pelmora.Engine.Drawing;

namespace Pelmora.Engine.Physics;

/// <summary>A mesh wrapped in paper, which may let rays in as far as its triangles.</summary>
internal sealed class MeshShape : RigidBodyShape
{
    // Finding one takes milliseconds, and many things share a mesh.
    private static readonly ConditionalWeakTable<Vector3[], List<JVector>> Wrappings = [];

    private readonly Vector3[] _corners;
    private readonly int[] _indices;
    private readonly bool _stopsRays;
    private readonly VertexSupportMap _wrapping;
    private readonly Vector3 _center;
    private readonly Vector3 _size;

    public MeshShape(Vector3[] corners, int[] indices, bool stopsRays)
    {
        (_corners, _indices, _stopsRays) = (corners, indices, stopsRays);
        _wrapping = new(WrappingOf(corners));
        ShapeHelper.CalculateBoundingBox(_wrapping, JQuaternion.Identity, JVector.Zero, out var box);
        (_center, _size) = ((box.Min + box.Max) * 0.5f, box.Max - box.Min);
        UpdateWorldBoundingBox();
    }

    /// <summary>A few of the outermost corners, which are as good as all. Any thread may ask.</summary>
    public static List<JVector> WrappingOf(Vector3[] corners) => Wrappings.GetValue(
        corners, static all => ShapeHelper.SampleHull(MemoryMarshal.Cast<Vector3, JVector>(all), subdivisions: 3));

    public override void SupportMap(in JVector direction, out JVector result) => _wrapping.SupportMap(direction, out result);
    public override void GetCenter(out JVector point) => point = _center;

    /// <summary>Weighs as much as the box around it, which is never quite flat.</summary>
    public override void CalculateMassInertia(out JSymmetricMatrix inertia, out JVector com, out float mass)
    {
        var box = new BoxShape(Vector3.Max(_size, new(0.01f)));
        box.CalculateMassInertia(out inertia, out _, out mass);
        com = _center;
        inertia += mass * (JSymmetricMatrix.Identity * com.LengthSquared() - JSymmetricMatrix.Outer(com));
    }

    public override bool LocalRayCast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        if (_stopsRays)
            return base.LocalRayCast(origin, direction, out normal, out lambda);
        (lambda, var upright) = Triangles.Meet(_corners, _indices, origin, direction);
        normal = upright;
        return lambda < float.PositiveInfinity;
    }
}
