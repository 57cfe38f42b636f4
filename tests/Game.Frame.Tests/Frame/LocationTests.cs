namespace Pelmora.Tests.Frame;

/// <summary>Says what happens to it, and takes a moment for everything.</summary>
public sealed class DiaryLocation : LocationController
{
    public static List<string> Diary { get; } = [];
    public string BackTo { get; set; } = Root;
    public override string Parent => BackTo;

    protected override void Initialize()
    {
        Diary.Add($"{Name} gets {LocationStateInfo.Get(DestinationKey.ThemeId, otherwise: "nothing")}");
        KivTween.Wait(0.1f, InitComplete);
    }

    protected override void Enter()
    {
        Diary.Add($"{Name} enters");
        KivTween.Wait(0.1f, () => Entered());
    }

    protected override void Exit(bool back)
    {
        Diary.Add($"{Name} exits{(back ? " back" : "")}");
        KivTween.Wait(0.1f, () => Exited());
    }

    public override void SaveReturnData(SaveFile saveTo, string returnFrom) =>
        saveTo.Set(DestinationKey.ThemeId, $"what {Name} left in {returnFrom}");

    protected override void OnDestroyed() => Diary.Add($"{Name} is gone");
}

public sealed class LocationTests
{
    private HeadlessGame _game = null!;
    private LocationManager _locations = null!;

    private static string Diary => string.Join(", ", DiaryLocation.Diary);

    [SetUp]
    public void Begin()
    {
        DiaryLocation.Diary.Clear();
        _game = new();
        _game.AddDialogs("Standard", "Dialog", "ForegroundDialog");
        _locations = _game.Add<LocationManager>();
        foreach (var name in new[] { "Beach", "Cave", "Moon" })
            _game.Write($"{name}.xml",
                $"""<Scene><Node><DiaryLocation backTo="{(name == "Beach" ? "Root" : "Beach")}" /></Node></Scene>""");
    }

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void LocationsHandOverToEachOther()
    {
        Go("Beach");
        _locations.SetDestinationData(DestinationKey.ThemeId, "a shell");
        Go("Cave");
        _locations.GoBack();
        _game.Until(() => _locations.IsReady);

        Assert.That(Diary, Is.EqualTo("Beach gets nothing, Beach enters, Beach exits, Beach is gone, "
            + "Cave gets a shell, Cave enters, Cave exits back, Cave is gone, Beach gets what Beach left in Cave, Beach enters"));
        Assert.That((_locations.CurrentLocationName, _locations.PreviousLocationName), Is.EqualTo(("Beach", "Cave")));
    }

    [TestCase(0.05f, "Beach exits, Beach is gone, Moon gets nothing, Moon enters",
        TestName = "While leaving, the way is only changed")]
    [TestCase(0.2f, "Beach exits, Beach is gone, Cave gets nothing, Cave enters, Cave exits, Cave is gone, "
        + "Moon gets what Beach left in Cave, Moon enters", TestName = "While arriving, the next way waits")]
    public void AnotherWishOnTheWay(float secondsLater, string diary)
    {
        Go("Beach");
        DiaryLocation.Diary.Clear();
        var ended = new List<string>();
        _locations.GoTo("Cave", success => ended.Add($"Cave {success}"), hideLoadingScreen: true);
        _game.Advance(secondsLater);
        _locations.GoTo("Moon", success => ended.Add($"Moon {success}"));
        _game.Until(() => _locations.IsReady && _locations.CurrentLocation!.IsActive);

        Assert.That(Diary, Is.EqualTo(diary));
        Assert.That(ended, Is.EqualTo(new[] { "Cave True", "Moon True" }));
    }

    [TestCase(false, "Beach")]
    [TestCase(true, "Moon")]
    public void WhatCannotBeLoadedLeadsBack(bool isChangeQueued, string cameThrough)
    {
        Go("Beach");
        var ended = new List<bool>();
        GenericMessage_Ctrl.Show("", "still open, and soon covered");
        _locations.GoTo("Nowhere", ended.Add);
        _game.Advance(1);
        _game.Until(() => Launch.IsShowing("GenericMessageDialog"));
        if (isChangeQueued)
            _locations.GoTo("Moon");
        _game.Tap("Ok");
        _game.Until(() => _locations.IsReady);

        _game.ExpectError("There is no scene 'Nowhere'.");
        _game.ExpectError("[LocationMgr] Scene Load Failed: Nowhere");
        Assert.That((_locations.CurrentLocationName, ended), Is.EqualTo(("Beach", new[] { false })));
        Assert.That(Diary, Does.Contain($"{cameThrough} is gone, Beach gets"));
    }

