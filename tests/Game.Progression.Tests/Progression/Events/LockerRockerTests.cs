/*
 * Plays the locker event through its dialog, from the nights before the first door to the time
 * after the last. Play starts a headless game on the test's own folder and brings the child to the
 * map; a test that calls it again continues from the same save. From there a test opens the dialog
 * by its callout or directly, and reads the doors, the niches, the prizes and the sticker. Rewards
 * are first earned, then received when they have been shown, and many cases turn on a game that
 * stopped between the two.
 */
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.GardenAr.Garden;
using Stage = Pelmora.Save.GardeningPlantData.GardeningPlantGrowthStage;

namespace Pelmora.Tests.Progression.Events;

/// <summary>A child at the lockers, on the days of the event.</summary>
public sealed class LockerRockerTests
{
    private const string Map = "LabMap";
    private const string EventId = LockerRockerDialog.EventId;
    private static readonly DateTime FirstMorning = new(2027, 4, 12, 10, 0, 0);

    /// <summary>
    /// The order is that of the doors: index 0 opens on FirstMorning and each further one a day
    /// later. The name of a day also forms its niche, its reward ID and its "New" node in the
    /// popup, so Photo belongs to NichePhoto and NewPhoto.
    /// </summary>
    private static readonly (string Day, Action<HeadlessGame> Make)[] Week =
    [
        ("Drawing", game => game.DrawFreely()), ("Cast", game => game.CastWax()), ("Photo", game => game.TakeSelfie()),
        ("Plant", game => game.Plant()), ("Blocks", game => game.ColorPixels()), ("Page", game => game.ColorPage()),
    ];

    private string _folder = "";
    private HeadlessGame _game = null!;

    /// <summary>
    /// Null while the dialog is not open, which the tests use to wait for it to come or go.
    /// </summary>
    private static LockerRockerDialog? Locker => Managers.DialogManager.GetActiveDialog<LockerRockerDialog>("LockerRockerDialog");

    /// <summary>A letter for each door: locked, active, or complete.</summary>
    private static string Doors => string.Concat(Locker!.Rewards.Select(door =>
        door.CompleteBackground.IsSwitchedOn ? 'c' : door.ActiveBackground.IsSwitchedOn ? 'a'
        : door.LockedBackground.IsSwitchedOn ? 'l' : '?'));

    [SetUp]
    public void Begin() => _folder = Directory.CreateTempSubdirectory("pelmora-locker-").FullName;

    [TearDown]
    public void End()
    {
        // The game goes before its folder. After AWeekOfMakingFillsTheLocker this is a second
        // call, as the using block there has disposed of the same game.
        _game.Dispose();
        Directory.Delete(_folder, true);
    }

    [Test]
    public void AWeekOfMakingFillsTheLocker()
    {
        // Each round starts a new game on the same folder, so the doors and creations of earlier
        // days have to come from the save.
        for (var day = 0; day < Week.Length; day++)
        {
            // The last door is opened right before midnight, and what is behind it is finished on the next day.
            using (_game =
                Play(day == Week.Length - 1 ? FirstMorning.Date.AddDays(day + 1).AddMinutes(-1) : FirstMorning.AddDays(day)))
            {
                _game.Tap("LockerRockerCalloutDialog/Pebble/Picture");
                _game.Until(() => Locker != null);
                _game.Advance(1);
                // On the third day, index 2, this expects "ccalll": two doors done, one open,
                // three still locked.
                Assert.That(Doors, Is.EqualTo(new string('c', day) + 'a' + new string('l', Week.Length - day - 1)));

                _game.Tap($"Niche{Week[day].Day}/Active");
                Week[day].Make(_game);
                _game.Until(() => Locker != null && Launch.IsIdle);
                _game.Advance(3.5f);
                // Even days dismiss the new prize with a tap in the middle, odd days with the
                // Escape key, so both ways are covered.
                if (day % 2 == 0)
                    _game.Tap(0.5f, 0.5f);
                else
                    _game.Press("Escape");
                _game.Advance(2);
                // Counts the niches of the whole week, not just today's, so a creation that is
                // lost after a restart is noticed.
                Assert.That(Week.Count(one => HoldsCreation(HeadlessGame.Find(one.Day)!)), Is.EqualTo(day + 1), Week[day].Day);
                Assert.That(Prizes(), Is.EqualTo(day + 1));
            }
        }

        // The last game has been disposed of by now; just its list of sounds is read.
        Assert.That(_game.Sounds, Does.Contain("LockerRockerCompletedEveryActivity"));
    }

