/*
 * Works the debug menu of a running headless game and checks what each control has changed. Most
 * cases are rows of one static table: a page, the controls to use, a function that reads the
 * outcome, the value expected and, where needed, a preparation. A test case carries just the index
 * of its row; the test opens the page, prepares, taps or drags, and then steps the game until the
 * outcome fits. One game serves the whole class, so rows build on what earlier ones left behind,
 * and moving or removing one can break those after it. Two more tests use the same game for the
 * inventory lists and the camera overlay.
 */
using System.Numerics;
using Pelmora.Engine.Files;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Parents.Debug;
using Pelmora.Parents.Debug.Overlays;
using Pelmora.Parents.Debug.Pages;

namespace Pelmora.Tests.Parents;

/// <summary>The menu of those who work on the game, in one game that goes on from control to control.</summary>
public sealed class DebugMenuTests
{
    /// <summary>
    /// Is the id of the quest and also of the sticker it awards, so the Quests rows look for it
    /// among quests and stickers alike.
    /// </summary>
    private const string QuestId = "FTUE";
    /// <summary>
    /// Must still be locked when its first row runs: one tap unlocks it with UnlockType.Debug, and
    /// the same tap in the next row takes that back.
    /// </summary>
    private const string LockedSticker = "Koala";

    private HeadlessGame _game = null!;

    private static SaveManager Saves => Managers.SaveManager;
    private static QuestsRecord Quests => SaveUtil.Quests;
    private static QuestInformation Quest => Managers.DataHub.GetData<QuestInformationData>()!.GetQuest(QuestId)!;
    private static string FirstTask => Quest.QuestData[0].KeyIn(QuestId);
    private static string World => Saves.Admin.ForceOpenWorld;
    /// <summary>
    /// Compared exactly, so both clocks have to be read at the same moment of game time. The rows
    /// add up: ten days less two hours leave 9 days 22 hours, and one more day in the next row
    /// makes the 10 days 22 hours expected there.
    /// </summary>
    private static TimeSpan Offset => Managers.TimeManager.LocalNow - Managers.TimeManager.UtcNow;
    private static string CacheFolder => Path.Combine(App.Current.Settings.DataFolder, "CACHES", "7");
    private static bool IsMenuUp => Managers.DialogManager.IsActiveUI("DebugDialog");