    [Test]
    public void TwoFailuresInARowLeadBackAndNoFurther()
    {
        Go("Beach");
        _locations.GoTo("Nowhere");
        _game.Until(() => Launch.IsShowing("GenericMessageDialog"));
        _locations.GoTo("Neverland");
        _game.Tap("Ok");
        _game.Advance(1);
        _game.Tap("Ok");
        _game.Until(() => _locations.IsReady);

        Assert.That((_locations.CurrentLocationName, _game.TakeComplaints().Count(line => line.Contains("Load Failed"))),
            Is.EqualTo(("Beach", 2)));
    }

    [Test]
    public void TheGateForGrownUpsStaysWhereItWasPutUp()
    {
        Go("Beach");
        GrownUpGate.Ask(() => { });
        _game.Until(() => Launch.IsShowing(GrownUpGate.DialogName));
        // A link from outside leads there, for instance.
        Go("Cave");
        Assert.That(Launch.IsShowing(GrownUpGate.DialogName), Is.False);
    }

    [TestCase("", "", "Beach")]
    [TestCase("Moon", "", "Moon")]
    [TestCase("Moon", "Cave", "Cave")]
    public void TheWayBackMayBeChanged(string ofTheScene, string once, string leadsTo)
    {
        Go("Cave");
        _locations.CurrentLocation!.BackLocationOverride = ofTheScene;
        if (once.Length > 0)
            _locations.SetDestinationData(DestinationKey.BackOverride, once);
        _locations.GoBack();
        _game.Until(() => _locations.IsReady);

        Assert.That(_locations.CurrentLocationName, Is.EqualTo(leadsTo));
    }

    [Test]
    public void TheCurtainHidesTheChange()
    {
        var dialogs = _game.AddDialogs("Standard", "ForegroundDialog");
        _game.Write("LoadingScreen.xml", "<Node><SlowDialog /></Node>");
        Go("Beach");
        Assert.That(dialogs.IsActiveUI("NavigationDialog"), Is.True);
        _locations.GoTo("Cave");
        var isCovered = false;
        _game.Until(() =>
        {
            isCovered = dialogs.GetDialog("LoadingScreen") is { IsEntered: true };
            return _locations.CurrentLocationName != "Beach";
        });

        Assert.That(isCovered, Is.True);
        _game.Until(() => _locations.IsReady);
        Assert.That((dialogs.IsActiveUI("LoadingScreen"), dialogs.IsActiveUI("NavigationDialog")), Is.EqualTo((false, true)));
    }

    [Test]
    public void OnlyAViewOfAnotherWidthWipesAValue()
    {
        var store = new SaveFile();
        var (word, count, isSo) = ("as it was", 7, true);
        Assert.That((store.GetString("Toys", "Ball", ref word), word), Is.EqualTo((false, "as it was")));
        store.SetString("Toys", "Ball", "red");
        Assert.That((store.GetInt("Toys", "Ball", ref count), count), Is.EqualTo((true, 0)));
        store.SetString("Toys", "Ball", "true");
        Assert.That((store.GetBool("Toys", "Ball", ref isSo), isSo), Is.EqualTo((true, false)));

        store.SetInt("Toys", "Ball", 0x626C7565);
        var field = store.GetField("Toys", "Ball");
        Assert.That((field.String, field.Float != 0, field.Integer), Is.EqualTo(("blue", true, 0x626C7565)));
        Assert.That((store.SetInt("Books", "Page", 1, createIfNotPresent: false), store.GetSaveLoadRecord("Books", false)),
            Is.EqualTo((false, default(SaveRecord))));
    }

    [Test]
    public void BarsComeAndGoWithTheShapeOfTheWindow()
    {
        var dialogs = _game.AddDialogs("Standard", "Dialog", "ForegroundDialog");
        _game.Add<Pelmora.Frame.Game>();
        Go("Beach");
        Assert.That(dialogs.GetDialog("PillarBoxDialog"), Is.Null);
        _game.App.Get<Engine.Drawing.Screen>().Resize(1680, 720);
        _game.Step(3);
        Assert.That(dialogs.IsActiveUI("PillarBoxDialog"), Is.True);
        _game.App.Get<Engine.Drawing.Screen>().Resize(1280, 800);
        _game.Step(3);
        Assert.That(dialogs.GetDialog("PillarBoxDialog"), Is.Null);
    }

    [Test]
    public void AChangeWithoutACurtainTakesAwayTheOneThatIsUp()
    {
        Managers.DialogManager.ShowLoading();
        _game.Advance(1);
        _locations.GoTo("Beach", hideLoadingScreen: true);
        _game.Step();

        Assert.That(Managers.DialogManager.GetDialog("LoadingScreen")!.Node.IsActive, Is.False);
        _game.Until(() => _locations.IsReady, seconds: 0.45f);
    }

    private void Go(string location)
    {
        _locations.GoTo(location);
        _game.Until(() => _locations.IsReady && _locations.CurrentLocation!.IsActive);
    }
}
