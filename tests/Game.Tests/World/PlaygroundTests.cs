/*
 * Lets the playground run until the balls have fallen, then drags one out of the tub and checks
 * where it comes to rest.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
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
        app.Advance(7);
        var balls = SceneTree.Current.FindAll<RigidBody>().Select(body => body.Node).ToList();
        var tub = SceneTree.Current.FindNode("Tub")!;
        // The ball's height is set to zero, so that the distance is measured across the ground.
        bool IsInside(Node ball) => Vector3.Distance(ball.Position with { Y = 0 }, tub.Position) < 1.6f && ball.Position.Y > 0;
        Assert.That(balls.Count(IsInside), Is.GreaterThan(17), "a few may bounce off the others");
        Assert.That(SceneTree.Current.FindNode("Confetti")!.Get<Particles>().IsOver, "the celebration is over");

        // The topmost ball has no other above it in the way.
        var top = balls.Where(IsInside).MaxBy(ball => ball.Position.Y)!;
        var place = Fingers.PlaceOf(top);
        // The path goes up first, to clear the rim, and then to the left.
        new Fingers(app).Drag([place, place + new Vector2(0, 300), place + new Vector2(-500, 350)], 0.4f);
        app.Advance(3);
        Assert.That((IsInside(top), top.Position.X < -2, top.Position.Y < 1), Is.EqualTo((false, true, true)));
    }
}
