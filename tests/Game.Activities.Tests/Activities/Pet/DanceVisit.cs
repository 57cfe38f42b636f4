/*
 * Carries a fresh game from the first start to a dancing place and back to the studio. The
 * constructor gets past the first day and leaves the child with hatched pets, Enter goes to a
 * location and returns its controller, and Leave goes back and reports the dust earned. Pet and
 * Moves look into the current scene, so they need a location that shows exactly one active pet.
 */
using Pelmora.Engine.Animation;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Activities.Pet;

/// <summary>A child's way from the studio to a place for dancing, and back.</summary>
internal sealed class DanceVisit : IDisposable
{
    private const string Studio = "ArcadeMap";

    public DanceVisit()
    {
        // The order matters: the first day can only be skipped once the studio is showing, and
        // PetId needs the pets that Hatch brings.
        Game.Start(Studio);
        Arrive(Studio);
        FirstDay.Skip();
        FirstDay.Hatch(2);
        // The first prizes come for less dust.
        SaveUtil.Rewards.TotalRewards = 3;
        PetId = Managers.PetBuilder.PetsList[^1].Id;
        Signal.AddListener(SignalType.ActivityComplete, Completed.Add);
    }

    /// <summary>
    /// Single throws when no pet or more than one is active, so a stray second pet fails the test.
    /// </summary>
    public static Character Pet => SceneTree.Current.FindAll<Character>().Single(pet => pet.Node.IsActive);
    public static Animator Moves => Pet.AnimationController.GetAnimator()!;

    public HeadlessGame Game { get; } = new(320, 200);
    public string PetId { get; }
    public List<string> Completed { get; } = [];

    public T Enter<T>(string location, string? petId = null) where T : LocationController
    {
        // The destination data has to be in place before GoTo, which sets off the journey that
        // uses it.
        Managers.LocationManager.SetDestinationData("PetId", petId ?? PetId);
        Managers.LocationManager.SetDestinationData("ReturnLocation", Studio);
        Managers.LocationManager.GoTo(location);
        Arrive(location);
        return Managers.LocationManager.GetCurrentLocation<T>()!;
    }

    /// <summary>Goes out by the bar's button, and tells how much dust that brought.</summary>
    public int Leave()
    {
        // Both are noted before the tap, as the return is recognised by a changed name and the
        // dust by the difference.
        var (dust, location) = (SaveUtil.Rewards.CreativityMeter, Managers.LocationManager.CurrentLocationName);
        Game.Tap("Top/Back");
        Game.Until(() => Managers.LocationManager.CurrentLocationName != location && Managers.LocationManager.IsReady);
        return SaveUtil.Rewards.CreativityMeter - dust;
    }

    public void Dispose() => Game.Dispose();

    private void Arrive(string location) => Game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
}
