/*
 * Puts the machines of the clouds district through their paces in a headless game. Each test finds
 * its machine by type and name, moves it with the Drag helper or drops something on it, lets game
 * time pass and then compares the state of the nodes. The camera and the finger both act on the
 * same Playtime, so a drag made by one test line decides what the next lines measure.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.WorldProps.Machines;

namespace Pelmora.Tests.WorldProps;

/// <summary>The machines in the clouds, played with where they stand.</summary>
public sealed class CloudMachineTests
{
    /// <summary>
    /// NUnit shares one instance of the class among its tests by default, so Begin puts a new
    /// Playtime here before each test.
    /// </summary>
    private Playtime _play = null!;

    private HeadlessGame Game => _play.Game;

    [SetUp]
    public void Begin() => _play = new(District.Clouds.Scene);

    [TearDown]
    public void End() => _play.Dispose();

    [Test]
    public void TheCannonTiltsToItsLimitAndItsPetLandsFarOff()
    {
        var cannon = _play.Toy<WorldCannon>("CircusCannon");
        Drag(cannon.Barrel, new(0, -300));
        Assert.That(cannon.Barrel.LocalAngles.Z, Is.EqualTo(cannon.CannonRotationRange.X).Within(0.1f));

        // The pet starts one unit left of the cannon. As it must land more than 8 units to the
        // right of it, it has to travel over 9 units.
        var ground = new Vector3(cannon.Node.Position.X - 1, _play.OpenGround.Y, 3);
        var pet = _play.NewPet(ground);
        _play.Carry(ground + Vector3.UnitY, cannon.Barrel.Position + Vector3.UnitY);
        Game.Until(() => pet.CurrentlyConstrained, 2);
        Assert.That(pet.Node.FindInChildren<Model>()!.Enabled, Is.False);
        Game.Until(() => pet.IsBehaviorEnabled, 4);
        Assert.That(pet.Node.Position.X, Is.GreaterThan(cannon.Node.Position.X + 8));
        Assert.That((pet.Agent!.IsOnFloor, pet.Node.FindInChildren<Model>()!.Enabled), Is.EqualTo((true, true)));
        Assert.That(cannon.SourceTransform.LocalPosition.Length(), Is.LessThan(0.01f));
    }

    [Test]
    public void ThePipeGrowsWithTheCameraBehindItAndSnapsBack()
    {
        var pipe = _play.Toy<PipeController>("Pipe");
        // The number of joints at rest is noted before the drag: the stretched pipe must have more
        // than 8 beyond it, and the pipe that has snapped back exactly this many.
        var (world, joints) = ((WorldEnvironment)_play.Map, pipe.SplineMesh.Count);
        Drag(pipe.EndPeice, new(500, 0), seconds: 2);
        Assert.That(pipe.EndPeice.Position.X, Is.GreaterThan(pipe.StartPosition.Position.X + 8));
        Assert.That((Fingers.IsOnScreen(pipe.EndPeice), pipe.SplineMesh.Count > joints + 8, world.CameraMovementDisabled),
            Is.EqualTo((true, true, false)));

        Game.Tap(pipe.EndPeice);
        Game.Advance(1);
        Assert.That((pipe.EndPeice.Position, pipe.SplineMesh.Count), Is.EqualTo((pipe.StartPosition.Position, joints)));
        Assert.That(world.CameraPosition.X, Is.EqualTo(pipe.StartPosition.Position.X).Within(0.5f));
    }

    [Test]
    public void WheelAndSailSpinOnAfterTheDrag()
    {
        var ship = _play.Toy<WorldBoatControl>("SkyShip");
        Drag(ship.Wheel.Node, new(0, 300));
        Game.Advance(0.2f);
        Assert.That(ship.Sail.AngularVelocity.Y, Is.GreaterThan(1));
        // The dot product gives the signed speed of the wheel about the ship's right axis. With a
        // sail speed of 2 and a ratio of 3 it would have to be 6.
        Assert.That(Vector3.Dot(ship.Wheel.AngularVelocity, ship.Node.Right),
            Is.EqualTo(ship.Sail.AngularVelocity.Y * ship.WheelRatio).Within(0.1f));
    }

    [Test]
    public void RingsSpreadWhereSomethingFallsIntoThePuddle()
    {
        var puddle = _play.Toy<WaterRing>("Puddle");
        _play.NewToy(puddle.Node.Position);
        Game.Advance(0.4f);
        Assert.That((puddle.Animation.IsRunning, puddle.Animation.Animation), Is.EqualTo((true, "water ring")));
    }

    private void Drag(Node toy, Vector2 way, float seconds = 0.5f)
    {
        // The camera must turn first, because the place of the toy on the screen depends on it.
        _play.LookAt(toy);
        var at = Fingers.PlaceOf(toy);
        new Fingers(Game).Drag([at, at + way], seconds);
        Game.Step(2);
    }
}
