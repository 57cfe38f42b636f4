using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Physics;

// What the game asks for. Triggers are met like everything else; a mask of layers leaves things out, see Layers.Mask.
// Answers go into a span of the caller's, which also says how many are wanted.
public sealed partial class PhysicsWorld
{
    /// <summary>The first thing that a ray meets. What it begins in does not count.</summary>
    public RayHit? Ray(Vector3 origin, Vector3 direction, float length = float.PositiveInfinity, int layers = Layers.All)
    {
        var nearest = default(RayHit);
        return RayAll(origin, direction, new(ref nearest), length, layers) > 0 ? nearest : null;
    }

    /// <summary>The same for the ray that a camera sends through a point of the screen.</summary>
    public RayHit? Ray((Vector3 Origin, Vector3 Direction) ray, float length = float.PositiveInfinity, int layers = Layers.All) =>
        Ray(ray.Origin, ray.Direction, length, layers);

    /// <summary>All things on the way, nearest first.</summary>
    public int RayAll(Vector3 origin, Vector3 direction, Span<RayHit> hits,
        float length = float.PositiveInfinity, int layers = Layers.All)
    {
        Refresh();
        direction = Vector3.Normalize(direction);
        _near.Clear();
        Tree.Query(_near, origin, direction);
        var count = 0;
        for (var i = 0; i < _near.Count; i++)
        {
            if (Wanted(_near[i], layers) is { } shape && shape.RayCast(origin, direction, out var normal, out var distance)
                && distance <= length && normal != JVector.Zero)
                RayHit.Add(new(shape.Collider, origin + direction * distance, normal, distance), hits, ref count);
        }

        return count;
    }

    /// <summary>
    /// What an upright box meets on its way, nearest first. For what it overlaps from the start, point and distance are 0.
    /// </summary>
    public int SweepBox(Vector3 center, Vector3 size, Vector3 way, Span<RayHit> hits, int layers = Layers.All)
    {
        var length = way.Length();
        if (length <= 0)
            return 0;
        Refresh();
        _near.Clear();
        Tree.Query(_near,
            new JBoundingBox(Vector3.Min(center, center + way) - size / 2, Vector3.Max(center, center + way) + size / 2));
        var box = SupportPrimitives.CreateBox(size / 2);
        var count = 0;
        for (var i = 0; i < _near.Count; i++)
        {
            if (Wanted(_near[i], layers) is not { } shape
                || !shape.Sweep(box, JQuaternion.Identity, center, way, out _, out var point, out var normal, out var share)
                || share > 1)
                continue;
            RayHit.Add(normal == JVector.Zero
                ? new(shape.Collider, Vector3.Zero, -way / length, 0)
                : new(shape.Collider, point, -(Vector3)normal, share * length), hits, ref count);
        }

        return count;
    }

    /// <summary>Everything that reaches into a box.</summary>
    public int OverlapBox(Vector3 center, Vector3 size, Quaternion rotation, Span<Collider> found, int layers = Layers.All) =>
        Overlap(SupportPrimitives.CreateBox(size / 2), center, rotation, found, layers);

    /// <summary>Everything that reaches into a ball.</summary>
    public int OverlapBall(Vector3 center, float radius, Span<Collider> found, int layers = Layers.All) =>
        Overlap(SupportPrimitives.CreateSphere(radius), center, Quaternion.Identity, found, layers);

    private static ColliderShape? Wanted(IDynamicTreeProxy proxy, int layers) =>
        proxy is ColliderShape shape && shape.Collider.Exists() && (layers & 1 << shape.Collider.Node.Layer) != 0 ? shape : null;

    private int Overlap<T>(T space, Vector3 center, Quaternion rotation, Span<Collider> found, int layers)
        where T : struct, ISupportMappable
    {
        Refresh();
        ShapeHelper.CalculateBoundingBox(space, rotation, center, out var bounds);
        _near.Clear();
        Tree.Query(_near, bounds);
        var count = 0;
        for (var i = 0; i < _near.Count && count < found.Length; i++)
        {
            if (Wanted(_near[i], layers) is not { } shape)
                continue;
            ref var body = ref shape.RigidBody.Data;
            if (NarrowPhase.Overlap(space, shape, rotation, body.Orientation, center, body.Position))
                found[count++] = shape.Collider;
        }

        return count;
    }
}
