/*
 * Checks how a RigidBody falls, bumps, slows down, takes pushes, turns and changes between
 * kinematic and free. Ball and Floor build the usual scene; a test then sets properties, runs
 * steps of a sixtieth of a second and compares the outcome with a hand calculation. Results come
 * from a simulation in steps, so most comparisons allow a small tolerance. A test that measures
 * pure motion sets gravity to zero or works it into the expected value.
 */
using System.Numerics;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Tests.Physics;

public sealed class RigidBodyTests
{
    /// <summary>
    /// The ball has the default radius, 0.5, so it lies at Y 0.5 on Floor.
    /// </summary>
    private static RigidBody Ball(Vector3 at, float mass = 1, Axes frozen = Axes.None)
    {
        var node = new Node("Ball") { Position = at };
        node.Add<BallCollider>();
        return (RigidBody)node.Add(new RigidBody { Mass = mass, Frozen = frozen });
    }

    /// <summary>
    /// Two high with its middle at -1, so the top is at Y 0.
    /// </summary>
    private static void Floor() => new Node("Floor") { Position = new(0, -1, 0) }.Add(new BoxCollider { Size = new(40, 2, 40) });

    [Test]
    public void ABallFallsAndComesToRest()
    {
        using var app = new HeadlessApp();
        Floor();
        var ball = Ball(new(0, 3, 0));
        var diary = ball.Node.Add<TouchDiary>();
        app.Advance(0.5f);
        // Free fall covers half of 9.81 * 0.5 * 0.5, which leaves 3 - 1.23 = 1.77.
        Assert.That(ball.Node.Position.Y, Is.EqualTo(3 - 9.81f * 0.125f).Within(0.05f));

        app.Advance(2);
        Assert.That(ball.Node.Position.Y, Is.EqualTo(0.5f).Within(0.02f));
        // Lying on the floor for many steps adds no second line to the diary.
        Assert.That(diary.Read(), Is.EqualTo("!Floor"));
    }

    [Test]
    public void TwoThatBumpBothHearItOnce()
    {
        using var app = new HeadlessApp();
        // The surfaces are 1 apart, which takes a quarter of a second at speed 4. With equal
        // masses and full bounce the two swap their speeds, though only one of them has Bounce
        // set.
        var (one, other) = (Ball(new(-1, 0, 0)), Ball(new(1, 0, 0)));
        (one.GravityScale, other.GravityScale, one.Bounce, one.Velocity) = (0, 0, 1, new(4, 0, 0));
        var (diary, otherDiary) = (one.Node.Add<TouchDiary>(), other.Node.Add<TouchDiary>());
        app.Advance(1);
        Assert.That((diary.Read(), otherDiary.Read()), Is.EqualTo(("!Ball", "!Ball")));
        Assert.That(other.Velocity.X, Is.EqualTo(4).Within(0.2f), "it takes over the whole speed");
    }

    /// <summary>
    /// With 0 seconds the ball still hangs at 3.2 when the mask changes. After 4 it rests on the
    /// shelf at 2.5 + 0.5 = 3, and the new mask must set it moving again.
    /// </summary>
    [TestCase(0, TestName = "A body goes through a layer that it leaves out")]
    [TestCase(4, TestName = "A body falls through what it has been lying on once it leaves that layer out")]
    public void Layers(float secondsBefore)
    {
        using var app = new HeadlessApp();
        Floor();
        var shelf = new Node("Shelf") { Position = new(0, 2, 0), Layer = 5 };
        shelf.Add<BoxCollider>();
        var ball = Ball(new(0, 3.2f, 0));
        app.Advance(secondsBefore);
        Assert.That(ball.Node.Position.Y, Is.GreaterThan(2.9f));

        ball.BumpsInto = ~(1 << shelf.Layer);
        app.Advance(3);
        Assert.That(ball.Node.Position.Y, Is.EqualTo(0.5f).Within(0.02f));
    }

    [Test]
    public void SpeedIsLostToDragInEachStep()
    {
        using var app = new HeadlessApp();
        PhysicsWorld.Current.Gravity = new(0, -50, 0);
        var ball = Ball(default);
        // What flies needs no shape, such as a camera.
        ball.Node.Get<BallCollider>().Enabled = false;
        (ball.Drag, ball.Velocity) = (2, new(6, 12, 0));
        // Works out the expected path beside the engine, with move as the way of one step. Gravity
        // is added first, then drag takes its share, 1 - 2 / 60 = 0.967, and only then does the
        // place change; another order would end elsewhere.
        var (place, move, seconds) = (Vector3.Zero, ball.Velocity / 60, 1 / 60f);
        for (var i = 0; i < 30; i++)
        {
            move = (move + PhysicsWorld.Current.Gravity * seconds * seconds) * (1 - 2 * seconds);
            place += move;
        }

        app.Step(30);
        Assert.That(Vector3.Distance(ball.Node.Position, place), Is.LessThan(0.01f), $"{ball.Node.Position} instead of {place}");
    }

