using Pelmora.Activities;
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
        // The first prizes, and the first of each day, would come from a single visit.
        (SaveUtil.Rewards.TotalRewards, SaveUtil.Rewards.LastRewardTime) = (20, Managers.TimeManager.UtcNow.Ticks);
        Managers.PetBuilder.PetsList.RemoveAll(pet => !PetBuilder.IsCompanionPet(pet.Id));
        Managers.PetBuilder.AddUserPet(Own = PetBuilder.GenerateDefaultPet(), save: false);
        Dust.Clear();
        Completed.Clear();
        Signal.AddListener(SignalType.CreativityAwarded, Dust.Add);
        Signal.AddListener(SignalType.ActivityComplete, Completed.Add);
    }

    protected void Visit(params (string Key, string Value)[] details)
    {
        foreach (var (key, value) in details.Prepend(("PetId", Own.Id)).Prepend(("ReturnLocation", Home)))
            Managers.LocationManager.SetDestinationData(key, value);
        Managers.LocationManager.GoTo(location);
        ArriveAt(location);
    }

    protected void Leave()
    {
        Managers.LocationManager.GoTo(Home);
        ArriveAt(Home);
    }

    protected void ArriveAt(string name) => Play.Until(() => Launch.IsShowing(name) && Launch.IsIdle);

    protected string[] FilesIn(params string[] folder) =>
        Path.Combine([Play.DataFolder, .. folder]) is var path && Directory.Exists(path)
            ? [.. Directory.GetFiles(path).Where(file => Path.GetExtension(file) is ".png" or ".jpg")]
            : [];
}