    /// <summary>
    /// The digits in earned and unseen are indexes into Week. In the first case 0, 1 and 2 are
    /// earned and 2 was not shown, so day 3 gives "cccall" and the popup shows NewPhoto. In the
    /// second the clock stands on day 0, yet door 2 stays complete: "alclll".
    /// </summary>
    [TestCase(3, "012", "2", false, "cccall", "NewPhoto", false, TestName = "What was not put away is shown again")]
    [TestCase(0, "2", "", false, "alclll", "", false, TestName = "A clock that is set back takes nothing away")]
    [TestCase(8, "012345", "", false, "cccccc", "Complete", true,
        TestName = "Whoever has stopped right before the last prize gets it now")]
    [TestCase(8, "012345", "", true, "cccccc", "", true, TestName = "Nobody gets it twice")]
    public void Opening(int day, string earned, string unseen, bool hasSticker, string doors, string shown, bool hasStickerThen)
    {
        _game = Play(FirstMorning.AddDays(day));
        foreach (var (i, (id, _)) in Week.Index())
        {
            // All that was made has been thrown away since.
            SaveUtil.Misc.DataSet.SetValue(EventId + id, "gone");
            if (earned.Contains((char)('0' + i)))
                SaveUtil.Events.EarnReward(EventId + id);
            // Days that were not earned are marked as received too. That alone must not complete a
            // door, as the locked and active letters in the expected strings show.
            if (!unseen.Contains((char)('0' + i)))
                SaveUtil.Events.ReceiveReward(EventId + id);
        }

        if (hasSticker)
            SaveUtil.Quests.ViewAwardedSticker(EventId);
        Managers.DialogManager.ShowAsync("LockerRockerDialog", "ForegroundDialog");
        _game.Advance(4);
        // The query is lazy and runs when the names are joined below, so it sees the popup as it
        // is then.
        var up = Week.Select(one => "New" + one.Day).Append("Complete")
            .Where(name => Locker!.RewardPopup.FindNode(name) is { IsActive: true });
        Assert.That((Doors, string.Join(' ', up)), Is.EqualTo((doors, shown)));
        // Both lists are searched because a sticker that was already viewed counts as well. A
        // second award would give 2 instead of 1.
        Assert.That(SaveUtil.Quests.AwardedStickers.Concat(SaveUtil.Quests.CompletedQuestIDs).Count(EventId.Equals),
            Is.EqualTo(hasStickerThen ? 1 : 0));
    }

    [Test]
    public void APlantThatHasGrownMeanwhileShowsItsFlowers()
    {
        _game = Play(FirstMorning.AddDays(4));
        SaveUtil.Misc.DataSet.SetValue(EventId + "Plant", "planted");
        // Saved as a sprout planted the day before. It has to have grown by the time the locker
        // shows it.
        SaveUtil.Plants.SavePlant(new()
        {
            Id = "planted", IsWorldPlant = true, Growth = Stage.Sprout, Flowers = [new()],
            DatePlanted = FirstMorning.AddDays(3).Ticks,
        });
        Managers.DialogManager.ShowAsync("LockerRockerDialog", "ForegroundDialog");
        _game.Until(() => Locker != null);
        var pot = HeadlessGame.Find("Plant")!.FindInChildren<GardeningPot>(evenInactive: true)!;
        // The pot in the locker has its cover off and shows a flower, while the saved plant has
        // merely reached GrownCovered and still waits to be uncovered in the garden.
        Assert.That((pot.Cover.IsSwitchedOn, pot.GetRandomFlower() != null, SaveUtil.Plants.GetPlants()[0].Growth),
            Is.EqualTo((false, true, Stage.GrownCovered)), "the garden keeps its surprise");
    }