    /// <summary>
    /// With mass 2, the force gives 120 / 2 / 60 = 1 and the impulse 120 / 2 = 60. The explosion
    /// acts like a force, halved because the ball is 5 away within a radius of 10: 0.5.
    /// </summary>
    [TestCase("force", 1, TestName = "A force works for one step")]
    [TestCase("impulse", 60, TestName = "An impulse is one blow")]
    [TestCase("explosion", 0.5f, TestName = "An explosion loses its strength on the way")]
    public void APushDependsOnTheMass(string kind, float speed)
    {
        using var app = new HeadlessApp();
        var ball = Ball(new(5, 0, 0), mass: 2);
        ball.GravityScale = 0;
        app.Step();
        switch (kind)
        {
            case "force":
                ball.AddForce(new(120, 0, 0));
                break;
            case "impulse":
                ball.AddImpulse(new(120, 0, 0));
                break;
            default:
                ball.AddExplosion(120, Vector3.Zero, radius: 10);
                break;
        }

        // Ten steps instead of one show that a force does not go on pushing.
        app.Step(10);
        Assert.That(ball.Velocity.X, Is.EqualTo(speed).Within(0.01f));
    }

    [Test]
    public void FrozenAxesHold()
    {
        using var app = new HeadlessApp();
        var ball = Ball(default, frozen: Axes.Z | Axes.Turn);
        ball.AddImpulse(new(1, 0, 1));
        ball.AddTorqueImpulse(new(0, 5, 0));
        app.Advance(1);
        // Y is left out because the ball falls freely. X and Z allow a tolerance, but the rotation
        // must be exactly the identity.
        Assert.That((ball.Node.Position.X, ball.Node.Position.Z, ball.Node.Rotation),
            Is.EqualTo((1f, 0f, Quaternion.Identity)).Using<float>(Near).Using<Quaternion>((a, b) => a == b));
        static bool Near(float one, float other) => MathF.Abs(one - other) < 0.01f;
    }

    [Test]
    public void AToyTurnsAboutTheMiddleOfItsWeight()
    {
        using var app = new HeadlessApp();
        var toy = new Node("Toy");
        toy.Add(new BoxCollider { Center = new(0, 1, 0), Size = new(1, 2, 1) });
        var body = (RigidBody)toy.Add(new RigidBody { GravityScale = 0, AngularDrag = 0 });
        // Half a turn in one second. The weight has its middle at Y 1 while the node's origin is
        // at the feet, so the origin swings to Y 2; turning about the origin would leave it at 0.
        body.AngularVelocity = new(0, 0, MathF.PI);
        app.Advance(1);
        // Half a turn later it stands on its head, where it was.
        Assert.That(toy.Position.X, Is.EqualTo(0).Within(0.05f));
        Assert.That(toy.Position.Y, Is.EqualTo(2).Within(0.05f));
    }

    [Test]
    public void TheGameMovesAKinematicBodyAndLetsItGo()
    {
        using var app = new HeadlessApp();
        var ball = Ball(new(0, 9, 0));
        ball.Velocity = new(-9, 0, 0);
        app.Step();
        ball.IsKinematic = true;
        app.Step(10);
        ball.Node.Position = new(0, 5, 0);
        app.Step(10);
        // Neither gravity nor the speed from before moves a kinematic body, so the place is
        // compared exactly.
        Assert.That(ball.Node.Position, Is.EqualTo(new Vector3(0, 5, 0)));

        ball.IsKinematic = false;
        ball.Velocity = new(3, 0, 0);
        app.Advance(0.5f);
        // Half a second at speed 3 makes 1.5, and the fall from 5 is about 1.23.
        Assert.That((ball.Node.Position.X, ball.Node.Position.Y),
            Is.EqualTo((1.5f, 3.75f)).Using<float>((a, b) => MathF.Abs(a - b) < 0.1f));
    }

    [Test]
    public void AHeapOfTreatsStaysInItsTank()
    {
        using var app = new HeadlessApp();
        PhysicsWorld.Current.Gravity = new(0, -50, 0);
        Floor();
        foreach (var side in new[] { -1, 1 })
        {
            new Node("Wall") { Position = new(side * 3, 5, 0) }.Add(new BoxCollider { Size = new(1, 10, 6) });
            new Node("Pane") { Position = new(0, 5, side * 2) }.Add(new BoxCollider { Size = new(6, 10, 1) });
        }

        var treats = new List<RigidBody>();
        for (var i = 0; i < 30; i++)
        {
            // Three columns and ten layers, as i / 3 is a division of integers. With the radius of
            // 0.6 set next, neighbours 1.1 apart overlap, so the heap starts by pushing itself
            // apart.
            treats.Add(Ball(new(i % 3 * 1.1f - 1.1f, 1 + i / 3, i % 2 * 0.2f)));
            treats[^1].Node.Get<BallCollider>().Radius = 0.6f;
        }

        app.Advance(3);
        // The limits are the inner faces: 3 - 0.5 = 2.5 for the walls and 2 - 0.5 = 1.5 for the
        // panes.
        Assert.That(treats.Select(treat => treat.Node.Position),
            Is.All.Matches<Vector3>(place => place is { X: > -2.5f and < 2.5f, Y: > 0.5f and < 9, Z: > -1.5f and < 1.5f }));
        Assert.That(treats.Average(treat => treat.Velocity.Length()), Is.LessThan(0.3f));
    }
}
