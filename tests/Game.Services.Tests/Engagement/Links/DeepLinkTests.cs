/*
 * Opens links in a headless game and checks which place and dialogs they lead to. The part after
 * the prefix names a location and, after a hyphen, may name a dialog, a news item, or a quest or
 * event with its kind at the end. A link can be there at launch, arrive while the game starts, or
 * reach the running game; for the last, Follow opens it and waits until the game is idle again.
 * Dialogs tells which of a few known dialogs are open. Each test starts at noon on 15 April 2027,
 * local time.
 */
using Pelmora.Engine.Platform;

namespace Pelmora.Tests.Engagement.Links;

public sealed class DeepLinkTests
{
    private const string Start = "pelmora://open?";

    private HeadlessGame _game = null!;

    private static DeepLinkManager Links => Managers.GetManager<DeepLinkManager>()!;

    [SetUp]
    public void Open()
    {
        _game = new();
        SetTime(new(2027, 4, 15, 12, 0, 0));
    }

    [TearDown]
    public void Close() => _game.Dispose();

    [TestCase("LabMap", 1, "LabMap", TestName = "One of the game's own, as soon as there is something to play")]
    [TestCase("LabMap-Other", 1, "TitleSplash", TestName = "One that the game does not know")]
    [TestCase("LabMap", 0, "TitleSplash", TestName = "Without a pet, the way leads to the first egg")]
    public void ALinkThatStartsTheGameIsFollowedWhenItIsListed(string link, int pets, string location)
    {
        // The launch link has to be set before the game starts, as it stands for the link that
        // started it.
        Lifecycle.Current.LaunchLink = Start + link;
        StartWith(pets);
        _game.Until(() => Managers.LocationManager.CurrentLocation is { OnlyWaits: false });
        _game.Advance(6);
        _game.Until(() => Launch.IsIdle);
        Assert.That((Managers.LocationManager.CurrentLocationName, ManagerDirector.Inst!.AssetDownloadComplete),
            Is.EqualTo((location, true)));
    }

    [Test]
    public void OfLinksThatComeBeforeTheGameIsReadyTheLastOneIsFollowed()
    {
        Lifecycle.Current.LaunchLink = Start + "ArcadeMap";
        StartWith(pets: 1);
        // Three more links come after the launch link and before the game is ready. Only LabMap
        // with its news may be seen.
        foreach (var link in new[] { "World", "PetsMap", "LabMap-CaveFeature" })
            Lifecycle.Current.OpenLink(Start + link);
        _game.Until(() => Launch.IsShowing("LabMap") && Launch.IsShowing("NewsDialog"));
        // The place before LabMap is the title, which shows that none of the earlier links was
        // visited on the way.
        Assert.That(Managers.LocationManager.PreviousLocationName, Is.EqualTo("TitleSplash"));
    }

    [TestCase("2027-04-14T12:00", false)]
    [TestCase("2027-04-15T00:00", false)]
    [TestCase("2027-04-15T00:01", true)]
    [TestCase("2027-04-16T23:59", true)]
    [TestCase("2027-04-17T00:00", false)]
    public void AListedLinkHoldsBetweenItsDays(string now, bool isValid)
    {
        // Both ends are exclusive: with the days 15 and 17, midnight on the 15th is too early, a
        // minute later holds, and midnight on the 17th is too late.
        _game.Write("DeepLinkData.json", """
            { "ValidDeepLinks": [ { "URL": "a?World", "StartDate": { "Year": 2027, "Month": 4, "Day": 15 }, "EndDate": { "Year": 2027, "Month": 4, "Day": 17 } } ] }
            """);
        _game.Add<AssetBundleHelperManager>();
        _game.Add<DataHub>();
        var links = _game.Add<DeepLinkManager>();
        // Replaces the time set in Open after the managers are there, so the answer has to follow
        // the clock at the moment of asking.
        SetTime(DateTime.Parse(now, null));
        // The address must match in case as well, and an empty one is refused on any day.
        Assert.That((links.IsValidDeepLink("a?World"), links.IsValidDeepLink("a?world"), links.IsValidDeepLink("")),
            Is.EqualTo((isValid, false, false)));
    }

    [Test]
    public void ALinkToTheRunningGameLeadsOnlyWhereChildrenMayGo()
    {
        _game.Start("ColoringMap");
        _game.Until(() => Launch.IsShowing("ColoringMap") && Launch.IsIdle);
        // Without eggs or pets the child has nothing to hatch or dress, and places such as
        // Hatchery and PetDressUp are among those refused below.
        SaveUtil.Rewards.Eggs = 0;
        Managers.PetBuilder.PetsList.Clear();
        string[] refused =
        [
            "", "ActivityMap", "BrushProtoType", "Coloring", "Hatchery", "PetDressUp", "ErrorRecovery", "SurveyScreen", "Nowhere",
            "ColoringMap-ParentPageDialog", "ColoringMap-RateAppDialog",
        ];
        foreach (var link in refused)
        {
            Follow(link);
            // A refused link must change neither the place nor the dialogs; the link is the
            // message, so a failure names it.
            Assert.That((Managers.LocationManager.CurrentLocationName, Dialogs()), Is.EqualTo(("ColoringMap", "")), link);
        }

        FirstDay.Skip();
        Follow("ActivityMap-CaveFeature");
        Assert.That((Managers.LocationManager.CurrentLocationName, Dialogs()), Is.EqualTo(("World", "NewsDialog")));
        // Each takes away what the one before has shown. News wait behind an event, and give up when another link comes.
        foreach (var (link, dialog) in new[]
        {
            ("World-ElevatorDialog-Banana", "ElevatorDialog"), ("World-CaveFeature", "NewsDialog"), ("LabMap", ""),
            ("World-LockerRocker2022-Event", "LockerRockerDialog"), ("World-CaveFeature", "LockerRockerDialog"),
            ("ArcadeMap", ""),
        })
        {
            Follow(link);
            Assert.That(Dialogs(), Is.EqualTo(dialog), link);
        }
    }

