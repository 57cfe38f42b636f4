/*
 * Runs physics in space and keeps nodes and the library's bodies in the same places. A collider
 * puts its shape on its RigidBody, or on a static stand when it is a trigger or has no body. In
 * the physics stage Step refreshes, prepares the bodies, steps the world, moves the nodes and
 * refreshes again, and then the touches are told. Queries and triggers read the same tree, which
 * is only as current as the last Refresh.
 */
using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Running;
using JitterBody = Jitter2.Dynamics.RigidBody;

namespace Pelmora.Engine.Physics;

/// <summary>Moves the bodies, tells what touches what, and answers what a ray or a box meets.</summary>
public sealed partial class PhysicsWorld
{
    // It frees its memory by itself, after the scene, which goes last.
    private readonly World _world = new() { Gravity = default, SubstepCount = 2, SolveMode = SolveMode.Deterministic };
    private readonly List<SolidCollider> _colliders = [];
    private readonly List<RigidBody> _bodies = [];
    /// <summary>
    /// Scratch list shared by all tree queries: each clears it first, and none may start while
    /// another still reads it.
    /// </summary>
    private readonly List<IDynamicTreeProxy> _near = [];
    private readonly Action<Arbiter> _hearBump;
    private readonly Touches _touches;

    public PhysicsWorld()
    {
        _hearBump = HearBump;
        _touches = new(FindVisitors);
        // Colliders without a body all have null as their body, so the filter's test for different
        // bodies also refuses two of them.
        _world.DynamicTree.Filter = MayBump;
        App.Current.During(Stage.Physics, Step);
        PointerRouter.Current.Add(new PointerColliders(Ray));
    }

    public static PhysicsWorld Current => App.Current.Get<PhysicsWorld>();

    public Vector3 Gravity { get; set; } = new(0, -9.81f, 0);

    internal DynamicTree Tree => _world.DynamicTree;

    /// <summary>
    /// Lets two balls bump beside the game: the first bump of all compiles code for longer than a frame may take.
    /// </summary>
    internal static void Rehearse()
    {
        // A world of its own leaves the game's bodies and touches alone. The balls have radius 1
        // and centres 1 apart, so they overlap from the start.
        using var world = new World();
        for (var i = 0; i < 2; i++)
        {
            var ball = world.CreateRigidBody();
            ball.AddShape(new SphereShape(1));
            ball.Position = new(0, i, 0);
        }

        world.Step((float)Clock.StepLength, multiThread: false);
    }

    internal void Add(SolidCollider collider)
    {
        _colliders.Add(collider);
        _touches.Watch(collider);
        // A trigger gets a stand even when it has a body, so its shape adds nothing to the body's
        // mass.
        if (collider is { Body: { } body, IsTrigger: false })
        {
            body.Add(collider);
            return;
        }

        collider.Stand = _world.CreateRigidBody();
        collider.Stand.MotionType = MotionType.Static;
        // The stand is placed before the shape joins it.
        collider.StandUp(collider.Stand);
        collider.Stand.AddShape(collider.Shape!, MassInertiaUpdateMode.Preserve);
    }

    internal void Remove(SolidCollider collider)
    {
        _colliders.Remove(collider);
        // The stand, not the present settings, tells where Add has put the shape.
        if (collider.Stand == null)
            collider.Body!.Remove(collider);
        else
            _world.Remove(collider.Stand);
        collider.Stand = null;
    }

    internal JitterBody Add(RigidBody body)
    {
        _bodies.Add(body);
        var added = _world.CreateRigidBody();
        added.BeginCollide += _hearBump;
        return added;
    }

    internal void Remove(RigidBody body, JitterBody removed)
    {
        _bodies.Remove(body);
        removed.BeginCollide -= _hearBump;
        _world.Remove(removed);
    }

    /// <summary>Takes up what the game has moved since the last time.</summary>
    internal void Refresh()
    {
        // Cheap when nothing has moved: a body returns at once if its node's place version is the
        // one it knows.
        for (var i = 0; i < _bodies.Count; i++)
            _bodies[i].Follow();
        for (var i = 0; i < _colliders.Count; i++)
            _colliders[i].Follow();
    }

    /// <summary>Only what belongs to a body can bump into anything.</summary>
    private static bool MayBump(IDynamicTreeProxy one, IDynamicTreeProxy other) =>
        one is ColliderShape { Collider: { IsTrigger: false } first }
        && other is ColliderShape { Collider: { IsTrigger: false } second }
        && first.Body != second.Body && IsMet(first, second) && IsMet(second, first);

    private static bool IsMet(SolidCollider collider, SolidCollider by) =>
        by.Body == null || (by.Body.BumpsInto & 1 << collider.Node.Layer) != 0;

    /// <summary>
    /// Exact test of two shapes at the places of their bodies, for pairs whose bounding boxes
    /// already meet.
    /// </summary>
    private static bool Overlap(ColliderShape one, ColliderShape other)
    {
        ref var first = ref one.RigidBody.Data;
        ref var second = ref other.RigidBody.Data;
        return NarrowPhase.Overlap(one, other, first.Orientation, second.Orientation, first.Position, second.Position);
    }

    /// <summary>
    /// The key names both shapes of a pair, in no order that tells whose they are, so each body
    /// looks for either. With key 4 and 9, a body that holds shape 9 answers with that collider.
    /// </summary>
    private static SolidCollider? Find(JitterBody body, ArbiterKey shapes)
    {
        for (var i = 0; i < body.Shapes.Count; i++)
        {
            if (body.Shapes[i].ShapeId == shapes.Key1 || body.Shapes[i].ShapeId == shapes.Key2)
                return (body.Shapes[i] as ColliderShape)?.Collider;
        }

        return null;
    }

    private void Step()
    {
        Refresh();
        var seconds = App.Current.Clock.DeltaSeconds;
        if (_bodies.Count > 0 && seconds > 0)
        {
            // The world's own gravity is zero; each body adds it here, with its own scale and
            // drag.
            for (var i = 0; i < _bodies.Count; i++)
                _bodies[i].Prepare(Gravity, seconds);
            // On a single thread HearBump runs within this call, so it notes bumps without a lock.
            _world.Step(seconds, multiThread: false);
            for (var i = 0; i < _bodies.Count; i++)
                _bodies[i].MoveNode();
            // Colliders have moved along with their nodes, and triggers must be compared at the
            // new places.
            Refresh();
        }

        _touches.Tell();
    }

    private void HearBump(Arbiter bump)
    {
        var shapes = bump.Handle.Data.Key;
        // A pair in which either side has no collider is dropped.
        if (Find(bump.Body1, shapes) is { } one && Find(bump.Body2, shapes) is { } other)
            _touches.AddBump(one, other);
    }

    private void FindVisitors(Collider trigger)
    {
        var shape = ((SolidCollider)trigger).Shape!;
        _near.Clear();
        // The tree gives only neighbours whose boxes meet, the trigger's own shape among them; the
        // owner test and the exact overlap sort these out.
        Tree.Query(_near, shape.WorldBoundingBox);
        for (var i = 0; i < _near.Count; i++)
        {
            if (_near[i] is ColliderShape other && other.Collider.Owner != trigger.Owner && Overlap(shape, other))
                trigger.Visitors.Add(other.Collider);
        }
    }
}