    /// <summary>
    /// What is done on a page, one thing after the other, and what has come of it. "Days>0.25" drags by that share of the window.
    /// </summary>
    private static readonly (string Page, string Does, Func<object> Outcome, object Expected, Action? Before)[] Controls =
    [
        ("General", "Anonymous", () => Heard("Anonymous Authenication Ended with: "), true, null),
        ("General", "Rate", () => Heard("Do Nothing"), true, null),

        ("Switches", "SoundFx", () => Managers.SoundManager.SFXOn, false, null),
        ("Switches", "Music", () => Managers.MusicManager.MusicOn, false, null),
        ("Switches", "Navigation", () => Managers.Game.ShowNavigation, false, null),
        ("Switches", "Meter", () => Managers.Game.ShowMeter, false, null),
        ("Switches", "Navigation Meter", () => Managers.Game.ShowNavigation && Managers.Game.ShowMeter, true, null),
        ("Switches", "Touches",
            () => (Managers.InputManager.DebugShowTouches, Managers.DialogManager.IsActiveUI("DebugTouchesDialog")), (true, true),
            null),
        ("Switches", "Touches", () => Managers.DialogManager.IsActiveUI("DebugTouchesDialog"), false, null),
        ("Switches", "Multitouch", () => Managers.InputManager.MultiActive, false, null),
        ("Switches", "Profiling", () => PerformanceMonitor.IsShown, true, null),
        ("Switches", "LocalizationKeys", () => Managers.LocalizationManager.GetText("grown-ups"), "grown-ups", null),
        ("Switches", "LocalizationKeys", () => Managers.LocalizationManager.GetText("grown-ups") == "grown-ups", false, null),
        ("Switches", "OverrideWorld", () => World, "false", null),
        ("Switches", "WorldEnabled", () => World, "true", null),
        ("Switches", "WorldEnabled TimerEnabled", () => World, "timer", null),
        ("Switches", "WorldEnabled", () => World, "false", null),
        ("Switches", "OverrideWorld", () => World, "", null),

        ("Time", "Days>0.25 Hours>-0.05 Apply", () => Offset, new TimeSpan(10, -2, 0, 0), null),
        ("Time", "Minutes>0.5 Reset Days>0.025 Apply", () => Offset, new TimeSpan(10, 22, 0, 0), null),
        ("Time", "Clear", () => Offset, TimeSpan.Zero, null),

        ("Saves", "ClearTutorials", () => Saves.SaveFile!.SeenTutorials.Count, 0, () => Saves.SaveFile!.SeenTutorials.Add("Any")),
        ("Saves", "Write", () => Heard("Firebase Save Complete"), true, null),
        ("Saves", "Merge", () => Heard("Firebase Save Merge Complete."), true, null),
        ("Saves", "ClearSave", () => (SaveUtil.Rewards.TotalRewards, IsKeptBeside("\"_totalRewards\":5")), (0, true),
            () => SaveUtil.Rewards.TotalRewards = 5),
        ("Bundles", "ClearCache", () => (Directory.Exists(CacheFolder), Preferences.Current.Has("AgeGate")), (false, false), () =>
        {
            // ClearCache needs something to clear, or the check that the outcome is still open
            // would fail. The folder and the preference are both planted, because the button has
            // to remove both.
            Directory.CreateDirectory(CacheFolder);
            Preferences.Current.Set("AgeGate", "now");
        }),

        ("Inventory", LockedSticker,
            () => Managers.UnlocksManager.GetUnlockState(InvType.Sticker, LockedSticker).Unlock, UnlockType.Debug, null),
        ("Inventory", LockedSticker, () => Managers.UnlocksManager.IsUnlocked(InvType.Sticker, LockedSticker), false, null),

        ("Quests", "FTUE/Step",
            () => (Quests.AwardedStickers.Contains(QuestId), Managers.UnlocksManager.IsUnlocked(InvType.Sticker, QuestId)),
            (true, true), null),
        ("Quests", "FTUE/Step", () => Quests.CompletedQuestIDs.Contains(QuestId), true, null),
        ("Quests", "FTUE/Step", () => Quests.HasSticker(QuestId) || Quests.CompletedTaskIDs.Count > 0, false, null),
        ("Quests", "FindStars/Step", () => Quests.UnviewedCompletedTaskIDs.Contains(FirstTask), true, null),
        ("Quests", "FindStars/Step", () => Quests.CompletedTaskIDs.Contains(FirstTask), true, null),
        ("Quests", "NextDay", () => new DateTime(Quests.LastTaskCompletionTime).Day, 28,
            () => Quests.ViewCompletedTask(FirstTask)),
        ("Quests", "ResetQuests", () => Quests.CompletedTaskIDs.Count, 0, null),
        ("Quests", "CompleteTask", () => (Quests.UnviewedCompletedTaskIDs.Contains(FirstTask), IsMenuUp), (true, false), () =>
        {
            // CompleteTask needs a task that is under way. The row before has emptied the
            // completed ones, so quests are offered and refreshed first, and then the very task is
            // started that the outcome looks for.
            Managers.QuestManager.OffersQuests = true;
            Managers.QuestManager.Refresh();
            Quests.StartTask(FirstTask);
        }),
        ("Events", "CreativityWeek2024/Step", () => SaveUtil.Events.EarnedRewardIDs.Count, 7, null),
        ("Events", "Pizza/Step", () => SaveUtil.Events.UnawardedRewardIDs.Contains("CreativityWeek2024Pizza"), false, null),
        ("Events", "LockerRocker2022 Drawing/Step",
            () => SaveUtil.Events.EarnedRewardIDs.Contains("LockerRocker2022Drawing"), true, null),
        ("Events", "ResetEvents", () => SaveUtil.Events.EarnedRewardIDs.Count, 0, () => SaveUtil.Events.EarnReward("Any")),

        ("Rewards", "Schedule/Rows/RewardSchedule_Module", () => Managers.RewardManager.LastAwardIndex, 0, null),
        ("Rewards", "ResetChest", () => SaveUtil.Rewards.LastWorldRewardTime, 1L,
            () => SaveUtil.Rewards.LastWorldRewardTime = TimeSpan.TicksPerDay + 1),
        ("Rewards", "ResetChest", () => SaveUtil.Rewards.LastWorldRewardTime, 0L, null),
        ("Rewards", "ResetRewards", () => HeadlessGame.Find("Counts")!.FindAll<DebugFieldModule>()[0].Field.Content,
            "Total: 3 - This Version: 0", () => SaveUtil.Rewards.TotalRewards = 3),
        ("Rewards", "FillMeter", () => (Heard("Begin Reward Sequence"), IsMenuUp), (true, false), FirstDay.Skip),

        ("Pets", "AddPet AddPet", () => Managers.PetBuilder.PetsList.Count, 2, () => Managers.PetBuilder.PetsList.Clear()),
        ("Pets", "PetsItemModule/Delete", () => Managers.PetBuilder.PetsList.Count, 1, null),

        ("News", "ClearQueue", () => Managers.NewsManager.GetQueuedList().Count, 0, null),
        ("News", "Viewed/Rows/NewsItemModule/Unview", () => Managers.NewsManager.GetViewedNewsList().Count, 1, SeeNews),
        ("News", "UnseeAll", () => Managers.NewsManager.GetViewedNewsList().Count, 0, SeeNews),
        ("News", "Upcoming/Rows/NewsItemModule/Show", () => (Managers.NewsManager.IsShowingNews, IsMenuUp), (true, false), null),
        ("Notifications", "NotificationItemModule", () => IsMenuUp, false, null),

        ("Inventory", "UnlockAll", () => Managers.UnlocksManager.CanUnlockType(InvType.Sticker), false, null),
    ];

