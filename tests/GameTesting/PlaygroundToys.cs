/*
 * Small scene parts for a physics playground. Grabbable switches its body to kinematic while a
 * finger holds it, follows the finger in Update, and hands its last speed to the body on release.
 * BallRain spawns balls at intervals in a coroutine, TubWalls builds a ring of colliders that can
 * hold them, and SplashOnEnter plays an effect when a body enters its trigger. ToAndFro swings its
 * node around the place where it started.
 */
using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Effects;
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing;

/// <summary>Follows the finger that drags it, and flies on when it is let go.</summary>
public sealed class Grabbable : Component, IBeginDrag, IDrag, IEndDrag
{
    private Vector3 _target;
    private Vector3 _speed;

    void IBeginDrag.OnBeginDrag(PointerEvent pointer)
    {
        Node.Get<RigidBody>().IsKinematic = true;
        // Without this the node would head for the target of an earlier drag until the first
        // OnDrag arrives.
        _target = Node.Position;
    }

    void IDrag.OnDrag(PointerEvent pointer)
    {
        var camera = Camera.Main!;
        // The pointer has no depth of its own, so the node's current distance from the camera is
        // used, and dragging keeps it at that depth.
        _target = camera.ScreenToWorld(new(pointer.Position, camera.WorldToScreen(Node.Position).Z));
    }

    void IEndDrag.OnEndDrag(PointerEvent pointer)
    {
        var body = Node.Get<RigidBody>();
        (body.IsKinematic, body.Velocity) = (false, _speed);
    }

    protected override void Update()
    {
        if (!Node.Get<RigidBody>().IsKinematic)
            return;
        // Covers 35% of what is left in each update, so it trails the finger softly. From 1 unit
        // away it moves 0.35, which at 60 updates a second is a speed of 21.
        var way = (_target - Node.Position) * 0.35f;
        Node.Position += way;
        _speed = way / App.Current.Clock.DeltaSeconds;
    }
}

/// <summary>Lets balls drop, one after the other.</summary>
public sealed class BallRain : Component
{
    public Template? Ball { get; set; }
    public int Count { get; set; }
    public IReadOnlyList<string> Looks { get; set; } = [];

    protected override void OnStart() => Run(Rain());

    private IEnumerator<Step> Rain()
    {
        var chance = App.Current.Get<Chance>();
        for (var i = 0; i < Count; i++)
        {
            var ball = Ball!.Spawn(Node, new(chance.Range(-0.5f, 0.5f), 5, 1.6f + chance.Range(-0.5f, 0.5f)));
            ball.LocalScale = new(chance.Range(0.5f, 0.75f));
            // Looks are dealt in turn: with three of them, the fifth ball gets the second. The
            // list must not be empty when Count is above zero.
            ball.Get<Look>().Name = Looks[i % Looks.Count];
            yield return Step.Seconds(0.12f);
        }
    }
}

/// <summary>Twelve boards in a circle.</summary>
public sealed class TubWalls : Component
{
    protected override void OnCreated()
    {
        for (var i = 0; i < 12; i++)
        {
            // Twelve turns of 30 degrees close the circle. At 1.12 from the centre each board has
            // to span about 0.6, so a width of 0.64 makes neighbours overlap slightly.
            var board = new Node("Board", Node) { LocalAngles = new(0, i * 30, 0) };
            board.Add(new BoxCollider { Center = new(0, 0, 1.12f), Size = new(0.64f, 0.8f, 0.16f) });
        }
    }
}

/// <summary>Celebrates whatever comes in.</summary>
public sealed class SplashOnEnter : Component, ITriggerEnter
{
    public Particles? Effect { get; set; }
    void ITriggerEnter.OnTriggerEnter(Collider other)
    {
        if (other.Node.Find<RigidBody>() != null)
            Effect?.Play();
    }
}

/// <summary>Goes to and fro.</summary>
public sealed class ToAndFro : Component
{
    private Vector3 _home;

    public float Reach { get; set; } = 0.12f;

    protected override void OnStart() => _home = Node.Position;
    /// <summary>
    /// Reckoned from the start position each time instead of added up, so the swing does not drift.
    /// One full swing takes about 2.9 seconds.
    /// </summary>
    protected override void Update() =>
        Node.Position = _home + new Vector3(Reach * MathF.Sin((float)App.Current.Clock.Seconds * 2.2f), 0, 0);
}
