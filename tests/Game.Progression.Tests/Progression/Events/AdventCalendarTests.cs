/*
 * Plays the advent calendar in a headless game whose clock the tests set, and checks what is
 * given, saved, heard and shown. A test gets its game from Begin, which ends on a map where the
 * callout sign stands. OpenCalendar taps that sign, Unwrap opens a window and its present, and
 * Close goes back to the map. The dialogs and the save data are static, so the properties at the
 * top read whichever game is running, and one game has to be disposed before the next begins.
 */
using System.Globalization;

namespace Pelmora.Tests.Progression.Events;

public sealed class AdventCalendarTests
{
    /// <summary>
    /// Null as long as the dialog is not active, so tests use it both to wait for the calendar and
    /// to prove that it has gone.
    /// </summary>
    private static AdventCalendarDialog? Calendar =>
        Managers.DialogManager.GetActiveDialog<AdventCalendarDialog>("AdventCalendarDialog");
    private static AdventCalendarCalloutDialog? Way =>
        Managers.DialogManager.GetActiveDialog<AdventCalendarCalloutDialog>("AdventCalendarCalloutDialog");
    /// <summary>
    /// Holds the days that count as opened, whereas Gifts lists the items unlocked through events.
    /// The two are checked apart because gifts end with the winter.
    /// </summary>
    private static IReadOnlyList<string> Earned => SaveUtil.Events.EarnedRewardIDs;
    private static string[] Gifts =>
        [.. SaveUtil.Rewards.GetPlayerUnlocked().Where(item => item.EventUnlocked).Select(item => item.Id)];

    /// <summary>
    /// The child is ill from the 5th to the 7th, and comes back only after Christmas. Three days lead into a wintry game.
    /// </summary>
    [Test]
    public void AWholeDecemberGivesEveryGiftUntilTheWinterIsOver()
    {
        using var game = Begin("2027-12-01T16:00");
        // On these days the present leads into a game by the RightPlay button, so the calendar is
        // left that way and not by Close.
        Dictionary<int, string> games = new() { [8] = "RoboLogicGame", [14] = "PuzzleGame", [19] = "CosmicPizza" };
        // Day 24 is left out here because it is opened late, on the 28th.
        foreach (var day in Enumerable.Range(1, 23).Except([5, 6, 7]))
        {
            Visit(game, new(2027, 12, day, 16, 0, 0));
            Assert.That(Way!.Badge.IsSwitchedOn, Is.True, $"on {day} December");
            Unwrap(game, day);
            // The count equals the date even after the gap: 4 are earned on the 4th, and the next
            // visit, on the 8th, has to give 8, since the missed 5, 6 and 7 come along.
            Assert.That(Earned, Has.Count.EqualTo(day), "with those of the days before");

            if (games.TryGetValue(day, out var location))
            {
                game.Tap("RightPlay");
                game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
                Assert.That((Calendar, Way), Is.EqualTo((default(AdventCalendarDialog), default(AdventCalendarCalloutDialog))));
            }
            else
            {
                Close(game);
                Assert.That(Way.Badge.IsSwitchedOn, Is.False);
            }
        }

        // Christmas is over by now, yet the last window must still open.
        Visit(game, new(2027, 12, 28, 10, 0, 0));
        Unwrap(game, 24);
        Assert.That(Earned,
            Is.SupersetOf(new[] { "Day3", "Day8", "SubscriberDay14", "Day19" }.Select(day => "AdventCalendar2023" + day)),
            "games ask for these");
        var promised = Managers.EventManager.Find("AdventCalendar2023")!.EventRewards.SelectMany(day => day.AssetRewards)
            .Select(gift => gift.Id);
        // The order does not matter but the number does, so a gift that was given twice would fail
        // here as much as a missing one.
        Assert.That(Gifts, Is.EquivalentTo(promised).And.Length.EqualTo(24));

        // The gifts last through 31 January and are gone on 1 February.
        Assert.That(GiftsOn(new(2028, 1, 31)), Has.Length.EqualTo(24));
        Assert.That(GiftsOn(new(2028, 2, 1)), Is.Empty);

        string[] GiftsOn(DateTime date)
        {
            // Changing the clock alone does not update the unlocked items, so the refresh is run
            // and waited for before they are read.
            game.App.Clock.SetUtc(date.AddHours(12));
            var refresh = Managers.UnlocksManager.Run(Managers.UnlocksManager.RefreshSaveData());
            game.Until(() => !refresh.Running);
            return Gifts;
        }
    }