    /// <summary>
    /// The delegates stay in the table and just the index is handed over. It also leads the name in
    /// two digits, as in "00 General: Anonymous", which keeps apart rows that use the same control
    /// twice, such as the two for Touches.
    /// </summary>
    private static IEnumerable<TestCaseData> Rows =>
        Controls.Select((row, index) => new TestCaseData(index).SetName($"{index:00} {row.Page}: {row.Does}"));

    [OneTimeSetUp]
    public void Start()
    {
        // The menu exists only in a game that has an admin code. The tools are then opened
        // directly, because Open presses F1 and never types that code.
        _game = new(1024, 768, adminCode: "1904");
        HiddenTools.AreOpen = true;
        _game.Start("World");
        // Waits for the loading to end as well, so that the first key press does not fall into it.
        _game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
    }

    [OneTimeTearDown]
    public void End() => _game.Dispose();

    [TestCaseSource(nameof(Rows))]
    public void EveryControlDoesWhatItSays(int index)
    {
        var (page, does, outcome, expected, before) = Controls[index];
        // Opened before the preparation runs, so a row can change the game while the menu is up.
        // The tab is tapped again afterwards, since a row like "Viewed/Rows/NewsItemModule/Unview"
        // needs an item on the page that SeeNews has only just marked.
        Open(page);
        before?.Invoke();
        _game.Tap($"Tabs/{page}");
        // Without this a control that does nothing would pass whenever the game happened to be in
        // the expected state already.
        Assert.That(outcome(), Is.Not.EqualTo(expected), "there would be nothing to see");
        // Spaces separate the controls, which are used from left to right: "Days>0.25 Hours>-0.05
        // Apply" is two drags and a tap.
        foreach (var control in does.Split(' '))
        {
            // Exactly two parts around ">" mean a drag. Anything else is tapped on the first node
            // whose path ends in it; the slash put in front makes whole names match. With two pets
            // listed, "PetsItemModule/Delete" therefore deletes the first and leaves one.
            if (control.Split('>') is [var slider, var share])
                Drag(slider, float.Parse(share));
            else
                _game.Tap(PageNode(page).SelfAndDescendants().First(node => $"/{node.Path}".EndsWith($"/{control}")));
            // Gives each control time to finish before the next is used. A switch, for one, takes
            // no touch while it slides.
            _game.Advance(0.4f);
        }

        // Some of it is saved or shown first.
        for (var patience = 300; patience > 0 && !outcome().Equals(expected); patience--)
            _game.Step();
        // Reads the outcome once more, so after 300 steps in vain the message shows the last
        // value.
        Assert.That(outcome(), Is.EqualTo(expected));
    }

    [Test]
    public void EveryKindOfItemIsListedAndNeverMixedWithTheOneBefore()
    {
        Open("Inventory");
        // The museum loads no more moulds than it shows.
        Managers.Inventory.Run(Managers.Inventory.LoadType(InvType.Mold, ["Star"]));
        var page = PageNode("Inventory").Get<DebugInventoryContent>();
        foreach (var kind in page.Tabs)
        {
            // The list before this one is still growing.
            page.SelectTab("Pages");
            // Long enough for the list to have begun, too short for it to be complete; the change
            // of tab then comes in the middle of its growth.
            _game.Step(20);
            page.SelectTab(kind.Id);
            _game.Advance(1.5f);
            var rows = page.ScrollContainer.FindAll<DebugInventoryItemModule>();
            // A row counts as filled when it has both a picture and a name. All rows must be
            // filled, and there must be at least five, so that an empty list does not pass.
            Assert.That(rows.Count(row => row.Icon.Picture != null && row.ItemName.Content.Length > 0),
                Is.EqualTo(rows.Count).And.GreaterThan(4), kind.Label);
            // Rows stand 120 apart without a gap: 0, -120, -240 and so on. One left over from the
            // list before would shift the places or double one.
            Assert.That(rows.Select(row => row.Node.UseBox().Place.Y),
                Is.EqualTo(rows.Select((_, place) => -120f * place)), kind.Label);
            // If the container were shorter than its rows, the last ones could not be scrolled to.
            Assert.That(page.ScrollContainer.UseBox().Size.Y, Is.GreaterThanOrEqualTo(120 * rows.Count), kind.Label);
        }
    }

