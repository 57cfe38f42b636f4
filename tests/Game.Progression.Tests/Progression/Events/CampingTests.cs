/*
 * Follows a child through the six tents of the camping event, from earning a day's reward in a
 * game to seeing it on the board and getting the sticker at the end. Begin prepares a game and
 * visits a map, Open taps the sign there, and See goes through the prizes that wait. A reward is
 * first earned and then received, and the tests set or check these two states in the save apart
 * from each other. Tents, Prizes and Stickers sum up the outcome in short values that can be
 * compared at once.
 */
namespace Pelmora.Tests.Progression.Events;

/// <summary>A child at the camp, on the days of the event.</summary>
public sealed class CampingTests
{
    /// <summary>
    /// Also the id of the sticker, and the beginning of each day's reward id, as in EventId
    /// followed by Bugs.
    /// </summary>
    private const string EventId = CampingDialog.EventId;

    /// <summary>
    /// Two tents are played through; in the others the child goes to the game, which then tells that it is over.
    /// </summary>
    private static readonly (string Day, int Date, Action<HeadlessGame> Play)[] Days =
    [
        ("Coloring", 7, game => game.ColorPage()), ("Bugs", 9, game => Finish(game, "Catapillar", "CritterGame")),
        ("Snack", 12, game => Finish(game, "PetFeed", "PetFeed")),
        ("Picnic", 14, game => Finish(game, "MatchingGame", "MatchingGame")),
        ("Photo", 17, game => game.TakeSelfie()), ("Hike", 20, game => Finish(game, "PetDash", "PetDash")),
    ];

    /// <summary>
    /// Null whenever the camp is not open; Tents and See need it to be open.
    /// </summary>
    private static CampingDialog? Camp => Managers.DialogManager.GetActiveDialog<CampingDialog>("CampingDialog");
    private static CampingCalloutDialog? Way =>
        Managers.DialogManager.GetActiveDialog<CampingCalloutDialog>("CampingCalloutDialog");

    /// <summary>A letter for each tent: locked, open, or with both its prizes on the board.</summary>
    private static string Tents =>
        string.Concat(Camp!.Rewards.Select(day => day.Lock.IsSwitchedOn ? 'l'
            : day.Badge.IsSwitchedOn && day.Accessory.IsSwitchedOn ? 'e' : 'o'));

    /// <summary>
    /// Names the days whose items are all unlocked. Days without items are left out first, because
    /// TrueForAll is true for an empty list.
    /// </summary>
    private static string Prizes => string.Join(' ', Managers.EventManager.Find(EventId)!.EventRewards
        .Where(day => day.AssetRewards.Count > 0 && day.AssetRewards.TrueForAll(item =>
            Managers.UnlocksManager.IsUnlocked(item.InvType, item.Id))).Select(day => day.Id));

    /// <summary>
    /// Counts both lists together, so a sticker is found whether it is only awarded or its quest is
    /// completed, and one given twice would make 2.
    /// </summary>
    private static int Stickers =>
        SaveUtil.Quests.AwardedStickers.Concat(SaveUtil.Quests.CompletedQuestIDs).Count(EventId.Equals);

    [Test]
    public void ASummerAtTheCampWinsEveryBadge()
    {
        using var game = Begin(new(2027, 7, 5, 18, 0, 0));
        Open(game);
        Assert.That((Camp!.ComingSoonObject.IsActive, Camp.MainDialogObject.IsActive), Is.EqualTo((true, false)));
        // It is the 5th and the first tent opens on the 7th, so 2 days are left.
        Assert.That(Camp.ComingSoonText.Node.Get<Engine.Texts.Text>().Content, Does.EndWith(" 2"));
        game.Tap("Leave");
        game.Until(() => Camp == null && Launch.IsIdle);

        foreach (var (i, (day, date, play)) in Days.Index())
        {
            Visit(game, new(2027, 7, date, 18, 0, 0));
            Open(game);
            // On the third day, where i is 2, this is eeolll: two done, one open, three locked.
            Assert.That(Tents, Is.EqualTo(new string('e', i) + 'o' + new string('l', Days.Length - i - 1)), day);
            game.Tap(Camp!.Rewards[i].PlayButton.FindNode("Play")!);
            play(game);
            // The reward is earned but stays unawarded until the child sees it at the camp.
            game.Until(() => Launch.IsIdle && SaveUtil.Events.UnawardedRewardIDs.Contains(EventId + day));
            Assert.That(Camp, Is.Null);

            // Two hours later the sign has to call the child back to the waiting prize.
            Visit(game, new(2027, 7, date, 20, 0, 0));
            Assert.That(Way!.Badge.IsSwitchedOn, Is.True);
            Open(game);
            // Every other day is clicked through with the key, so that both ways are tried.
            See(game, byKey: i % 2 == 1);
            Assert.That((Tents[i], Prizes.Split(' ').Length, SaveUtil.Events.UnawardedRewardIDs.Count),
                Is.EqualTo(('e', i + 1, 0)), day);
            // After the last tent the final popup is up, and the way out is not the back button.
            if (i == Days.Length - 1)
                break;
            game.Tap("BackButton");
            game.Until(() => Camp == null && Launch.IsIdle);
            Assert.That(Way!.Badge.IsSwitchedOn, Is.False);
        }

        Assert.That((Camp!.CompletePopup.IsActive, Stickers), Is.EqualTo((true, 1)));
        game.Press("Escape");
        game.Reach("QuestScene");
        Assert.That(Camp, Is.Null);
        // The sticker is awarded at the camp, but the quest is completed only in the quest scene.
        game.Until(() => SaveUtil.Quests.CompletedQuestIDs.Contains(EventId));
    }

