/*
 * Checks the world camera in a headless game, both when a finger drags, flicks or pinches and when
 * code flies, pans or follows. The set-up starts in the main street, and places are compared
 * through the camera position of the world. Touches are given as fractions of the screen, which
 * Screen turns into pixels where the game needs them. Code that moves the camera takes it away
 * from the finger for a time, so several tests also check that it is given back.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.World;

public sealed class WorldCameraTests
{
    private HeadlessGame _game = null!;
    private WorldEnvironment _world = null!;

    private Vector3 Camera => _world.CameraPosition;
    private static bool IsBackBlocked => ((INavigationBar)Managers.DialogManager.GetDialog("NavigationDialog")!).BackBlocked;

    [SetUp]
    public void Begin()
    {
        _game = new();
        _world = _game.StartInWorld(District.MainStreet);
    }

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void WhatTheFingerHoldsStaysUnderIt()
    {
        var (from, to) = (Screen(0.8f, 0.85f), Screen(0.3f, 0.8f));
        // The point in the world under the finger. Projected back to the screen, it must follow
        // the finger, up to 50 pixels behind during the drag and 3 once at rest.
        var held = _world.GetHitPoint(from)!.Value;
        _game.Touch(TouchPhase.Began, from);
        for (var i = 1; i <= 40; i++)
        {
            var finger = Vector2.Lerp(from, to, i / 40f);
            _game.Touch(TouchPhase.Moved, finger);
            Assert.That(Vector2.Distance(_world.EnvCam.WorldToScreen(held).AsVector2(), finger), Is.LessThan(50));
        }

        _game.Advance(0.5f);
        Assert.That(Vector2.Distance(_world.EnvCam.WorldToScreen(held).AsVector2(), to), Is.LessThan(3));
        // Taken after the rest and before the finger lifts, so that any glide after the release
        // shows up.
        var rest = Camera;
        _game.Touch(TouchPhase.Ended, to);
        _game.Advance(1);
        Assert.That(Vector3.Distance(Camera, rest), Is.LessThan(0.05f), "a finger that has come to rest flicks nothing");
    }

    [Test]
    public void AFlightWaitsForADistrictHoweverLongThatTakes()
    {
        var (isThere, above) = (false, Camera + Vector3.UnitY * 20);
        using var hold = _world.HoldCamera();
        var flight = _world.Run(new WorldCamera(_world).FlyRoutine(above, 1, Vector3.Zero, () => isThere, remember: false));
        // The flight is meant to take 1 second, yet after 6 it still runs and hovers near its
        // goal, because the lambda keeps answering false.
        _game.Advance(6);
        Assert.That((flight.Running, Vector3.Distance(Camera, above) < 0.5f), Is.EqualTo((true, true)));
        isThere = true;
        _game.Advance(0.1f);
        // The camera ends exactly at the goal, not merely close to it as while waiting.
        Assert.That((flight.Running, Camera), Is.EqualTo((false, above)));
    }

    /// <summary>
    /// The finger moves left, so the camera glides to larger X. From 84 it is stopped at about 93,
    /// whereas from 15 the flick dies away by itself.
    /// </summary>
    [TestCase(15, 5, 0f, 22, 45, TestName = "A flick glides on and dies away")]
    [TestCase(15, 4, 0.02f, 22, 45, TestName = "So does one that presses against the ground")]
    [TestCase(84, 5, 0f, 92.9f, 93.1f, TestName = "It ends at the end of the street")]
    public void Flick(float x, float y, float rise, float least, float most)
    {
        _game.LookAt(new(x, y, -15));
        _game.Drag(0.15f, new(0.7f, 0.85f), new(0.5f, 0.85f + rise));
        Assert.That(_world.IsCameraMoving);
        _game.Advance(4);
        Assert.That(Camera.X, Is.InRange(least, most));
        // Once at rest, the remembered CameraLocation must match the camera exactly.
        Assert.That((_world.IsCameraMoving, WorldEnvironment.CameraLocation), Is.EqualTo((false, Camera)));
    }

    [Test]
    public void APinchHoldsUntilAWhileAfterTheNextDrag()
    {
        _game.Pinch(0.5f, 0.8f, 0.2f);
        Assert.That(Camera.Z, Is.EqualTo(_world.ZoomFarLimit).Within(0.01f));
        _game.Pinch(0.5f, 0.8f, 2);
        // Twelve seconds without a drag do not undo the pinch; only the drag below starts the time
        // after which the depth returns.
        _game.Advance(12);
        var chosen = Camera.Z;
        Assert.That(chosen, Is.EqualTo(-13).Within(0.3f), "half of the way to one before the near limit");

        _game.Drag(1, new(0.5f, 0.85f), new(0.45f, 0.85f));
        // The chosen depth still holds 8 seconds after the drag and has given way to ViewDepth by
        // 12.
        _game.Advance(8);
        Assert.That(Camera.Z, Is.EqualTo(chosen).Within(0.01f));
        _game.Advance(4);
        Assert.That(Camera.Z, Is.EqualTo(District.ViewDepth).Within(0.1f));
    }

    [Test]
    public void WhoStandsInTheStreetIsSeenWholeFromNearby()
    {
        _game.Pinch(0.5f, 0.4f, 4);
        _game.Advance(1);
        Assert.That(Camera.Z, Is.GreaterThan(-10));
        // The point lies on the ground at Z 2. A positive Y in the viewport puts it above the
        // lower edge, so the feet are in view.
        Assert.That(_world.EnvCam.WorldToViewport(new(Camera.X, 0, 2)).Y, Is.Positive);
        _game.Drag(0.4f, new(0.4f, 0.85f), new(0.6f, 0.85f));
        _game.Advance(5);
        Assert.That(_world.EnvCam.WorldToViewport(new(Camera.X, 0, 2)).Y, Is.Positive, "also after a look aside");
    }

    [Test]
    public void QueuedTasksRunInTurnAndLeaveNothingLocked()
    {
        var thing = new Node("Thing") { Position = new(60, 1, 4) };
        // Holds the camera while both tasks are queued and lets go half a second later, so the
        // lock has to pass on to the tasks.
        var picker = _world.HoldCamera();
        _world.PanCamera(new(40, 5, -15), 1, false, true);
        var queue = _world.CameraFollow(thing, 30, new(0, 4, 0), false, true);
        _game.Advance(0.5f);
        picker.Dispose();
        // A drag during a task must not move the camera off its course.
        _game.Drag(0.3f, new(0.2f, 0.85f), new(0.8f, 0.85f));
        // Accepts the end of the pan or a place beyond it, since following may begin before the
        // next look.
        _game.Until(() => Camera == new Vector3(40, 5, -15) || Camera.X > 40, 1);
        Assert.That((_world.CameraMovementDisabled, IsBackBlocked), Is.EqualTo((true, true)));

        _game.Advance(3);
        // Destroying the followed thing ends the task. The camera stays where it was led: height 1
        // plus the offset of 4 makes 5.
        thing.Destroy();
        _game.Advance(1);
        Assert.That(Vector3.Distance(Camera, new(60, 5, -15)), Is.LessThan(0.1f));
        Assert.That((queue.Running, _world.CameraMovementDisabled, IsBackBlocked), Is.EqualTo((false, false, false)));
    }

    [Test]
    public void AFingerThatStaysDownThroughAFlightDoesNotPullTheCameraBack()
    {
        _game.LookAt(new(30, 23, -15));
        _game.Touch(TouchPhase.Began, Screen(0.5f, 0.8f));
        // Goes up from 0.8 to 0.4 of the screen in 20 moves, and no end of the touch is sent, so
        // the finger is still down during the flight.
        for (var i = 1; i <= 20; i++)
            _game.Touch(TouchPhase.Moved, Screen(0.5f, 0.8f - i * 0.02f));
        _game.Advance(8);
        Assert.That(Vector2.Distance(Camera.AsVector2(), District.Clouds.Landing.AsVector2()), Is.LessThan(1));
    }

    [Test]
    public void ATravelButtonPansOnce()
    {
        var button = new Node("Button").Add(new WorldTransitionButton { TransitionToPosition = new(68, 5, -15) });
        button.OnSelect();
        _game.Advance(4);
        Assert.That(Camera.X, Is.EqualTo(68).Within(0.01f));
        _game.LookAt(new(15, 5, -15));
        // The second press finds the button used up, so the camera stays at 15 and does not return
        // to 68.
        button.OnSelect();
        _game.Advance(4);
        Assert.That(Camera.X, Is.EqualTo(15).Within(0.01f));
    }

    private Vector2 Screen(float x, float y) => new Vector2(x, y) * _game.App.Get<Screen>().Size;
}