    /// <summary>Before the tap, and at three moments between it and the last gift.</summary>
    [TestCase(0, 2)]
    [TestCase(0.1f, 3)]
    [TestCase(2.5f, 3)]
    [TestCase(5, 3)]
    public void AGameThatIsKilledInTheMiddleOfADayLosesAndRepeatsNothing(float seconds, int opened)
    {
        string killed;
        using (var game = Begin("2027-12-03T16:00"))
        {
            OpenCalendar(game);
            // With 0 seconds no window is tapped, and still 2 gifts are expected: opening the
            // calendar on the 3rd already gives days 1 and 2.
            if (seconds > 0)
                game.Tap("Window3");
            // The time is split at 3 seconds, where the present is tapped. For 5 this is 3
            // seconds, the tap, then 2 more; for 2.5 it is 2.5 seconds, no second tap, then 0.
            game.Advance(MathF.Min(seconds, 3));
            if (seconds > 3)
                game.Tap("Left/Reach");
            game.Advance(MathF.Max(seconds - 3, 0));
            // The copy is made while the game still runs, so it holds only what had been saved by
            // then.
            killed = game.CopyAsKilled();
        }

        using (var game = Begin("2027-12-03T17:00", killed))
        {
            // From 0.1 seconds after the tap the third gift has to be in the save, long before its
            // show is over. The badge is on only while today's window is still to be opened.
            Assert.That((Earned.Count, Gifts.Length, Way!.Badge.IsSwitchedOn), Is.EqualTo((opened, opened, opened < 3)));
            if (opened < 3)
                Unwrap(game, 3);
            Assert.That(Gifts, Is.EquivalentTo(["Moose", "PetSledge", "Hat_Sleepy"]));
        }

        // The copied folder outlives both games, so the test removes it itself.
        Directory.Delete(killed, recursive: true);
    }

    [Test]
    public void EachGiftIsInViewWhereItsButtonLeads()
    {
        using var game = Begin("2027-12-24T16:00");
        OpenCalendar(game);
        foreach (var day in Calendar!.Days)
        {
            var (gift, way) = (day.Rewards!.AssetRewards[0], day.ActivityLaunchDetails[0]);
            // The three parts of the way are joined, so whichever of them names the target, the
            // text must be the gift's id, or Sticker for any sticker. A second part that is filled
            // in would spoil the match.
            Assert.That($"{way.Tool}{way.DestinationData}{way.SelectedPageOverride}",
                Is.EqualTo(gift.InvType == InvType.Sticker ? "Sticker" : gift.Id), day.ID);
        }
    }

    [Test]
    public void TheWindowsOfOtherDaysAnswerToo()
    {
        using var game = Begin("2027-12-03T16:00");
        OpenCalendar(game);
        // On the 3rd, window 2 lies in the past and answers with a peek, while window 4 is still
        // to come and gives a knock.
        game.Tap("Window2");
        game.Tap("Window4");
        // Each sounds a little different every time.
        Assert.That(game.Sounds.Select(sound => sound.Split('-')[0]).Where(sound => sound is "Advent_Peek" or "Advent_Knock"),
            Is.EqualTo(["Advent_Peek", "Advent_Knock"]));
    }

