/*
 * Sets the frame for tests of one pet activity: a headless game starts at the pets' map, goes to
 * the location under test and comes back. BeginOn runs before each test and fills Play and Own,
 * which the other members rely on. Visit, Leave and GoBack change the location and then wait until
 * the launch is idle, so a test goes on in a settled scene. Dust and Completed gather what the
 * activity signals meanwhile.
 */
using System.Numerics;
using Pelmora.Activities;
using Pelmora.Engine.Animation;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Activities.Pet;

/// <summary>A child with one pet of its own, who takes it from the pets' map to an activity.</summary>
public abstract class Outing<T>(string location) where T : ActivityLocation
{
    protected const string Home = "PetsMap";

    protected HeadlessGame Play { get; private set; } = null!;
    protected PetDefinition Own { get; private set; } = null!;
    protected List<float> Dust { get; } = [];
    protected List<string> Completed { get; } = [];

    protected static T Place => Managers.LocationManager.GetCurrentLocation<T>()!;
    /// <summary>
    /// Single throws unless exactly one character is active, so reading this also proves that no
    /// second pet is on stage.
    /// </summary>
    protected static Character Pet => SceneTree.Current.FindAll<Character>().Single(pet => pet.Node.IsActive);
    protected static Animator Moves => Pet.AnimationController.GetAnimator()!;
    protected static string PetState => Pet.AnimationController.GetLastRequestedState();

    [SetUp]
    public void Begin() => BeginOn(new(2026, 5, 10));

    [TearDown]
    public void End() => Play.Dispose();

    protected static Node NodeOf(string name) => HeadlessGame.Find(name)!;

    protected void BeginOn(DateTime day)
    {
        Play = new(320, 200);
        Play.App.Clock.SetUtc(day.AddHours(12));
        Play.Start(Home);
        ArriveAt(Home);
        FirstDay.Skip();
        FirstDay.TakePrizes();
        // Only companion pets survive this, which leaves Own as the one pet in the list that is
        // not a companion.
        Managers.PetBuilder.PetsList.RemoveAll(pet => !PetBuilder.IsCompanionPet(pet.Id));
        Managers.PetBuilder.AddUserPet(Own = PetBuilder.GenerateDefaultPet(), save: false);
        // NUnit can use one fixture object for several tests, so the lists are emptied here.
        // Listening starts after the first day's prizes, which keeps those out of the counts.
        Dust.Clear();
        Completed.Clear();
        Signal.AddListener(SignalType.CreativityAwarded, Dust.Add);
        Signal.AddListener(SignalType.ActivityComplete, Completed.Add);
    }

    protected void Visit(params (DestinationKey<string> Key, string Value)[] details)
    {
        // The details come last and so replace the defaults: a test that passes PetId "Gone" sends
        // "Gone" and not Own.Id.
        foreach (var (key, value) in details.Prepend((DestinationKey.PetId, Own.Id))
            .Prepend((DestinationKey.ReturnLocation, Home)))
            Managers.LocationManager.SetDestinationData(key, value);
        Managers.LocationManager.GoTo(location);
        ArriveAt(location);
    }

    protected void Leave()
    {
        Managers.LocationManager.GoTo(Home);
        ArriveAt(Home);
    }

    /// <summary>Gives the pet that the next location is told to turn to.</summary>
    protected string GoBack()
    {
        Managers.LocationManager.GoBack();
        // The way back may lead elsewhere than Home, so this waits for the old location to vanish
        // and names no new one.
        Play.Until(() => !Launch.IsShowing(location) && Launch.IsIdle);
        return Managers.LocationManager.GetLocationStateSave(location).Get(DestinationKey.FocusPet);
    }

    /// <summary>Goes over places of the stage, and lets go at the last.</summary>
    protected void Drag(float seconds, params Vector3[] way) => Play.Carry(seconds, way);

    /// <summary>Goes over places of the stage, and stays at the last.</summary>
    protected void Hold(params Vector3[] way)
    {
        for (var i = 0; i < way.Length; i++)
        {
            var place = Camera.Main!.WorldToScreen(way[i]).AsVector2();
            // No Ended phase follows, so the finger is still down when this returns.
            Play.Touch(i == 0 ? TouchPhase.Began : TouchPhase.Moved, place, steps: 12);
        }
    }

    protected void ArriveAt(string name) => Play.Until(() => Launch.IsShowing(name) && Launch.IsIdle);

    protected string[] FilesIn(params string[] folder) =>
        Path.Combine([Play.DataFolder, .. folder]) is var path && Directory.Exists(path)
            ? [.. Directory.GetFiles(path).Where(file => Path.GetExtension(file) is ".png" or ".jpg")]
            : [];
}
