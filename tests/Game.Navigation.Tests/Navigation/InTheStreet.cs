namespace Pelmora.Tests.Navigation;

/// <summary>The real game in the main street, with an ear on what is launched.</summary>
public abstract class InTheStreet
{
    protected HeadlessGame Play { get; private set; } = null!;

    /// <summary>Location and source, as analytics hear them.</summary>
    protected List<string> Launches { get; } = [];

    protected static WorldEnvironment World => WorldEnvironment.S_World_Environment!;
    protected static PetSelectionDialog? Picker => Managers.DialogManager.GetActiveDialog<PetSelectionDialog>("PetSelectionDialog");
    protected static GenericMessage_Ctrl? Message => Managers.DialogManager.GetActiveDialog<GenericMessage_Ctrl>("GenericMessageDialog");

    [SetUp]
    public void Begin()
    {
        Play = new();
        Play.StartInWorld(District.MainStreet, x: 32);
        Play.Advance(1);
        Launches.Clear();
        Managers.DataHub.GetData<AnalyticsData>()!.AnalyticsThrottle.Clear();
        EngineAnalytics.Current.Received += (name, told) => Launches.AddRange(name == "activity_launch" ? [$"{told!["activity_id"]} {told["source"]}"] : []);
    }

    [TearDown]
    public void End() => Play.Dispose();

    /// <summary>What the current location was given by the world.</summary>
    protected static string Received(string key) =>
        Managers.LocationManager.GetLocationStateSave("World").GetField(SaveFile.Destination, key, createIfNotPresent: false)?.String ?? "";

    protected static void LoseEggsAndOwnPets()
    {
        SaveUtil.Rewards.Eggs = 0;
        Managers.PetBuilder.PetsList.RemoveAll(pet => !PetBuilder.IsCompanionPet(pet.Id));
    }

    protected void ArriveAt(string location) => Play.Until(() => Launch.IsShowing(location) && Launch.IsIdle);

    /// <summary>Puts an empty room in the place of an activity.</summary>
    protected void StandIn(string location) => Play.Write($"{location}.xml", """<Scene><Node name="Room"><EmptyRoom /></Node></Scene>""");

    protected string ChoosePet()
    {
        Play.Advance(1);
        var card = Picker!.PetScroll.GetAllScrollModules<PetDisplayModule>().MinBy(card => MathF.Abs(card.Node.Position.X - Picker.Node.Position.X))!;
        Play.Tap(card.Node);
        return card.PetId;
    }

    /// <summary>The camera moves, the signs answer, and menu and bar are at hand.</summary>
    protected void AssertTheWorldIsFree()
    {
        Play.Advance(2);
        Assert.That((StationPress.IsAnyBusy, World.IsDialogShowing), Is.EqualTo((false, false)));
        Assert.That(World.QuickNav, Has.Property(nameof(QuickNav.ButtonsActive)).True.And.Property(nameof(QuickNav.ButtonPressed)).False);
        var home = HeadlessGame.Find("Home")!;
        Assert.That((home.IsActive, home.Get<Engine.Interface.Image>().Color.A), Is.EqualTo((true, 1f)));
    }
}

public sealed class EmptyRoom : LocationController
{
    public override string Parent => "World";
}