    /// <summary>
    /// Counts midnights, not full days. 30 hours before 12 April is 18:00 on the 10th, which leaves
    /// two nights; 5 hours before is 19:00 on the 11th, which leaves one.
    /// </summary>
    [TestCase(30, "2")]
    [TestCase(5, "1")]
    public void NightsUntilTheFirstDoorOpens(int hours, string shown)
    {
        // This schedule begins on 1 April, so the event is on and its callout can be tapped before
        // the first door opens on the 12th.
        _game = Play(FirstMorning.Date.AddHours(-hours), """
            { "Schedule": [{ "Reference": "LockerRocker2022", "StartYear": 2027, "StartMonth": 4, "StartDay": 1, "EndYear": 2027, "EndMonth": 5, "EndDay": 1 }] }
            """);
        _game.Tap("LockerRockerCalloutDialog/Pebble/Picture");
        _game.Until(() => Locker != null);
        Assert.That((Locker!.ComingSoonText.Content, Locker.ComingSoonObject.IsActive, Locker.MainDialogObject.IsActive),
            Is.EqualTo((shown, true, false)));
        _game.Advance(4);
        Assert.That(_game.Sounds, Does.Contain("LockerRockerAttentionStudents"));
    }

    [Test]
    public void WhatIsMadeLaterIsNotTakenForWhatWasNeverMade()
    {
        _game = Play(FirstMorning);
        Managers.DialogManager.ShowAsync("LockerRockerDialog", "ForegroundDialog");
        _game.Advance(1);
        _game.Tap("NicheDrawing/Active");
        _game.Reach("FreeDrawBrowser");
        // Leaves the browser without a drawing, so the child is back at the locker with nothing
        // made.
        _game.Press("Escape");
        _game.Until(() => Locker != null && Launch.IsIdle);
        Assert.That(Doors, Is.EqualTo("alllll"));
        _game.Tap("Leave");
        _game.Until(() => Locker == null);
        Managers.LocationManager.GoTo("FreeDrawBrowser");
        _game.DrawFreely();
        // Waits until the drawing is really kept; otherwise the check could pass just because it
        // came too early.
        _game.Until(() => Managers.ArtOrganizer.FreeDrawPages.Count > 0 && Launch.IsIdle);
        Assert.That((SaveUtil.Misc.DataSet.GetValue(EventId + "Drawing"), SaveUtil.Events.EarnedRewardIDs.Count),
            Is.EqualTo((default(string), 0)));
    }

    [Test]
    public void TheLastPrizeLeadsToTheStickerBook()
    {
        // The six doors cover days 0 to 5, so day 6 is the first after the last door. All rewards
        // are earned and received, and only the sticker is missing.
        _game = Play(FirstMorning.AddDays(6));
        foreach (var (day, _) in Week)
        {
            SaveUtil.Events.EarnReward(EventId + day);
            SaveUtil.Events.ReceiveReward(EventId + day);
        }

        _game.Tap("LockerRockerCalloutDialog/Pebble/Picture");
        _game.Until(() => Locker != null);
        _game.Advance(4);
        // Closing the dialog with the completion showing is what leads on to the sticker book.
        _game.Press("Escape");
        _game.Reach("QuestScene");
        _game.Advance(6);
        Assert.That((Locker, SaveUtil.Quests.HasSticker(EventId)), Is.EqualTo(((LockerRockerDialog?)null, true)));
        Assert.That(Managers.SoundManager.FindPlaying("LockerRocker_Ambience"), Is.Null);
    }

