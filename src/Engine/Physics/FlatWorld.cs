/*
 * Runs flat physics and answers rays and overlaps from its own list of colliders. In the physics
 * stage Step has Move bring the places of the nodes into the library's world, step it and write
 * the results back; then the touches are told. While the world steps, MayBump filters pairs and
 * HearBump notes contacts, whereas visitors of triggers are found by comparing shapes. Queries do
 * not ask the library's world, so they also find triggers and colliders that have no solid yet.
 */
using System.Numerics;
using nkast.Aether.Physics2D.Dynamics;
using nkast.Aether.Physics2D.Dynamics.Contacts;
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Vector2 = System.Numerics.Vector2;

namespace Pelmora.Engine.Physics;

/// <summary>The physics of flat games, in the plane of x and y: bodies, what touches what, and what lies where.</summary>
public sealed class FlatWorld
{
    private readonly World _world = new(new nkast.Aether.Physics2D.Common.Vector2(0, 0));
    private readonly List<FlatCollider> _colliders = [];
    private readonly List<FlatBody> _bodies = [];
    /// <summary>
    /// Shared by all overlap queries and set anew by each, so its content holds only for the query
    /// that is running.
    /// </summary>
    private readonly FlatShape _space = new();
    private readonly Touches _touches;

    public FlatWorld()
    {
        _touches = new(FindVisitors);
        _world.ContactManager.ContactFilter = MayBump;
        _world.ContactManager.BeginContact = HearBump;
        App.Current.During(Stage.Physics, Step);
        PointerRouter.Current.Add(new PointerColliders(Find));
    }

    public static FlatWorld Current => App.Current.Get<FlatWorld>();

    public Vector2 Gravity { get; set; } = new(0, -9.81f);

    internal List<FlatSpring> Springs { get; } = [];

    /// <summary>
    /// All things on a line, nearest first; what lies at its beginning counts too, from front to back. A line without a
    /// direction finds only that.
    /// </summary>
    public int RayAll(Vector2 origin, Vector2 direction, Span<RayHit> hits, float length = 1e4f, int layers = Layers.All)
    {
        // The way carries the length, so a hit's share of it turns into a distance: with a length
        // of 10, a share of 0.25 is 2.5 away. A zero direction stays zero, as normalizing it would
        // give NaN.
        var way = direction == default ? default : Vector2.Normalize(direction) * length;
        var count = 0;
        for (var i = 0; i < _colliders.Count; i++)
        {
            var collider = _colliders[i];
            if (!IsWanted(collider, layers))
                continue;
            var depth = collider.Node.Position.Z;
            // These hits all have distance 0, so RayHit.Add orders them by depth, the lowest z
            // first.
            if (collider.Shape.Contains(origin))
                RayHit.Add(new(collider, new(origin, depth), default, 0), hits, ref count);
            else if (way != default && collider.Shape.IsHit(origin, way, out var share, out var normal))
                RayHit.Add(new(collider, new(origin + way * share, depth), new(normal, 0), share * length), hits, ref count);
        }

        return count;
    }

    /// <summary>The first thing on a line.</summary>
    public RayHit? Ray(Vector2 origin, Vector2 direction, float length = 1e4f, int layers = Layers.All)
    {
        // A span over this one local leaves room for a single hit, and the sorted insert keeps the
        // nearest there.
        var nearest = default(RayHit);
        return RayAll(origin, direction, new(ref nearest), length, layers) > 0 ? nearest : null;
    }

    /// <summary>The frontmost thing at a point.</summary>
    public Collider? At(Vector2 point, int layers = Layers.All) => Ray(point, default, 0, layers)?.Collider;

    /// <summary>Everything that reaches into a rectangle.</summary>
    public int OverlapBox(Vector2 center, Vector2 size, Span<Collider> found, int layers = Layers.All)
    {
        var half = size / 2;
        // The corners go around the box, counterclockwise with y up, from the lower left.
        return Overlap([-half, new(half.X, -half.Y), half, new(-half.X, half.Y)], 0, center, found, layers);
    }

    /// <summary>Everything that reaches into a circle.</summary>
    public int OverlapCircle(Vector2 center, float radius, Span<Collider> found, int layers = Layers.All) =>
        Overlap([Vector2.Zero], radius, center, found, layers);

    internal void Add(FlatCollider collider)
    {
        _colliders.Add(collider);
        _touches.Watch(collider);
    }

    internal void Remove(FlatCollider collider)
    {
        _colliders.Remove(collider);
        collider.Solid?.Remove();
        // The next Move makes a new solid if the collider is added again, on the carrier it has by
        // then.
        collider.Solid = null;
    }

    internal void Add(FlatBody body)
    {
        _bodies.Add(body);
        _world.Add(body.Carrier);
    }

