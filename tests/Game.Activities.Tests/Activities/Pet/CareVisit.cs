using System.Numerics;
using Pelmora.Activities.Pet;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Activities.Pet;

/// <summary>A child in a pet activity, with an ear on what is paid and told.</summary>
public abstract class CareVisit<T>(string location) where T : PetActivityLocation
{
    private const string Home = "HabitatBeach";

    protected HeadlessGame Play { get; private set; } = null!;
    protected List<float> Dust { get; } = [];
    protected List<string> Completed { get; } = [];

    protected static T Place => Managers.LocationManager.GetCurrentLocation<T>()!;
    protected static Character Pet => NodeOf("PetContainer").FindInChildren<Character>()!;
    protected static string PetState => Pet.AnimationController.GetLastRequestedState();

    [SetUp]
    public void Begin()
    {
        Play = new();
        Play.Start(Home);
        ArriveAt(Home);
        FirstDay.Skip();
        Managers.PetBuilder.BuildDefaultPets();
        // The first prizes, and the first of each day, come with any dust and would cover the screen.
        (SaveUtil.Rewards.TotalRewards, SaveUtil.Rewards.LastRewardTime) = (3, Managers.TimeManager.UtcNow.Ticks);
        Dust.Clear();
        Completed.Clear();
        Signal.AddListener(SignalType.CreativityAwarded, Dust.Add);
        Signal.AddListener(SignalType.ActivityComplete, Completed.Add);
    }

    [TearDown]
    public void End() => Play.Dispose();

    [TestCase(false, TestName = "Another pet stands in for one that is gone, and is the one to come home")]
    [TestCase(true, TestName = "Without any pet the visit begins and ends all the same")]
    public void UnknownPet(bool hasNone)
    {
        if (hasNone)
            Managers.PetBuilder.PetsList.Clear();
        Visit("Gone");
        Play.Advance(12);
        var pet = hasNone ? "Gone" : Pet.Id;
        Assert.That(GoBack(), Is.EqualTo(pet));
        Assert.That(Dust, Is.Empty);
    }

    protected static Node NodeOf(string name) => HeadlessGame.Find(name)!;

    protected void Visit(string petId = "", float settleSeconds = 3)
    {
        Managers.LocationManager.SetDestinationData("PetId", petId);
        Managers.LocationManager.SetDestinationData("ReturnLocation", Home);
        Managers.LocationManager.GoTo(location);
        ArriveAt(location);
        Play.Advance(settleSeconds);
    }

    /// <summary>Gives the pet that the next location is told to turn to.</summary>
    protected string GoBack()
    {
        Managers.LocationManager.GoBack();
        ArriveAt(Home);
        return Managers.LocationManager.GetLocationStateSave(location).GetField(SaveFile.Destination, "FocusPet").String;
    }

    /// <summary>Goes over places of the stage, and lets go at the last.</summary>
    protected void Drag(float seconds, params Vector3[] way) =>
        Play.Drag(seconds, [.. way.Select(place => Camera.Main!.WorldToViewport(place).AsVector2())]);

    private void ArriveAt(string name) => Play.Until(() => Launch.IsShowing(name) && Launch.IsIdle);
}
