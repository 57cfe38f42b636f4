/*
 * Three separate worlds, each in a HeadlessApp of its own, measure what a physics step costs.
 * Measure moves colliders through triggers by hand and then casts rays among them, MeasureHeap
 * kicks rigid bodies inside a walled pit, and MeasureFlat pulls at a chain of flat bodies on
 * springs. Each has a local Step that disturbs the world before it steps the app, so that nothing
 * comes to rest, and this Step is timed first and then checked for allocations.
 */
using System.Numerics;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Bench;

/// <summary>A busy world of touchable things, most of which the game moves in every step.</summary>
internal static class PhysicsFigures
{
    /// <summary>Code that runs in every step has long been made quick when children play.</summary>
    private const int Repeats = 1500;

    public static void Measure(Report report)
    {
        using var app = new HeadlessApp();
        // The fixed seed gives the same places in every run, so figures of different runs can be
        // compared. Place draws from one sequence, so another order of calls would change the
        // whole layout.
        var random = new Random(3);
        Vector3 Place() => new(random.NextSingle() * 120, random.NextSingle() * 6, random.NextSingle() * 10);
        for (var i = 0; i < 60; i++)
            new Node("Seat") { Position = Place() }.Add(new BoxCollider { Size = new(3), IsTrigger = true });
        var movers = new List<Node>();
        for (var i = 0; i < 500; i++)
        {
            movers.Add(new Node("Toy") { Position = Place() });
            movers[i].Add<BallCollider>();
        }

        var frame = 0;
        void Step()
        {
            frame++;
            // The sine makes a toy swing instead of drifting off: a full swing takes about 126
            // steps (2π / 0.05) and is about 4 units wide. Adding i shifts the phase, so the toys
            // don't all turn at once.
            for (var i = 0; i < movers.Count; i++)
                movers[i].Position += new Vector3(MathF.Sin(frame * 0.05f + i), 0, 0) * 0.1f;
            app.Step();
        }

        report.Add("500 colliders that move through 60 triggers", Report.MillisecondsOf(Step, repeats: Repeats), "ms");
        report.Add("500 colliders that move through 60 triggers, garbage of a step", Report.BytesOf(Step), "bytes");
        var hits = new RayHit[8];
        report.Add("100 rays among them", Report.MillisecondsOf(() =>
        {
            // The rays start above the toys, which lie between 0 and 6 in height, and go down at x
            // = 0 to 99. All share one buffer of hits, and the figure is for the hundred together.
            for (var i = 0; i < 100; i++)
                PhysicsWorld.Current.RayAll(new(i, 9, 5), -Vector3.UnitY, hits, 40);
        }, repeats: Repeats), "ms");
    }

    /// <summary>A heap of treats that are stirred all the time.</summary>
    public static void MeasureHeap(Report report)
    {
        using var app = new HeadlessApp();
        new Node("Floor") { Position = new(0, -1, 0) }.Add(new BoxCollider { Size = new(40, 2, 40) });
        // The walls at x = -2 and 2 are 1 wide and 5 deep, those at z = -2 and 2 are 5 wide and 1
        // deep. Together they close a square around the treats.
        foreach (var (x, z) in new[] { (-2, 0), (2, 0), (0, -2), (0, 2) })
            new Node("Wall") { Position = new(x, 5, z) }.Add(new BoxCollider { Size = new(x == 0 ? 5 : 1, 10, z == 0 ? 5 : 1) });
        var treats = new List<RigidBody>();
        for (var i = 0; i < 30; i++)
        {
            // Integer division puts the treats in pairs: 0 and 1 at height 1, 2 and 3 at height 2,
            // up to 15.
            var treat = new Node("Treat") { Position = new(i % 2 - 0.5f, 1 + i / 2, 0) };
            treat.Add<BallCollider>();
            treats.Add(treat.Add<RigidBody>());
        }

        var frame = 0;
        void Step()
        {
            // One treat after another is kicked, beginning with index 1 and coming to index 0 in
            // the 30th step.
            treats[++frame % 30].AddImpulse(new(0, 4, 0));
            app.Step();
        }

        report.Add("a heap of 30 bodies", Report.MillisecondsOf(Step, repeats: Repeats), "ms");
        report.Add("a heap of 30 bodies, garbage of a step", Report.BytesOf(Step), "bytes");
    }

    /// <summary>A stack of fifteen scoops on springs, with toppings that rain past it.</summary>
    public static void MeasureFlat(Report report)
    {
        using var app = new HeadlessApp();
        FlatBody? below = null;
        for (var i = 0; i < 15; i++)
        {
            var scoop = new Node("Scoop") { Position = new(0, i * 0.6f, 0) };
            var body = (FlatBody)scoop.Add(
                new FlatBody { Motion = i == 0 ? FlatMotion.Static : FlatMotion.Dynamic, GravityScale = 0, Drag = 10 });
            scoop.Add(new FlatCircle { Radius = 0.4f });
            // The first scoop has nothing below it and is static, so it holds the chain. The
            // others hang on the scoop before them.
            if (below != null)
                scoop.Add(new FlatSpring { To = below, AnchorThere = new(0, 0.5f), Distance = 0.2f });
            below = body;
        }

        for (var i = 0; i < 40; i++)
            new Node("Topping") { Position = new(i % 8 - 4, i / 8 * 2, 0) }
                .Add(new FlatBox { Size = new(0.5f), IsTrigger = true });

        void Step()
        {
            // After the loop, below is the topmost scoop, so the pull travels down through all
            // springs.
            below!.AddForce(new(20, 0));
            app.Step();
        }

        report.Add("a stack of 15 springs among 40 triggers", Report.MillisecondsOf(Step, repeats: Repeats), "ms");
        report.Add("a stack of 15 springs among 40 triggers, garbage of a step", Report.BytesOf(Step), "bytes");
    }
}