    internal void Remove(FlatBody body)
    {
        // Springs let go while both carriers are still in the world, since Untie takes the joint
        // out of the world of its first body.
        foreach (var spring in Springs)
        {
            if (spring.Holds(body))
                spring.Untie();
        }

        _bodies.Remove(body);
        // Walks a copy, so that the list may change while FindBody runs. The carrier leaves only
        // after this, when its colliders have looked for another body.
        foreach (var collider in _colliders.Where(collider => collider.Body == body).ToArray())
            collider.FindBody();
        _world.Remove(body.Carrier);
    }

    /// <summary>
    /// A layer is a bit of the mask: layer 3 is wanted when bit 8 is set.
    /// </summary>
    private static bool IsWanted(FlatCollider collider, int layers) =>
        collider.Exists() && (layers & 1 << collider.Node.Layer) != 0;

    private static bool MayBump(Fixture one, Fixture other) =>
        one.Tag is FlatCollider first && other.Tag is FlatCollider second && IsMet(first, second) && IsMet(second, first);

    /// <summary>
    /// Asked in both directions, so each body must accept the other's layer; a collider without a
    /// body has no objection.
    /// </summary>
    private static bool IsMet(FlatCollider collider, FlatCollider by) =>
        by.Body == null || (by.Body.BumpsInto & 1 << collider.Node.Layer) != 0;

    private int Overlap(ReadOnlySpan<Vector2> corners, float radius, Vector2 center, Span<Collider> found, int layers)
    {
        // Corners are given around the origin and moved to the center here. The search ends as
        // soon as the span is full.
        _space.Set(corners, radius, Matrix3x2.CreateTranslation(center));
        var count = 0;
        for (var i = 0; i < _colliders.Count && count < found.Length; i++)
        {
            if (IsWanted(_colliders[i], layers) && _colliders[i].Shape.Meets(_space))
                found[count++] = _colliders[i];
        }

        return count;
    }

    /// <summary>The first thing that a ray through space meets; the nearest plane comes first.</summary>
    private RayHit? Find((Vector3 Origin, Vector3 Direction) ray, float length, int layers)
    {
        RayHit? found = null;
        for (var i = 0; i < _colliders.Count; i++)
        {
            var collider = _colliders[i];
            // Each collider lies in a plane of constant z. From z -10 with a direction z of 0.5,
            // the plane at z 5 is reached at 30. A ray along the planes gives infinity or NaN,
            // which fail the checks below for any finite length.
            var distance = (collider.Node.Position.Z - ray.Origin.Z) / ray.Direction.Z;
            var point = ray.Origin + ray.Direction * distance;
            // With nothing found yet the comparison with null is false, so its negation lets the
            // first hit in. At equal distances the earlier collider stays.
            if (distance >= 0 && distance <= length && !(found?.Distance <= distance)
                && IsWanted(collider, layers) && collider.Shape.Contains(new(point.X, point.Y)))
                found = new(collider, point, -Vector3.UnitZ, distance);
        }

        return found;
    }

    private void Step()
    {
        var seconds = App.Current.Clock.DeltaSeconds;
        if (_bodies.Count > 0 && seconds > 0)
            Move(seconds);
        // Touches are told even without bodies or while time stands still, as moved nodes can
        // enter triggers too.
        _touches.Tell();
    }

    private void Move(float seconds)
    {
        // The order matters: solids measure their corners from the carriers, so bodies go first.
        // Springs then tie carriers that are in place, and only after the step do the nodes take
        // over the results.
        for (var i = 0; i < _bodies.Count; i++)
            _bodies[i].Follow();
        for (var i = 0; i < _colliders.Count; i++)
        {
            if (!_colliders[i].IsTrigger)
                (_colliders[i].Solid ??= new(_colliders[i], _world)).Follow();
        }

        // Tie returns at once when the joint exists. Asking in each step ties a spring again after
        // a changed setting has untied it, or once both bodies are running.
        for (var i = 0; i < Springs.Count; i++)
            Springs[i].Tie(_world);
        for (var i = 0; i < _bodies.Count; i++)
            _bodies[i].Prepare(Gravity, seconds);
        _world.Step(seconds);
        for (var i = 0; i < _bodies.Count; i++)
            _bodies[i].MoveNode();
    }

    private bool HearBump(Contact contact)
    {
        if (contact.FixtureA.Tag is Collider one && contact.FixtureB.Tag is Collider other)
            _touches.AddBump(one, other);
        // False would switch the contact off; pairs that must not meet were already refused by
        // MayBump.
        return true;
    }

    private void FindVisitors(Collider trigger)
    {
        var shape = ((FlatCollider)trigger).Shape;
        for (var i = 0; i < _colliders.Count; i++)
        {
            // Comparing owners leaves out the trigger itself and other colliders of its owner.
            if (_colliders[i].Owner != trigger.Owner && _colliders[i].Shape.Meets(shape))
                trigger.Visitors.Add(_colliders[i]);
        }
    }
}
