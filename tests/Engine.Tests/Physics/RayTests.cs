/*
 * Checks rays, sweeps and overlaps in PhysicsWorld, and the touches that solid colliders receive.
 * Each test places nodes in a HeadlessApp, by code or from XML, and queries right away: no step is
 * needed before a move, a new scale or a destroyed node counts. Queries that can find several
 * things fill an array of the caller and return how many places they used, so only that first part
 * of the array may be read.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Tests.Interface;

namespace Pelmora.Engine.Tests.Physics;

public sealed class RayTests
{
    /// <summary>
    /// Around reaches from Z -3 to 1 and so holds the ray's start. Ball has a radius of 0.5 * 2 = 1
    /// and begins at 8. Box turns an edge to the ray, at 5 - 0.707 = 4.29. Off is inactive, and
    /// Above lies beside the way.
    /// </summary>
    private const string Row = """
        <Node>
          <Node name="Around" position="0 0 -1"><BoxCollider size="4" isTrigger="true" /></Node>
          <Node name="Ball" position="0 0 9" layer="3" scale="2"><BallCollider radius="0.5" /></Node>
          <Node name="Box" position="0 0 5" rotation="0 45 0"><BoxCollider size="1 9 1" /></Node>
          <Node name="Pill" position="0 0 13"><CapsuleCollider height="3" /></Node>
          <Node name="Off" position="0 0 3" active="false"><BallCollider /></Node>
          <Node name="Above" position="0 3 4"><BallCollider /></Node>
        </Node>
        """;

    /// <summary>
    /// A mask of -1 has all bits set, and 8 is 1 &lt;&lt; 3, the layer of Ball.
    /// </summary>
    [TestCase(100, -1, "Box 4.29, Ball 8.00, Pill 12.50",
        TestName = "All that is on the way, nearest first, but not what it begins in")]
    [TestCase(10, -1, "Box 4.29, Ball 8.00", TestName = "No further than its length")]
    [TestCase(100, 8, "Ball 8.00", TestName = "Only the layers of its mask")]
    public void ARayMeets(float length, int layers, string met)
    {
        using var app = new HeadlessApp();
        app.Write("Row.xml", Row);
        app.Spawn("Row");
        var hits = new RayHit[5];
        // The direction is 2 long, yet a length of 10 must not reach Pill at 12.5: length counts
        // in units of the world, not in multiples of the direction.
        var count = PhysicsWorld.Current.RayAll(Vector3.Zero, new(0, 0, 2), hits, length, layers);

        Assert.That(
            string.Join(", ", hits[..count].Select(hit =>
                FormattableString.Invariant($"{hit.Collider.Node.Name} {hit.Point.Z:0.00}"))), Is.EqualTo(met));
        // The first surface is a side of Box turned by 45 degrees, with a normal of -0.71 in Z, or
        // Ball's front with -1.
        Assert.That(hits[0].Normal.Z, Is.LessThan(-0.6f));
        Assert.That(PhysicsWorld.Current.Ray(Vector3.Zero, Vector3.UnitZ, length, layers), Is.EqualTo(hits[0]));
    }

    [Test]
    public void RaysFollowWhatMoves()
    {
        using var app = new HeadlessApp();
        var ball = new Node("Ball") { Position = new(0, 0, 5) };
        ball.Add<BallCollider>();
        float? Distance() => PhysicsWorld.Current.Ray(Vector3.Zero, Vector3.UnitZ)?.Distance;

        Assert.That(Distance(), Is.EqualTo(4.5f).Within(0.01f));
        // The radius grows from 0.5 to 2, so the ray meets the ball at 5 - 2 = 3. Raised by 2.5 it
        // lies out of reach.
        ball.LocalScale = new(4);
        Assert.That(Distance(), Is.EqualTo(3).Within(0.01f));
        ball.Position = new(0, 2.5f, 5);
        Assert.That(Distance(), Is.Null);
        // Back in the ray's way first, so that only Destroy can explain the missing hit.
        ball.Position = new(0, 0, 9);
        ball.Destroy();
        Assert.That(Distance(), Is.Null, "at once, though it goes at the end of the frame");
    }

    [Test]
    public void ARayFindsItsWayThroughTheHoleOfAMesh()
    {
        using var app = new HeadlessApp();
        // A frame of four sides around the middle, seen from the front.
        var mesh = new Mesh
        {
            Positions = [new(-2, -2, 0), new(2, -2, 0), new(2, 2, 0), new(-2, 2, 0), new(-1, -1, 0), new(1, -1, 0),
                new(1, 1, 0), new(-1, 1, 0)],
            Indices = [0, 4, 5, 0, 5, 1, 1, 5, 6, 1, 6, 2, 2, 6, 7, 2, 7, 3, 3, 7, 4, 3, 4, 0],
        };
        // The scale widens the hole from 1 to 2 on either side. A ray at X 1.5 would hit the
        // unscaled frame but passes here, and one at X 3 meets the right side.
        var frame = new Node("Frame") { Position = new(0, 0, 4), LocalScale = new(2, 1, 1) };
        frame.Add(new MeshCollider { Mesh = mesh });

        Assert.That(PhysicsWorld.Current.Ray(new(1.5f, 0, 0), Vector3.UnitZ), Is.Null);
        var hit = PhysicsWorld.Current.Ray(new(3, 0, 0), Vector3.UnitZ);
        Assert.That((hit?.Distance, hit?.Normal), Is.EqualTo((4f, -Vector3.UnitZ)));
        // Triangles count from one side only, given by the order of their corners. For 0, 4, 5 the
        // edges (1, 1) and (3, 1) have the cross product 1 * 1 - 1 * 3 = -2, so the face looks
        // towards -Z.
        Assert.That(PhysicsWorld.Current.Ray(new(3, 0, 8), -Vector3.UnitZ), Is.Null, "from behind");

        // Wrapping closes the hole, so the ray that passed before now stops at the plane of the
        // frame.
        frame.Get<MeshCollider>().IsWrapped = true;
        Assert.That(PhysicsWorld.Current.Ray(new(1.5f, 0, 0), Vector3.UnitZ)?.Distance,
            Is.EqualTo(4).Within(0.01f), "unless it is wrapped");
    }

    [Test]
    public void ASweptBoxStopsAtEachSurface()
    {
        using var app = new HeadlessApp();
        void Put(string name, Vector3 at, Vector3 size) => new Node(name) { Position = at }.Add(new BoxCollider { Size = size });
        Put("Ground", new(0, -0.5f, 0), new(20, 1, 4));
        Put("Crate", new(3, 0.5f, 0), new(1));
        Put("Here", new(0, 3, 0), new(1));
        var hits = new RayHit[20];
        string Sweep(Vector3 way)
        {
            var count = PhysicsWorld.Current.SweepBox(new(0, 3, 0), new(2), way, hits);
            return string.Join(", ", hits[..count].Select(hit =>
                FormattableString.Invariant(
                    $"{hit.Collider.Node.Name} {hit.Distance:0.0} at {hit.Point.Y:0.0} up {hit.Normal.Y:0.0}")));
        }

        // The box of 2 has its underside at Y 2 and the ground's top is at 0, hence a distance of
        // 2. Here lies inside the box from the start: it is reported with distance 0, a point
        // whose Y is 0 and a normal against the way.
        Assert.That(Sweep(new(0, -5, 0)), Is.EqualTo("Here 0.0 at 0.0 up 1.0, Ground 2.0 at 0.0 up 1.0"));
        Assert.That(Sweep(new(0, -1, 0)), Is.EqualTo("Here 0.0 at 0.0 up 1.0"));
        // Without a way there is no sweep, and even what the box already touches is left out.
        Assert.That(Sweep(Vector3.Zero), Is.Empty);
        // The underside at 0.1 clears the ground, so the crate is the one hit.
        Assert.That(PhysicsWorld.Current.SweepBox(new(0, 0.6f, 0), new(1), new(4, 0, 0), hits), Is.EqualTo(1));
        Assert.That((hits[0].Collider.Node.Name, hits[0].Normal.X), Is.EqualTo(("Crate", -1f)));
    }

    [Test]
    public void ABoxAndABallFindWhatReachesIn()
    {
        using var app = new HeadlessApp();
        for (var i = 0; i < 5; i++)
            new Node($"{i}") { Position = new(i, 0, 0), Layer = i }.Add(new BallCollider { Radius = 0.1f });
        var found = new Collider[3];
        // Sorts the names, so that the tests do not depend on the order in which an overlap finds
        // things.
        string Names(int count) => string.Concat(found[..count].Select(collider => collider.Node.Name).Order());
        var world = PhysicsWorld.Current;

        // The ball reaches from 0.05 to 1.95, just into its neighbours, which end at 0.1 and begin
        // at 1.9.
        Assert.That(Names(world.OverlapBall(new(1, 0, 0), 0.95f, found)), Is.EqualTo("012"));
        // Its corner points along the row, which makes the box longer than its sides.
        Assert.That(
            Names(world.OverlapBox(new(2, 0, 0), new(1.3f), Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 4), found)),
            Is.EqualTo("123"));
        Assert.That(Names(world.OverlapBox(new(2, 0, 0), new(9), Quaternion.Identity, found, 1 << 4)), Is.EqualTo("4"));
        Assert.That(world.OverlapBox(new(2, 0, 0), new(9), Quaternion.Identity, found), Is.EqualTo(3), "no more than asked for");
    }

    [Test]
    public void FingersTouchTheNearestThingOfAScene()
    {
        using var app = new HeadlessApp();
        app.Write("Toys.xml", """
            <Node>
              <Node name="Notebook"><Notebook /></Node>
              <Node position="0 0 -10"><Camera /></Node>
              <Node name="Behind" position="0 0 5"><BoxCollider size="9" /><PointerEvents click="#Notebook.Add(behind)" /></Node>
              <Node><PointerEvents click="#Notebook.Add(toy)" drag="#Notebook.Add(drag)" /><Node name="Knob"><BallCollider /></Node></Node>
            </Node>
            """);
        var notes = app.Spawn("Toys").FindInChildren<Notebook>()!.Lines;
        // The collider sits on Knob but the events on its parent, so the touch has to climb from
        // the one to the other.
        app.Tap(0, 0);
        app.Tap(200, 0);

        Assert.That(notes, Is.EqualTo(new[] { "toy", "behind" }));
        Assert.That(PointerRouter.Current.IsOverInterface(0), Is.False);
    }
}
