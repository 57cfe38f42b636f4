namespace Pelmora.Tests.Navigation;

/// <summary>The real game in the main street, with an ear on what is launched.</summary>
public abstract class InTheStreet
{
    protected HeadlessGame Play { get; private set; } = null!;

    /// <summary>Location and source, as analytics hear them.</summary>
    protected List<string> Launches { get; } = [];

    protected static WorldEnvironment World => WorldEnvironment.S_World_Environment!;
    protected static PetSelectionDialog? Picker =>
        Managers.DialogManager.GetActiveDialog<PetSelectionDialog>("PetSelectionDialog");
    protected static GenericMessage_Ctrl? Message =>
        Managers.DialogManager.GetActiveDialog<GenericMessage_Ctrl>("GenericMessageDialog");

    [SetUp]
    public void Begin()
    {
        Play = new();
        Play.StartInWorld(District.MainStreet, x: 32);
        Play.Advance(1);
        Launches.Clear();
        Managers.DataHub.GetData<AnalyticsData>()!.AnalyticsThrottle.Clear();
        EngineAnalytics.Current.Received += (name, told) =>
            Launches.AddRange(name == "activity_launch" ? [$"{told!["activity_id"]} {told["source"]}"] : []);
    }

    [TearDown]
    public void End() => Play.Dispose();

    /// <summary>What the current location was given by the world.</summary>
    protected static string Received(DestinationKey<string> key) =>
        Managers.LocationManager.GetLocationStateSave("World").Get(key);

    protected void LoseEggsAndOwnPets() => Play.ThrowAway(() =>
    {
        SaveUtil.Rewards.Eggs = 0;
        Managers.PetBuilder.PetsList.RemoveAll(pet => !PetBuilder.IsCompanionPet(pet.Id));
    });

    protected void ArriveAt(string location) => Play.Until(() => Launch.IsShowing(location) && Launch.IsIdle);

    /// <summary>Puts an empty room in the place of an activity.</summary>
    protected void StandIn(string location) =>
        Play.Write($"{location}.xml", """<Scene><Node name="Room"><EmptyRoom /></Node></Scene>""");

    protected string ChoosePet() => Play.ChoosePet();
    protected void AssertTheWorldIsFree() => Assert.That(Play.WhatHoldsTheWorld(), Is.Empty);
}

public sealed class EmptyRoom : LocationController
{
    public override string Parent => "World";
}