    [Test]
    public void TodaysWindowAnswersLikeTheOthersOnceItIsOpen()
    {
        using var game = Begin("2027-12-03T16:00");
        OpenCalendar(game);
        game.Tap("Window3");
        // This tap comes while the window is just opening, so it must not count as a touch of an
        // open one.
        game.Tap("Window3");
        Assert.That(Peeks(), Is.Zero, "the second of two quick taps is none for what lies behind the presents");
        game.Advance(2.5f);
        game.Tap("Left/Reach");
        game.Until(() => HeadlessGame.Find("AdventCalendarDialog/Back")!.IsActive);
        game.Advance(0.5f);
        Close(game);
        // The calendar is opened afresh, so that window 3 is open from the start and a tap on it
        // is answered with a peek.
        OpenCalendar(game);
        game.Tap("Window3");
        Assert.That(Peeks(), Is.EqualTo(1));

        int Peeks() => game.Sounds.Count(sound => sound.StartsWith("Advent_Peek", StringComparison.Ordinal));
    }

    [Test]
    public void TheHandLeadsFromTheWindowToTheGiftAndOnToWhereItIsUsed()
    {
        using var game = Begin("2027-12-05T16:00");
        OpenCalendar(game);
        // Three steps are shown: the window, the gift, and the way to its use, which closes the
        // calendar.
        for (var i = 0; i < 3; i++)
            game.DoAsShown();
        game.Until(() => Calendar == null);
    }

    [Test]
    public void AGiftThatIsTouchedIsNamedAgain()
    {
        using var game = Begin("2027-12-01T16:00");
        Unwrap(game, 1);
        game.Advance(2);
        game.Tap("Gift1");
        game.Advance(1);
        // The name is heard once at the unwrapping and once more at the touch.
        Assert.That(game.Sounds.Count(sound => sound == "Advent_Moose"), Is.EqualTo(2));
    }

    [Test]
    public void TheClockMayGoAnywhereWhileTheCalendarIsOpen()
    {
        using var game = Begin("2027-12-04T23:59");
        OpenCalendar(game);
        // The calendar was opened on the 4th, which gave days 1 to 3. With the clock back on the
        // 3rd, window 4 must stay shut, so the count remains 3.
        game.App.Clock.SetUtc(new(2027, 12, 3, 20, 0, 0));
        game.Tap("Window4");
        game.Advance(2);
        Assert.That((Earned.Count, HeadlessGame.Find("AdventCalendarDialog/Back")!.IsActive), Is.EqualTo((3, true)),
            "nothing opens before its day, and the way out is there");

        game.App.Clock.SetUtc(new(2027, 12, 5, 0, 1, 0));
        // The calendar is still open, so Unwrap taps window 4 in the same dialog, now that its day
        // has passed.
        Unwrap(game, 4);
        game.Press("Escape");
        game.Until(() => Calendar == null && Launch.IsIdle);
        Assert.That((Earned.Count, Way!.Badge.IsSwitchedOn), Is.EqualTo((4, true)), "the new day has a window of its own");
    }

    /// <summary>A touched sign first says its name, and then leads away.</summary>
    [TestCase(0.2f)]
    [TestCase(3)]
    public void TheCalendarDoesNotComeAlongToAnotherPlace(float seconds)
    {
        using var game = Begin("2027-12-04T16:00");
        game.Tap("AdventCalendarCalloutDialog/Pebble");
        game.Advance(seconds);
        // GoTo lets 2.5 seconds pass after the arrival, enough for a calendar that was still on
        // its way to show up and fail the test.
        GoTo(game, "LabMap");
        Assert.That((Calendar, Managers.DialogManager.IsActiveUI("LoadingScreen")),
            Is.EqualTo((default(AdventCalendarDialog), false)));
    }