    [Test]
    public void TheCameraOfTheWorldIsSetWhileItMoves()
    {
        // Another test may have left the menu up, and F1 closes it again.
        if (IsMenuUp)
            _game.Press("F1");
        var (world, samples) = (WorldEnvironment.S_World_Environment!, Engine.Drawing.Renderer.Current.Samples);
        // The starting values are remembered because the buttons are judged by how far they move
        // them, not by where they end.
        var (drag, inertia, near, strength) = (world.CameraDrag, world.InertiaStrength, world.ZoomNearLimit, world.ZoomStrength);
        _game.Press("F3");
        foreach (var button in new[] { "Drag/More", "Inertia/Less", "Near/Less", "Zoom/More", "Smooth" })
            _game.Tap(button);
        Assert.That((world.CameraDrag - drag, world.InertiaStrength - inertia, world.ZoomNearLimit - near, world.ZoomStrength
            - strength), Is.EqualTo((0.25f, -0.25f, -1f, 1f)));
        // Smooth switches between none and two samples: 0 becomes 2, and any other number becomes
        // 0.
        Assert.That(Engine.Drawing.Renderer.Current.Samples, Is.EqualTo(samples == 0 ? 2 : 0));

        // The second round types something that is no number; the 5.5 of the first has to survive
        // it.
        foreach (var (typed, value) in new[] { ("5.5", 5.5f), ("much", 5.5f) })
        {
            _game.Tap("Drag/Value");
            // Only the number of letters matters: five presses of Backspace, enough to empty the
            // field in both rounds.
            foreach (var _ in "-0.25")
                _game.Press("Backspace");
            _game.Type(typed);
            _game.Press("Return");
            Assert.That(world.CameraDrag, Is.EqualTo(value));
        }

        _game.Press("F3");
        // The overlay is switched off, not removed, so its button is still found.
        Assert.That(HeadlessGame.Find("Drag/More")!.IsActive, Is.False);
    }

    private static Node PageNode(string page) => HeadlessGame.Find($"Pages/{page}")!;

    /// <summary>
    /// Matches the beginning of a logged line, so the texts in the table must keep the exact
    /// spelling of the log, odd or not.
    /// </summary>
    private static bool Heard(string line) => Current!.Logged.Any(entry => entry.StartsWith(line));

    /// <summary>
    /// The space in the pattern leaves out a file called just PlayerSave.txt. After ClearSave the
    /// live total is 0, while one of the files beside it must still hold the old 5.
    /// </summary>
    private static bool IsKeptBeside(string words) =>
        Directory.GetFiles(Path.GetDirectoryName(Saves.SaveFilePath)!, "PlayerSave *.txt")
            .Any(file => File.ReadAllText(file).Contains(words));

    /// <summary>
    /// The table is static and cannot reach the field of the instance, so Open leaves the game here
    /// for Heard.
    /// </summary>
    private static HeadlessGame? Current { get; set; }

    /// <summary>
    /// Marks two items, so that taking one back leaves one, as the Unview row expects.
    /// </summary>
    private static void SeeNews()
    {
        foreach (var item in Managers.NewsManager.News.Values.Take(2))
            Managers.NewsManager.AddViewedNews(item);
    }

    private void Open(string page)
    {
        Current = _game;
        // F1 closes a menu that is up and opens one that is not. Closing first gives each row a
        // freshly opened menu.
        if (IsMenuUp)
            _game.Press("F1");
        _game.Press("F1");
        // Before it was seen, a tap would still be meant for what was there.
        _game.Advance(1);
        _game.Tap($"Tabs/{page}");
        _game.Advance(0.5f);
    }

    private void Drag(string slider, float share)
    {
        // Fingers are given as shares of the window, so the place is divided by its size. The
        // slider is looked for on the Time page alone.
        var place = Fingers.PlaceOf(PageNode("Time").FindNode(slider)!) / App.Current.Get<Engine.Drawing.Screen>().Size;
        // The finger moves sideways only. A quarter of the window makes ten days, and 0.025 makes
        // one.
        _game.Drag(0.5f, place, place + new Vector2(share, 0));
    }
}