    [TestCase("", "", false, "oooooo", "", 0, TestName = "Whoever has missed everything can still do it all")]
    [TestCase("013", "1", false, "eeoeoo", "Bugs", 0, TestName = "What was not seen is shown, and given")]
    [TestCase("012345", "5", false, "eeeeee", "Hike", 1, TestName = "The last badge brings the sticker")]
    [TestCase("012345", "", false, "eeeeee", "", 1, TestName = "Whoever has stopped right before the sticker gets it now")]
    [TestCase("012345", "", true, "eeeeee", "", 1, TestName = "Nobody gets it twice")]
    public void Opening(string earned, string unseen, bool hasSticker, string tents, string prizes, int stickers)
    {
        // This is after the last tent's date, so none is locked and a tent is either open or done.
        using var game = Begin(new(2027, 7, 24, 12, 0, 0));
        foreach (var (i, (day, _, _)) in Days.Index())
        {
            // The digits are places in Days: 013 stands for Coloring, Bugs and Picnic.
            if (earned.Contains((char)('0' + i)))
                SaveUtil.Events.EarnReward(EventId + day);
            // Days that were not earned are received too, and must still show as open: receiving
            // alone does not fill the board. Nor does it unlock items, so Prizes names only what
            // See has shown.
            if (!unseen.Contains((char)('0' + i)))
                SaveUtil.Events.ReceiveReward(EventId + day);
        }

        if (hasSticker)
            SaveUtil.Quests.ViewAwardedSticker(EventId);
        Open(game);
        See(game);
        Assert.That((Tents, Prizes, Stickers), Is.EqualTo((tents, prizes, stickers)));
        // The popup belongs to a sticker that is won just now, not to one the child already had.
        Assert.That(Camp!.CompletePopup.IsActive, Is.EqualTo(stickers == 1 && !hasSticker));
        Assert.That(Camp.BackButton.IsActive, Is.Not.EqualTo(Camp.CompletePopup.IsActive), "there is always one way on");
    }

    [Test]
    public void WhatBouncesOnTheMapGoesOnWhenTheCampIsLeft()
    {
        using var game = Begin(new(2027, 7, 24, 12, 0, 0));
        Open(game);
        var hasEnded = false;
        // The wait starts while the camp covers the map. Two more seconds after leaving are enough
        // for it even if it stood still until then.
        Managers.LocationManager.CurrentLocation!.Tween.Wait(2, () => hasEnded = true, "bounce");
        game.Press("Escape");
        game.Until(() => Camp == null && Launch.IsIdle);
        game.Advance(2);
        Assert.That(hasEnded, Is.True);
    }

    /// <summary>Before anything shows itself, with the badge, with the present, and with the last panel.</summary>
    [TestCase(0.5f, 0)]
    [TestCase(3, 0)]
    [TestCase(3, 1)]
    [TestCase(3, 2)]
    public void AGameThatIsKilledBetweenTwoPrizesLosesAndRepeatsNothing(float seconds, int taps)
    {
        string killed;
        using (var game = Begin(new(2027, 7, 24, 23, 59, 50)))
        {
            foreach (var (day, _, _) in Days)
                SaveUtil.Events.EarnReward(EventId + day);
            // Leaves out Coloring, so exactly one reward waits and the sticker depends on it.
            foreach (var (day, _, _) in Days[1..])
                SaveUtil.Events.ReceiveReward(EventId + day);
            // The rewards were put straight into the record, so they are saved by force and given
            // half a second, or the copy might lack them.
            Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Events, force: true);
            game.Advance(0.5f);
            Open(game, seconds);
            for (; taps > 0; taps--)
            {
                // Each tap goes to the middle of the screen, and 3 seconds let the next panel
                // appear.
                game.Tap(0.5f, 0.5f);
                game.Advance(3);
            }

            killed = game.CopyAsKilled();
        }

