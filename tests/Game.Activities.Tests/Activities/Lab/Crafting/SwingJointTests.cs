/*
 * Hangs a node three units below a swing joint and steps a headless app to see that it rests while
 * the joint is still and swings once the joint is kicked.
 */
using System.Numerics;
using Pelmora.Activities.Lab.Crafting;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Activities.Lab.Crafting;

public sealed class SwingJointTests
{
    [Test]
    public void WhatHangsStraightStaysAndWhatIsKickedSwingsOnItsRope()
    {
        using var app = new HeadlessApp(assemblies: typeof(SwingJoint).Assembly);
        // A joint that is made late has missed nothing.
        app.Advance(60);
        var hung = new Node("Hung") { Position = new(0, -3, 0) };
        var joint = new Node("Joint").Add(new SwingJoint { SwingObject = hung });
        app.Advance(5);
        Assert.That(Vector3.Distance(hung.Position, new(0, -3, 0)), Is.LessThan(0.001f));

        joint.SetVelocity(new(-3, 0, 0));
        // X keeps the leftmost place and Y the rightmost one, so both sides must be reached, more
        // than one unit each.
        var reach = Vector2.Zero;
        for (var i = 0; i < 300; i++)
        {
            app.Step();
            // The rope is 3 long.
            Assert.That(hung.Position.Length(), Is.LessThan(3.001f));
            reach = new(Math.Min(reach.X, hung.Position.X), Math.Max(reach.Y, hung.Position.X));
        }

        Assert.That((reach.X < -1, reach.Y > 1, Vector3.Dot(hung.Up, -hung.Position) > 0), Is.EqualTo((true, true, true)));
    }
}