    [Test]
    public void AnEventComesWhenTheQuestionBeforeItIsAnswered()
    {
        _game.Start("ColoringMap");
        _game.Until(() => Launch.IsShowing("ColoringMap") && Launch.IsIdle);
        Managers.DialogManager.ShowAsync<ConfirmMessage_Ctrl>("ConfirmMessageDialog", "Dialog",
            question => question.SetUp("", "", _ => { }, "Exit_Question"));
        _game.Advance(1);
        Lifecycle.Current.OpenLink(Start + "ColoringMap-LockerRocker2022-Event");
        _game.Advance(2);
        // The question itself is open but is not among the dialogs that Dialogs knows, so an empty
        // text means only that the event has not come yet.
        Assert.That(Dialogs(), Is.EqualTo(""));
        _game.Press("Escape");
        _game.Until(() => Dialogs() == "LockerRockerDialog");
    }

    [Test]
    public void ALinkDoesNotCarryWhatAnEventWantedOfAnotherPlace()
    {
        _game.Start("LabMap");
        _game.Until(() => Launch.IsShowing("LabMap") && Launch.IsIdle);
        // Leaves a wish for the next place, as an event would. The link then leads to ArcadeMap,
        // where the wish must be empty, or that place would act on something meant for another.
        Managers.LocationManager.SetDestinationData(DestinationKey.MiscSaveTo, "Locker");
        Follow("ArcadeMap");
        var wish = Managers.LocationManager.CurrentLocation!.LocationStateInfo.Get(DestinationKey.MiscSaveTo);
        Assert.That((Managers.LocationManager.CurrentLocationName, wish), Is.EqualTo(("ArcadeMap", "")));
    }

    [Test]
    public void NewsWaitOnlyWhileALinkIsOpened()
    {
        _game.Start("LabMap");
        _game.Until(() => Launch.IsShowing("LabMap") && Launch.IsIdle);
        // None of these names anything that can be shown. Opening must still begin and come to an
        // end, or news would wait for good.
        foreach (var link in new[] { "World-Nothing-Quest", "LabMap-Nothing-Event", "World-Nothing", "LabMap-Nothing-7" })
        {
            Lifecycle.Current.OpenLink(Start + link);
            _game.Until(() => Links.OpeningDeepLink, 1);
            _game.Until(() => !Links.OpeningDeepLink);
            // The link begins with the name of its place, so this checks that the place was
            // reached although the rest led to nothing.
            Assert.That(link, Does.StartWith(Managers.LocationManager.CurrentLocationName));
        }
    }

    [Test]
    public void EveryListedLinkLeadsSomewhere()
    {
        _game.Add<AssetBundleHelperManager>();
        var data = _game.Add<DataHub>();
        // What may follow a location: nothing, the elevator dialog, a news id, or a quest or event
        // id with its kind attached. Taken from the data, so a new entry is allowed at once.
        string[] shown =
        [
            "", "ElevatorDialog",
            .. data.GetData<NewsScheduleData>()!.Schedule.Select(news => news.Id),
            .. data.GetData<QuestInformationData>()!.Quests.Select(quest => quest.Id + "-Quest"),
            .. data.GetData<EventInformationData>()!.Events.Select(one => one.Id + "-Event"),
        ];
        foreach (var link in data.GetData<DeepLinkData>()!.ValidDeepLinks)
        {
            // Splits at the first hyphen only: World-LockerRocker2022-Event gives World and
            // LockerRocker2022-Event, which is how events are listed above. A link with just a
            // location has no second name and counts as the empty one.
            var names = link.URL[Start.Length..].Split('-', 2);
            Assert.That(NamesLocationAttribute.Exists(names[0]) && shown.Contains(names.ElementAtOrDefault(1) ?? ""), link.URL);
        }
    }

    private static string Dialogs()
    {
        string[] known = ["NewsDialog", "ElevatorDialog", "LockerRockerDialog", "ParentPageDialog", "RateAppDialog"];
        // Joined in the order of the list, not of opening; a dialog missing from the list goes
        // unnoticed.
        return string.Join(' ', known.Where(Managers.DialogManager.IsActiveUI));
    }

    /// <summary>
    /// Pets can be added only once the pet builder is initialised, so the game is started and
    /// driven that far first. With zero pets the child is new.
    /// </summary>
    private void StartWith(int pets)
    {
        _game.Start();
        _game.Until(() => Managers.PetBuilder is { InitState: >= InitState.Initialized });
        for (var i = 0; i < pets; i++)
            Managers.PetBuilder.AddUserPet(PetBuilder.GenerateDefaultPet(), save: true);
    }

    private void Follow(string link)
    {
        Lifecycle.Current.OpenLink(Start + link);
        // One step before the wait, as an idle game could meet the condition before it has taken
        // up the link.
        _game.Advance(1);
        _game.Until(() => Launch.IsIdle && !Links.OpeningDeepLink);
    }

    /// <summary>
    /// The time is given as local to the game clock's own zone and converted, so the results do not
    /// depend on the zone of the machine.
    /// </summary>
    private void SetTime(DateTime local) =>
        _game.App.Clock.SetUtc(TimeZoneInfo.ConvertTimeToUtc(local, _game.App.Clock.TimeZone));
}
