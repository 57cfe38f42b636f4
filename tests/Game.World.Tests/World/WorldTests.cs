/*
 * Checks the life of the pets in the meadow: greeting a newcomer, sleeping, being carried, and the
 * season and saving around them. Each test calls Begin with the hour it needs, sets up its pets if
 * it wants special ones, and then calls GoToWorld. There is no common set-up, so a test without
 * Begin would leave End nothing to dispose.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;

namespace Pelmora.Tests.World;

public sealed class WorldTests
{
    private HeadlessGame _game = null!;

    private static IReadOnlyList<MeadowPet> Pets => WorldEnvironment.S_World_Environment!.Pets;

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void ANewPetIsShownToAllOthers()
    {
        Begin(hour: 10);
        Managers.PetBuilder.BuildDefaultPets();
        var pet = Managers.PetBuilder.GenerateRandomPet();
        Managers.PetBuilder.AddUserPet(pet, save: false);
        (Habitat_Environment.S_TargetPetId, Habitat_Environment.S_NewPet) = (pet.Id, true);
        GoToWorld();
        _game.Advance(0.2f);
        Assert.That(_game.Sounds, Does.Contain("World_NewFriend").And.Contain("Open_Pet_Spawn"));

        _game.Advance(5);
        var newcomer = HeadlessGame.Find(pet.Id)!.Position;
        // Asks for exactly six pets and for each of them to stand near the newcomer; the count
        // keeps an empty meadow from passing.
        Assert.That(Pets.Select(friend => Vector3.Distance(friend.Node.Position, newcomer)), Has.Exactly(6).Items.And.All.LessThan(3.5f * Staging.Spacing));
        Assert.That(Habitat_Environment.S_NewPet, Is.False, "it is new only once");
    }

    [Test]
    public void PetsSleepAtNightUntilTheyAreTouched()
    {
        Begin(hour: 22);
        GoToWorld();
        _game.Until(() => Pets.All(pet => pet.Dreams is { IsSwitchedOn: true }), 20);

        _game.Tap(Pets[0].Node);
        _game.Advance(3);
        Assert.That(Pets[0].Dreams.IsSwitchedOn, Is.False);
        Assert.That(_game.Sounds, Has.Some.StartsWith("Pet_Hello"));
        // The touch wakes the pet only for a while: left alone, it must dream again within 40
        // seconds.
        _game.Until(() => Pets[0].Dreams.IsSwitchedOn, 40);
    }

    [Test]
    public void APetCanBeCarriedAndSetDown()
    {
        Begin(hour: 10);
        GoToWorld();
        var pet = Pets[0].Node;
        // Drag takes shares of the screen, so the place of the head in pixels is divided by the
        // screen's size.
        var start = Fingers.PlaceOf(pet.FindNode("head")!) / _game.App.Get<Screen>().Size;
        _game.Drag(1, start, start + new Vector2(0, 0.3f), new(0.5f, 0.6f));
        Assert.That(pet.Position.Y, Is.GreaterThan(0.5f));
        // A second after the finger lifts, the pet must have come down to exactly zero, the
        // ground.
        _game.Advance(1);
        Assert.That(pet.Position.Y, Is.Zero);
    }

    [Test]
    public void TheSeasonHangsAboveTheMeadow()
    {
        Begin(hour: 10, month: 10);
        GoToWorld();
        Assert.That(Fingers.IsOnScreen(HeadlessGame.Find("String/Toy")!), Is.True);
    }

    [Test]
    public void TheWorldHasItsStateSaved()
    {
        Begin(hour: 10);
        GoToWorld();
        var saves = Managers.SaveManager;
        saves.WorldSave.AddWorldIntEntry("Fountain", 1);
        _game.Until(() => File.ReadAllText(saves.WorldFilePath).Contains("Fountain"), 11);
    }

    private void Begin(int hour, int month = 5)
    {
        _game = new();
        _game.App.Clock.SetUtc(new(2026, month, 20, hour, 0, 0));
        _game.Start("ErrorRecovery");
        _game.Until(() => Launch.IsShowing("ErrorRecovery") && Launch.IsIdle);
    }

    private void GoToWorld()
    {
        Managers.LocationManager.GoTo("World");
        _game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
    }
}
