/*
 * Checks small movements of a single node: shaking, popping, bouncing, spinning, sliding with the
 * camera and a button that asks for attention. Begin makes a new game and node for each case. The
 * tests add a component, step the game and read the node's position, scale or rotation, counting
 * 60 steps to a second.
 */
using System.Numerics;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Presentation.Motion;

public sealed class MotionTests
{
    private HeadlessGame _game = null!;
    private Node _node = null!;

    [SetUp]
    public void Begin()
    {
        _game = new();
        _node = new("Toy");
    }

    [TearDown]
    public void End() => _game.Dispose();

    /// <summary>
    /// One shake takes about a second. With a LoopCount of 2 it plays once and is repeated twice,
    /// which makes three seconds.
    /// </summary>
    [TestCase(false, 1.05f, TestName = "A shake")]
    [TestCase(true, 3.05f, TestName = "A shake that is repeated twice")]
    public void ShakenAndBack(bool loops, float seconds)
    {
        _node.Position = new(3, 0, 0);
        var shake = _node.Add<Shake>();
        (shake.Loop, shake.LoopCount) = (loops, 2);
        shake.Play();
        _game.Advance(0.3f);
        // The second Play comes in the middle of the first shake, when the node may be off its
        // place. If that were taken as the place to return to, the node would not end at exactly
        // 3.
        shake.Play();
        for (var i = 0; i < seconds * 60; i++)
        {
            Assert.That(Vector3.Distance(_node.Position, new(3, 0, 0)), Is.LessThan(0.3));
            // Ten steps before the end, step 53 of 63 for the single shake, the node must still be
            // away from its place. This shows that the second Play began the full time anew.
            if (i == (int)(seconds * 60) - 10)
                Assert.That(_node.Position, Is.Not.EqualTo(new Vector3(3, 0, 0)), "still at it");
            _game.Step();
        }

        Assert.That(_node.Position, Is.EqualTo(new Vector3(3, 0, 0)));
    }

    [TestCase(false, "0.9 1.1 1.03 1", TestName = "It pops up")]
    [TestCase(true, "1 1.1 0.96 1", TestName = "It pops away, and has its size for the next time")]
    public void Popped(bool reverse, string scales)
    {
        var pop = _node.Add<PopIn>();
        pop.PlayOnStart = false;
        pop.Pop(reverse);
        // The first scale is read before any step, so Pop itself must set it. The others follow
        // after 6, 9 and 12 steps.
        var seen = new List<float> { _node.LocalScale.X };
        foreach (var steps in new[] { 6, 3, 3 })
        {
            _game.Step(steps);
            seen.Add(MathF.Round(_node.LocalScale.X, 2));
        }

        Assert.That(string.Join(' ', seen), Is.EqualTo(scales));
    }

    [Test]
    public void WhatBouncesForeverDoesNotClimb()
    {
        var bounce = _node.Add<Bounce>();
        (bounce.Strength, bounce.BounceOnStart) = (2, true);
        var highest = 0f;
        // Twenty seconds hold many bounces, so a small error added by each landing would lift the
        // highest point above 2.
        for (var i = 0; i < 20 * 60; i++)
        {
            _game.Step();
            highest = Math.Max(highest, _node.Position.Y);
        }

        Assert.That(highest, Is.EqualTo(2).Within(0.0001));
    }

    [Test]
    public void ABodyBeginsToSpin()
    {
        var body = _node.Add<RigidBody>();
        // Without gravity the body stays where it is and just turns.
        body.GravityScale = 0;
        _node.Add<RandomTorque>();
        _game.Advance(0.5f);

        Assert.That(_node.Rotation, Is.Not.EqualTo(Quaternion.Identity));
    }

    /// <summary>
    /// The camera is held between -5 and 5, and the slide runs against it: at the left limit the
    /// place is 1 + 2 = 3, halfway 1 + 1 = 2, at the right limit 1.
    /// </summary>
    [TestCase(-10, 3)]
    [TestCase(0, 2)]
    [TestCase(10, 1)]
    public void SlidWithTheCamera(float camera, float place)
    {
        var slide =
            _node.Add(new SlidingBackground { SlidingObj = _node, CameraObj = new("Camera") { Position = new(camera, 0, 0) } });
        (slide.Active, slide.CameraLeftLimit, slide.CameraRightLimit) = (true, -5, 5);
        (slide.BasePosition, slide.LocalSlideRightAmount) = (1, 2);
        _game.Step();

        Assert.That(_node.LocalPosition.X, Is.EqualTo(place));
    }

    [Test]
    public void AnIgnoredButtonAsksUntilItIsPressed()
    {
        _game.Write("Asking.xml", """
            <Node><Canvas /><Node name="Play" scale="2"><Image /><Button />
              <UIButtonAttentionTimer waitTime="3" buttonRef="#Play" bounceTarget="#Play" /></Node></Node>
            """);
        var button = _game.Spawn("Asking").FindNode("Play")!;
        // Steps the game for that long and gives the largest scale seen, the one before the first
        // step included.
        float Largest(float seconds)
        {
            var largest = 0f;
            for (var i = 0; i < seconds * 60; i++, _game.Step())
                largest = Math.Max(largest, button.LocalScale.X);
            return largest;
        }

        Assert.That(Largest(2.9f), Is.EqualTo(2));
        // The button grows to 1.2 times its own scale of 2, and does so again within the next 1.6
        // seconds without waiting another 3.
        Assert.That((Largest(1.6f), Largest(1.6f)), Is.EqualTo((2.4f, 2.4f)).Using<float>((a, b) => MathF.Abs(a - b) < 0.01f));
        _game.Tap(button);
        // The press starts the wait of 3 seconds over, so 2.8 seconds pass quietly.
        Assert.That(Largest(2.8f), Is.EqualTo(2));
    }
}
