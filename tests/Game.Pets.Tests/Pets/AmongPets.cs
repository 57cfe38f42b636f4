/*
 * Sets up a headless game for tests with pets in the world and offers them the helpers they share.
 * Begin starts the game at a fixed time in the ErrorRecovery location, and a test then calls
 * Arrive or ArriveQuietly to fill the list of pets and enter the world. World, Director, Pet and
 * Stand need that arrival first, because they reach into the loaded world. End disposes the game
 * after the test.
 */
using System.Numerics;
using Pelmora.Engine.Input;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Pets;

/// <summary>For tests that play in the world, with the four companions and some own pets: "Own00", "Own01" and so on.</summary>
public abstract class AmongPets
{
    protected HeadlessGame Play { get; private set; } = null!;
    protected static WorldEnvironment World => WorldEnvironment.S_World_Environment!;
    protected static WorldPetDirector Director => World.WorldPetDirector;

    [SetUp]
    public void Begin()
    {
        Play = new(320, 200);
        Play.App.Clock.SetUtc(new(2026, 5, 1, 10, 0, 0));
        Play.Start("ErrorRecovery");
        Play.Until(() => Launch.IsShowing("ErrorRecovery") && Launch.IsIdle);
    }

    [TearDown]
    public void End() => Play.Dispose();

    protected static Character Pet(string id) => World.GetPetCharacter(id)!;

    protected static string StateOf(Character pet) => pet.AnimationController.GetLastRequestedState();

    /// <summary>
    /// The pattern matches whatever comes back and serves to name it within one expression, so the
    /// default is not reached.
    /// </summary>
    protected static Vector2 OnScreen(Vector3 place) =>
        World.EnvCam.WorldToScreen(place) is var seen ? new(seen.X, seen.Y) : default;

    /// <summary>It stays where it is put, but may be asked to do things.</summary>
    protected static Character Stand(string id, float x, float z = 3)
    {
        var pet = Pet(id);
        pet.DragEnvObject!.Node.Get<ElbowRoom>().Enabled = false;
        // The other deciders are removed for good, so a test that needs one of them cannot use a
        // pet that went through here.
        pet.Brain!.ActionDeciders.RemoveAll(decider => decider.Name is not ("Come" or "React" or "Stand"));
        pet.PutAt(new(x, 0, z));
        pet.Brain.SetAction(Idling(pet), null, immediate: true);
        return pet;
    }

    protected void Arrive(int ownPets, Vector3? camera = null)
    {
        var pets = Managers.PetBuilder;
        // The list is filled before the world is entered, with nothing left in it from before. The
        // index is padded to two digits, so 7 becomes "Own07".
        pets.PetsList.Clear();
        for (var i = 0; i < ownPets; i++)
        {
            var pet = PetBuilder.GenerateDefaultPet();
            pet.Id = $"Own{i:00}";
            pets.AddUserPet(pet, save: false);
        }

        pets.BuildDefaultPets();
        WorldEnvironment.CameraLocation = camera ?? new(30, 5, District.ViewDepth);
        Managers.LocationManager.GoTo("World");
        Play.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
    }

    /// <summary>The companions have performed, and all stand far to the right, where they meet nobody.</summary>
    protected void ArriveQuietly(int ownPets)
    {
        Arrive(ownPets);
        Quieten();
    }

    protected void Quieten()
    {
        Director.GreetingLikelihoodPercentage = -1;
        Play.Advance(5);
        foreach (var (i, pet) in World.Characters.Index())
        {
            // What is still under way with the pet is stopped before it is placed, or it could
            // move the pet again afterwards.
            Director.KillActiveCoroutineForPet(pet.Id);
            foreach (var portal in SceneTree.Current.FindAll<PetPortal>())
                portal.CancelPetTransfer(pet);
            pet.EngagedWithObject?.Disengage(pet, immediate: true);
            pet.ReleaseConstrained(reset: false, enableBehavior: true);
            // The places are three apart, at 50, 53, 56 and so on, in the order of
            // World.Characters.
            Stand(pet.Id, 50 + i * 3);
        }

        Play.Step(2);
    }

    /// <summary>
    /// Moves the finger 25 up and back again, so it has dragged but ends where it began. No end of
    /// the touch is sent: the finger is still down when this returns, and the test has to go on
    /// from there.
    /// </summary>
    protected void PickUp(Character pet)
    {
        var middle = OnScreen(pet.Node.Position + Vector3.UnitY * 1.2f);
        Play.Touch(TouchPhase.Began, middle);
        Play.Touch(TouchPhase.Moved, middle + new Vector2(0, 25));
        Play.Touch(TouchPhase.Moved, middle);
    }

    private static IdleAction Idling(Character pet)
    {
        var action = new IdleAction();
        action.Init(pet);
        return action;
    }
}