        // On the way the clock has gone back.
        using (var game = Begin(new(2027, 7, 22, 8, 0, 0), killed))
        {
            Open(game);
            See(game);
            // Wherever the game was stopped, the second one ends with the one prize given, the
            // sticker there once and nothing waiting.
            Assert.That((Tents, Prizes, Stickers, SaveUtil.Events.UnawardedRewardIDs.Count),
                Is.EqualTo(("eeeeee", "Coloring", 1, 0)));
        }

        Directory.Delete(killed, recursive: true);
    }

    [Test]
    public void ATapInABurstSkipsNothingAndALockShakesOnce()
    {
        using var game = Begin(new(2027, 7, 8, 12, 0, 0));
        SaveUtil.Events.EarnReward(EventId + "Coloring");
        Open(game, 0);
        // The burst has to begin just as the badge appears, so Open adds no time of its own.
        game.Until(() => Camp!.Rewards[0].RevealBadgeIcon.IsActive);
        for (var i = 0; i < 4; i++)
        {
            // Four taps take 0.4 seconds in all, which is within the second that the badge must
            // stay.
            game.Tap(0.5f, 0.5f);
            game.Advance(0.1f);
        }

        game.Press("Escape");
        Assert.That(SaveUtil.Events.UnawardedRewardIDs, Has.Count.EqualTo(1), "it is seen for a second at least");
        See(game);
        // Scrolls the second tent into view, which is still locked on the 8th because it opens on
        // the 9th.
        Camp!.ScrollRect.Position = new(0, 0.8f);
        game.Advance(0.1f);
        // Only the difference counts, as the sound may have been heard before.
        var heard = game.Sounds.Count("General_Locked_Activity".Equals);
        game.Tap(Camp.Rewards[1].Lock.FindNode("Closed")!);
        game.Tap(Camp.Rewards[1].Lock.FindNode("Closed")!);
        Assert.That(game.Sounds.Count("General_Locked_Activity".Equals) - heard, Is.EqualTo(1));
    }

    private static void Finish(HeadlessGame game, string location, string activity)
    {
        game.Advance(1.5f);
        // Not every game asks for a pet, so the first one is chosen only if the dialog has come
        // up.
        Managers.DialogManager.GetActiveDialog<PetSelectionDialog>("PetSelectionDialog")?.OnPetSelected(
            Managers.PetBuilder.PetsList[0].Id);
        game.Reach(location);
        // The signal stands in for playing to the end. It carries the activity, whose name can
        // differ from the location's.
        Signal.Send(SignalType.ActivityComplete, activity);
    }

    private static HeadlessGame Begin(DateTime now, string dataFolder = "")
    {
        var game = new HeadlessGame(640, 400, dataFolder);
        game.BeginAt(now);
        Visit(game, now);
        return game;
    }

    private static void Visit(HeadlessGame game, DateTime now)
    {
        game.App.Clock.SetUtc(now);
        // The last reward is dated now, so that no free prize of the day gets in the way.
        SaveUtil.Rewards.LastRewardTime = Managers.TimeManager.UtcNow.Ticks;
        // Takes the other map, so that the sign is met on a new arrival.
        var map = Managers.LocationManager.CurrentLocationName == "LabMap" ? "ColoringMap" : "LabMap";
        Managers.LocationManager.GoTo(map);
        game.Reach(map);
        Managers.DialogManager.Remove("LocalNotificationPermissionDialog");
        game.Advance(1.5f);
    }

    /// <summary>
    /// The seconds run from the moment the dialog is there; 0 leaves the test at its very
    /// beginning.
    /// </summary>
    private static void Open(HeadlessGame game, float seconds = 3)
    {
        game.Tap("CampingCalloutDialog/Pebble/Picture");
        game.Until(() => Camp != null);
        game.Advance(seconds);
    }

    /// <summary>Taps until nothing is left to be shown.</summary>
    private static void See(HeadlessGame game, bool byKey = false)
    {
        for (var taps = 0; Camp!.RewardPopup.IsActive && !Camp.CompletePopup.IsActive; taps++)
        {
            // Ends a show that never finishes: the test fails after 40 taps, or 20 seconds of game
            // time.
            Assert.That(taps, Is.LessThan(40));
            if (byKey)
                game.Press("Escape");
            else
                game.Tap(0.5f, 0.5f);
            game.Advance(0.5f);
        }
    }
}
