/*
 * Plays the playground scene headlessly: balls fill the tub, and a finger throws one of them out.
 */
using System.Numerics;
using Pelmora.Engine.Effects;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.World;

public sealed class PlaygroundTests
{
    [Test]
    public void BallsFillTheTubAndCanBeThrownOut()
    {
        using var app = new HeadlessGame();
        app.Start("Playground");
        app.Advance(2);
        Assert.That(SceneTree.Current.FindNode("Confetti")!.Get<Particles>().Living.Length, Is.GreaterThan(0),
            "the first ball is celebrated");

        app.Advance(5);
        var balls = SceneTree.Current.FindAll<RigidBody>().Select(body => body.Node).ToList();
        var tub = SceneTree.Current.FindNode("Tub")!;
        // Height is taken out of the distance, so this is a circle of radius 1.6 around the tub in
        // which balls may be stacked; those below the ground are left out.
        var inside = balls.Where(ball => Vector3.Distance(ball.Position with { Y = 0 }, tub.Position) < 1.6f
            && ball.Position.Y > 0).ToList();
        Assert.That(inside, Has.Count.GreaterThan(14), "a few may bounce off the others");

        // Whichever ball lies in front there.
        int CountOnTheLeft() => balls.Count(ball => ball.Position.X < -2);
        var before = CountOnTheLeft();
        // The highest ball in the tub is the least covered by others. Its place on the screen
        // starts the drag, whose offsets are in pixels.
        var place = Fingers.PlaceOf(inside.MaxBy(ball => ball.Position.Y)!);
        new Fingers(app).Drag([place, place + new Vector2(0, 300), place + new Vector2(-500, 350)], 0.4f);
        app.Advance(3);
        // Compares counts and not one ball's place, as the finger may catch a neighbour.
        Assert.That(CountOnTheLeft(), Is.GreaterThan(before));
        Assert.That(balls.Min(ball => ball.Position.Y), Is.GreaterThan(0.1f), "none falls through the ground");
    }
}