    /// <summary>The houses have to ask for days that the calendar has.</summary>
    [Test]
    public void HousesWearWhatWasEarned()
    {
        using var game = Begin("2027-12-27T10:00");
        // The rewards are earned directly in the save, without the dialog, as only the houses
        // matter here.
        Managers.EventManager.Find(AdventRewards.EventId)!.EventRewards.ForEach(
            day => SaveUtil.Events.EarnReward(day.KeyIn(AdventRewards.EventId)));
        // The chest of the day may stand before a house.
        SaveUtil.Rewards.LastWorldRewardTime = Managers.TimeManager.UtcNow.Ticks;
        // Set before the journey, so that the world opens at the main street.
        WorldEnvironment.CameraLocation = new(District.MainStreet.Landing.X, District.MainStreet.Landing.Y, District.ViewDepth);
        Managers.LocationManager.GoTo("World");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);

        foreach (var (house, x, dress) in new[] { ("BookHouse", 20, "RoofSnow RoofIcing"),
            ("ClockTower", 8, "WreathHearts WreathFir"), ("Hatchery", 43, "HatStriped HatFrost") })
        {
            game.LookAt(new(x, District.MainStreet.Landing.Y, District.ViewDepth));
            game.Advance(1);
            var worn = HeadlessGame.Find(house)!.FindInChildren<TextureSwappable>()!.Renderers[0].Renderer!;
            // The pictures stand in the order in which taps bring them: the first is worn at once,
            // the second after one tap.
            foreach (var picture in dress.Split(' '))
            {
                Assert.That(worn.Materials[0].GetTexture("_Picture"),
                    Is.SameAs(Engine.Content.Assets.Current.Find<Engine.Drawing.Texture>(picture)), picture);
                game.Tap(house);
                game.Advance(1);
            }
        }
    }

    /// <summary>
    /// The clock is set before the start, so the game never runs on another date. It starts in a
    /// small location and only then goes to the map with the sign.
    /// </summary>
    private static HeadlessGame Begin(string now, string dataFolder = "")
    {
        var game = new HeadlessGame(dataFolder: dataFolder);
        game.App.Clock.SetUtc(DateTime.Parse(now, CultureInfo.InvariantCulture));
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsShowing("ErrorRecovery") && Launch.IsIdle);
        FirstDay.Skip();
        GoTo(game, "ColoringMap");
        return game;
    }

    private static void Visit(HeadlessGame game, DateTime now)
    {
        game.App.Clock.SetUtc(now);
        // Changes between two maps, so that each visit is a real arrival. After Begin, for
        // example, the first visit goes to LabMap.
        GoTo(game, Managers.LocationManager.CurrentLocationName == "ColoringMap" ? "LabMap" : "ColoringMap");
    }

    private static void GoTo(HeadlessGame game, string map)
    {
        Managers.LocationManager.GoTo(map);
        // Waits for the sign as well, so this only works on dates and maps that have one.
        game.Until(() => Launch.IsShowing(map) && Launch.IsIdle && Way != null);
        game.Advance(2.5f);
    }

    private static void OpenCalendar(HeadlessGame game)
    {
        game.Tap("AdventCalendarCalloutDialog/Pebble");
        game.Until(() => Calendar != null);
        game.Advance(4);
    }

    /// <summary>Opens the window of a day, on the house or on the way to it, and what is in it.</summary>
    private static void Unwrap(HeadlessGame game, int day)
    {
        // An open calendar is kept, which lets a test change the clock and go on in the same
        // dialog.
        if (Calendar == null)
            OpenCalendar(game);
        game.Tap($"Window{day}");
        game.Advance(2.5f);
        // A present may lie in the middle or on the left, so the middle is taken if it is active
        // and the left otherwise.
        game.Tap(HeadlessGame.Find("Middle/Reach") is { IsActive: true } one ? one : HeadlessGame.Find("Left/Reach")!);
        game.Until(() => HeadlessGame.Find("AdventCalendarDialog/Back")!.IsActive);
        game.Advance(0.5f);
    }

    private static void Close(HeadlessGame game)
    {
        game.Tap("AdventCalendarDialog/Back");
        // Loading and movement must be over too, or the next tap could come too early.
        game.Until(() => Calendar == null && !Managers.DialogManager.IsActiveUI("LoadingScreen")
            && !Managers.DialogManager.IsMoving);
    }
}