    [Test]
    public void WhoeverChoosesNoPetStaysAndIsNotCalledBack()
    {
        _game = Play(FirstMorning.AddDays(2));
        Managers.DialogManager.ShowAsync("LockerRockerDialog", "ForegroundDialog");
        _game.Advance(1);
        _game.Tap("NichePhoto/Active");
        _game.Advance(2);
        // The photo needs a pet first. Closing the choice leaves the child at the locker, and the
        // visit to the photo never begins.
        Managers.DialogManager.GetActiveDialog<PetSelectionDialog>("PetSelectionDialog")!.Close();
        _game.Advance(2);
        _game.Tap("Leave");
        _game.Until(() => Locker == null);
        // A photo that is reported after the child gave up must not earn the day.
        Signal.Send(SignalType.ActivityComplete, "PetSelfie");
        Assert.That(SaveUtil.Events.EarnedRewardIDs, Is.Empty);
        // Going away and back shows that no return to the locker is still pending: the map offers
        // the callout and does not open the dialog.
        Managers.LocationManager.GoTo(Earning.Place);
        _game.Reach(Earning.Place);
        Managers.LocationManager.GoTo(Map);
        _game.Reach(Map);
        Assert.That((Locker, HeadlessGame.Find("LockerRockerCalloutDialog")?.IsActive),
            Is.EqualTo(((LockerRockerDialog?)null, true)));
    }

    [Test]
    public void WhatWasNotFetchedComesWhenTheLockersAreGone()
    {
        _game = Play(FirstMorning.AddDays(6));
        foreach (var (day, _) in Week)
            SaveUtil.Events.EarnReward(EventId + day);
        // Two weeks after the first morning the event is over. Entering a place is then enough to
        // hand out the six prizes and the sticker, with no dialog to show them.
        _game.App.Clock.SetUtc(FirstMorning.AddDays(14));
        Managers.LocationManager.GoTo(Earning.Place);
        _game.Reach(Earning.Place);
        Assert.That((Prizes(), SaveUtil.Events.UnawardedRewardIDs.Count, SaveUtil.Quests.HasSticker(EventId)),
            Is.EqualTo((Week.Length, 0, true)));
    }

    /// <summary>
    /// Looks up the items of each day in the event data and counts those that are unlocked. The
    /// tests compare this with the number of finished days, so they rely on one item for each day.
    /// </summary>
    private static int Prizes() =>
        Managers.DataHub.GetData<Pelmora.Content.DataFiles.EventInformationData>()!.Events.Find(one => one.Id == EventId)!
            .EventRewards.SelectMany(day => day.AssetRewards)
            .Count(item => Managers.UnlocksManager.IsUnlocked(item.InvType, item.Id));

    /// <summary>
    /// A niche holds blocks, a plant, a wax figure or a flat sheet, so each kind is tried in turn.
    /// The sheet has a picture even when empty, hence the comparison with LockerSheet. A niche that
    /// is switched off counts as empty.
    /// </summary>
    private static bool HoldsCreation(Node place) => place.IsActive && (
        place.FindInChildren<PixelArt>()?.MeshFilter.Mesh is { Positions.Length: > 0 }
        || place.FindInChildren<GardeningPot>() is { HasPlant: true }
        || place.FindInChildren<MoldMakerMoldCast>() is { MoldData: not null }
        || place.FindNode("Sheet")?.Get<Sprite>().Picture is { } picture
            && picture != Assets.Current.Find<Picture>("LockerSheet"));

    /// <summary>A child who knows the game comes to a map.</summary>
    private HeadlessGame Play(DateTime now, string? schedule = null)
    {
        var game = new HeadlessGame(640, 400, _folder);
        // The schedule has to be written before BeginAt starts the game with it.
        if (schedule != null)
            game.Write("EventScheduleData.json", schedule);
        game.BeginAt(now);
        Managers.LocationManager.GoTo(Map);
        game.Reach(Map);
        // On some days a grown-up is asked something.
        Managers.DialogManager.Remove("LocalNotificationPermissionDialog");
        game.Advance(1);
        return game;
    }
}
