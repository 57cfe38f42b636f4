/*
 * Follows a prize from the dust that fills the meter, through the chest that lands and is opened,
 * to the place where the prize can be used. A test begins a game with a schedule or a location,
 * gives dust or a world chest, and moves the clock until Reveal, the sounds or the log show the
 * moment it wants. Reveal is null again once the show is over, and checks of what lies beneath
 * wait for that. Some tests tap Try and look at where it leads; others leave, close or kill the
 * game midway and check that the prize is kept and given once.
 */
using Pelmora.Activities.Pet.Dance;
using Pelmora.Activities.Pet.DressUp;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Scenes;
using static Pelmora.Progression.Rewards.CreativityFillReturnType;
using static Pelmora.Tests.Progression.Earning;

namespace Pelmora.Tests.Progression;

public sealed class RevealTests
{
    /// <summary>
    /// From the dust to the empty meter: entering, flying, growing, landing, waiting, opening, hovering, zooming, clearing,
    /// emptying.
    /// </summary>
    private static readonly float[] Moments = [0.2f, 1.2f, 2, 2.5f, 2.9f, 4, 5.2f, 7, 10.2f, 12, 13.5f];

    /// <summary>
    /// Width of the filled part of the meter: 750 when full, so 7.5 for each percent, and 90
    /// percent give 675.
    /// </summary>
    private static float FillShown => HeadlessGame.Find("Bar/Fill")!.Box!.Size.X;

    /// <summary>
    /// Leaves for home while the reward is still under way. The reveal has to come up with the
    /// world, keep the meter and its chest off the screen until the stage is clear, and give the
    /// buttons back afterwards.
    /// </summary>
    [TestCase(0.8f, TestName = "A prize whose dust still flies waits at home, and leaves the buttons there")]
    [TestCase(1.8f, TestName = "So does one whose chest jumps already")]
    public void APrizeOnTheWayHome(float seconds)
    {
        using var game = new HeadlessGame(640, 400);
        game.Begin(location: "ShapesGame");
        Settle();
        Rewards.AddCreativityDust(CreativityRewardSize.Fill);
        game.Advance(seconds);
        Managers.LocationManager.GoTo("World");
        game.Until(() => Reveal != null && Launch.IsShowing("World"));
        // A waiting prize must not keep the location from being ready.
        Assert.That(Managers.LocationManager.IsReady);
        game.PlayAlong(() => Reveal!.RewardRemoval.IsSwitchedOn);
        var meter = (RewardFill_Ctrl)Managers.DialogManager.GetDialog("RewardFillDialog")!;
        Assert.That(new[] { meter.Container, meter.ChestContainer }.Select(Fingers.IsOnScreen), Is.All.False,
            "it comes in once the stage is clear");
        game.PlayAlong(() => Reveal == null);
        game.Advance(2);
        Assert.That(new[] { "OpenMenu", "CallPet" }.Select(button => Fingers.IsOnScreen(HeadlessGame.Find(button)!)),
            Is.All.True);
    }

    /// <summary>
    /// The schedule picks the kind of prize. The pattern is matched against all sounds joined by
    /// spaces, so it checks their order as well; where it has no FindItIn, nothing is said about
    /// that sound.
    /// </summary>
    [TestCase("2", "YouGot.*Reward_Sticker.*FindItIn.*Activity_Coloring", TestName = "A sticker is named and flies to its tab")]
    [TestCase("23", "YouGot.*Reward_GlowArt.*FindItIn.*Activity_GlowArt", TestName = "A glowing page is not looked for in the books")]
    [TestCase("8", "YouGot.*Reward_LineArt", TestName = "So is a picture for photo pages")]
    public void APrizeFliesToItsTab(string schedule, string said)
    {
        using var game = new HeadlessGame();
        game.Begin(schedule, "World");
        game.Advance(1);
        Rewards.AddCreativityDust(100);
        game.Until(() => game.Sounds.Contains("TreasureChest_LandSpin"));
        // Comes while the chest still spins: it is answered with a nudge, but must not count as
        // the tap that opens.
        game.Tap(0.5f, 0.4f);
        game.Advance(4);
        Assert.That(game.Logged, Has.None.EqualTo("Chest Tap"), "not while it spins");
        Assert.That(game.Sounds, Has.Some.StartsWith("TreasureChest_Nudge"));

        game.Tap(0.5f, 0.4f);
        game.Until(() => game.Sounds.Contains("TreasureChest_PrizeBurst"));
        // It hovers for three seconds, the menu comes in, and the flight takes one.
        game.Advance(4.8f);
        var menu = Managers.DialogManager.GetActiveDialog<QuickNav>("WorldQuickNavDialog")!;
        var tab = menu.GetRewardViewPortPoint(GameSection.COLORING);
        // The prize hangs in the Perspective canvas, so the camera of that canvas has to project
        // it before it can be compared with the tab's viewport point. The tolerance is a hundredth
        // of the screen.
        var prize =
            Managers.DialogManager.GetCanvasControl("Perspective")!.MyCamera!.WorldToViewport(Reveal!.EggContainer.Position);
        Assert.That(new[] { prize.X, prize.Y }, Is.EqualTo(new[] { tab.X, tab.Y }).Within(0.01));

        game.Until(() => Reveal == null);
        game.Advance(1);
        Assert.That(string.Join(' ', game.Sounds), Does.Match(said));
        // With the reveal gone, no dialog may be left open and the menu must take touches again.
        Assert.That((WorldEnvironment.S_World_Environment!.IsDialogShowing, menu.ButtonsActive, menu.CanvasGroup.IsInteractable),
            Is.EqualTo((false, true, true)));
    }

    /// <summary>
    /// The chest is left alone for a minute. The activity has to keep silent while the chest
    /// repeats its request, and the tutorial's hand must then lead to the chest itself.
    /// </summary>
    [Test]
    public void UntilTheChestIsTappedNobodySpeaksBehindIt()
    {
        using var game = new HeadlessGame();
        game.Begin(location: "ShapesGame");
        game.Advance(10);
        Rewards.AddCreativityDust(100);
        game.Until(() => game.Sounds.Contains("TreasureChest_LandSpin"));
        var before = game.Sounds.Count();
        game.Advance(60);
        // Keeps the last sound from before the wait: with 12 sounds heard, 11 are skipped. There
        // is at least one, because the landing has just been waited for.
        var heard = game.Sounds.Skip(before - 1).ToArray();
        Assert.That(heard, Has.None.StartsWith("Shapes_"));
        Assert.That(heard.Count(sound => sound.StartsWith("TreasureChest_TapTheChest")), Is.GreaterThanOrEqualTo(2));
        // Switched on here so that there is a hand for DoAsShown to follow.
        Managers.TutorialManager.ShowsTutorials = true;
        game.DoAsShown();
        Assert.That(game.Logged, Does.Contain("Chest Tap"), "the hand of the first chest is not behind it");
    }

    /// <summary>
    /// The same key is pressed twice: with a chest on stage the child must stay in the location,
    /// and after the reveal the key must lead out of it within five seconds.
    /// </summary>
    [Test]
    public void TheEscapeKeyDoesNotLeadPastAChest()
    {
        using var game = new HeadlessGame();
        game.Begin("2", "ShapesGame");
        Rewards.AddCreativityDust(100);
        game.Until(() => Reveal != null);
        game.Press("Escape");
        game.PlayAlong(() => game.Sounds.Contains("TreasureChest_PrizeBurst"));
        game.PlayAlong(() => Reveal == null);
        Assert.That(Launch.IsShowing("ShapesGame"));
        game.Press("Escape");
        game.Until(() => !Launch.IsShowing("ShapesGame"), 5);
    }

    /// <summary>
    /// No dust is added by hand here; the drag and the wait earn the prize. It is revealed on the
    /// way to TracingBrowser, and Try must replace that destination with BookBrowser.
    /// </summary>
    [Test]
    public void APageWonByColoringCanBeTriedAtOnce()
    {
        using var game = new HeadlessGame();
        game.Begin(location: "Coloring");
        game.Drag(0.5f, new(0.3f, 0.5f), new(0.6f, 0.6f));
        game.Advance(30);
        Managers.LocationManager.GoTo("TracingBrowser");
        game.PlayAlong(() => HeadlessGame.Find("Try") is { IsActive: true });
        game.Advance(0.5f);
        game.Tap("Try");
        game.Until(() => Launch.IsShowing("BookBrowser") && Launch.IsIdle);
        // The coloring began without a save page ID, which the next test does set, so this error
        // belongs to the setup.
        game.ExpectError("ColoringSaveId is not set");
        Assert.That(game.Logged, Has.None.Contain("At TracingBrowser"));
    }

    /// <summary>
    /// Nobody taps Try here, so the reveal must not change where GoBack leads: the browser is
    /// centered on the colored page and not on the prize.
    /// </summary>
    [Test]
    public void AChildWhoOnlyWatchesComesBackToThePageThatItHasColored()
    {
        using var game = new HeadlessGame();
        game.Begin(location: "BookBrowser");
        var page = Managers.ArtOrganizer.GetPage("WhaleIsland")!;
        // The callback gives the table its page and the ID to save under, so that there is a page
        // to come back to.
        Managers.LocationManager.GoTo("Coloring", _ =>
        {
            var table = Managers.LocationManager.GetCurrentLocation<IDrawingTable>()!;
            table.SetColoringLines(page, ColoringType.Coloring);
            table.Surface.SetColoringSavePageId(page.Id, false);
        });
        game.Until(() => Launch.IsShowing("Coloring") && Launch.IsIdle);
        game.Drag(0.5f, new(0.3f, 0.5f), new(0.6f, 0.6f));
        game.Advance(30);
        Managers.LocationManager.GoBack();
        game.PlayAlong(() => Launch.IsShowing("BookBrowser") && Launch.IsIdle);
        Assert.That(SceneTree.Current.FindAll<InfiniteGroupScroll>().Single().CenterItemId, Does.EndWith("_WhaleIsland"));
    }

    /// <summary>
    /// Each of these kinds has a library of its own. Try has to open it centered on the page just
    /// won, although another page was selected before.
    /// </summary>
    [TestCase(InvType.Page, "BookBrowser", "Reward_ColoringPage", "CatYarn")]
    [TestCase(InvType.GlowArt, "GlowBrowser", "Reward_GlowArt", "TentNight")]
    [TestCase(InvType.PixelArt, "PixelBrowser", "Reward_PixelArt", "Pixel_Cat")]
    public void TheLibraryOpensAtThePageThatWasWon(InvType kind, string library, string name, string lastPage)
    {
        using var game = new HeadlessGame();
        // One kind for world chests and one action for it make both the prize and the target of
        // Try certain. Doubled braces insert values, single ones belong to the JSON.
        game.Write("RewardSchedule.json", $$"""
            { "WorldRewardTypes": [{{(int)kind}}], "RewardTypes": [19], "RewardActions": [{ "Type": {{(int)kind}}, "Location": "{{library}}" }] }
            """);
        game.Begin();
        // A rival for the center: the library is told of this page first, and the prize has to win
        // over it.
        Managers.LocationManager.SetDestinationData(DestinationKey.SelectedPage, lastPage);
        Rewards.GiveNextReward(worldChest: true);
        game.PlayAlong(() => HeadlessGame.Find("Try") is { IsActive: true });
        game.Advance(2);
        game.Tap("Try");
        game.Until(() => Launch.IsShowing(library) && Launch.IsIdle);
        // Item IDs end in an underscore and the inventory ID. Single also checks that there is one
        // scroll and that one prize was won.
        Assert.That(SceneTree.Current.FindAll<InfiniteGroupScroll>().Single().CenterItemId, Does.EndWith("_" + Won.Single().ID));
        Assert.That(game.Sounds, Does.Contain("TreasureChest_" + name));
    }

    /// <summary>
    /// A hat that was unlocked earlier and not worn competes with the prize, so a room that simply
    /// showed the first new item would fail.
    /// </summary>
    [Test]
    public void TheDressingRoomShowsTheClothesThatWereWonAndNotOlderOnes()
    {
        using var game = new HeadlessGame();
        game.Write("RewardSchedule.json", $$"""
            { "WorldRewardTypes": [{{(int)InvType.AccessoryUI}}], "RewardTypes": [19],
              "RewardActions": [{ "Type": {{(int)InvType.AccessoryUI}}, "Location": "PetDressUp" }] }
            """);
        game.Begin();
        // The first of all that can be won, and never worn.
        Managers.UnlocksManager.UnlockItem("Hat_Top", InvType.AccessoryUI, UnlockType.Chest, save: true);
        Rewards.GiveNextReward(worldChest: true);
        game.PlayAlong(() => HeadlessGame.Find("Try") is { IsActive: true });
        game.Advance(2);
        game.Tap("Try");
        game.Until(() => Launch.IsShowing("PetDressUp") && Launch.IsIdle);
        // The hat was unlocked as a chest item as well, hence the last entry of Won and not a
        // single one.
        Assert.That(SceneTree.Current.FindAll<PetCostume_Ctrl>().Single().Scroll.CenterItemId, Does.EndWith(Won[^1].ID));
    }

    /// <summary>
    /// Takes the same path as the dressing room, with PetDance as the target: its scroll must be
    /// centered on the newest entry of Won.
    /// </summary>
    [Test]
    public void TheBandsTrayBeginsWithTheInstrumentThatWasWon()
    {
        using var game = new HeadlessGame();
        game.Write("RewardSchedule.json", $$"""
            { "WorldRewardTypes": [{{(int)InvType.Instrument}}], "RewardTypes": [19],
              "RewardActions": [{ "Type": {{(int)InvType.Instrument}}, "Location": "PetDance" }] }
            """);
        game.Begin();
        Rewards.GiveNextReward(worldChest: true);
        game.PlayAlong(() => HeadlessGame.Find("Try") is { IsActive: true });
        game.Advance(2);
        game.Tap("Try");
        game.Until(() => Launch.IsShowing("PetDance") && Launch.IsIdle);
        Assert.That(SceneTree.Current.FindAll<PetDance_Ctrl>().Single().Scroll.CenterItemId, Does.EndWith(Won[^1].ID));
    }

    /// <summary>
    /// Try ends at the browser of free drawings, one stop before the stickers can be used. The
    /// choice has to last until a new sheet is opened, where it shows as the selected tool.
    /// </summary>
    [Test]
    public void StickersThatWereWonAreInHandOnTheNextSheet()
    {
        using var game = new HeadlessGame();
        game.Write("RewardSchedule.json", $$"""
            { "WorldRewardTypes": [{{(int)InvType.Sticker}}], "RewardTypes": [19],
              "RewardActions": [{ "Type": {{(int)InvType.Sticker}}, "Location": "FreeDrawBrowser" }] }
            """);
        game.Begin();
        Rewards.GiveNextReward(worldChest: true);
        game.PlayAlong(() => HeadlessGame.Find("Try") is { IsActive: true });
        game.Advance(2);
        game.Tap("Try");
        game.Until(() => Launch.IsShowing("FreeDrawBrowser") && Launch.IsIdle);
        Managers.LocationManager.GetCurrentLocation<IDrawingStarter>()!.StartFreeDraw(newPage: true, "");
        game.Until(() => Launch.IsShowing("ColoringHud"));
        Assert.That(Managers.DialogManager.GetDialog<ColoringHud_Ctrl>("ColoringHud")!.SelectedTool, Is.EqualTo(ToolType.Sticker));
    }

    /// <summary>
    /// The callback given with the dust hears how the reveal ended: RewardLink here, where the
    /// child goes to its prize, and RewardContinue in the next test, where it leaves for elsewhere.
    /// </summary>
    [Test]
    public void WhoeverHasPaidHearsThatTheChildFollowsItsPrize()
    {
        using var game = new HeadlessGame();
        game.Begin();
        List<CreativityFillReturnType> heard = [];
        Rewards.AddCreativityDust(100, heard.Add);
        game.PlayAlong(() => HeadlessGame.Find("Try") is { IsActive: true });
        var reveal = Reveal!;
        // Two calls in a row act as a double tap; one answer and one arrival must come of them.
        reveal.TryItOut();
        reveal.TryItOut();
        game.Advance(8);
        Assert.That(heard, Is.EqualTo(new[] { RewardLink }));
        Assert.That(game.Logged.Count(line => line.Contains("At BookBrowser")), Is.EqualTo(1));
    }

    /// <summary>
    /// One game goes through all the moments in turn, so whatever an earlier departure left behind
    /// would disturb the later ones. NUnit runs this once for each value of the flag.
    /// </summary>
    [Test]
    public void LeavingAtAnyMomentLosesNothingAndBlocksNothing([Values] bool isMeterDestroyed)
    {
        using var game = new HeadlessGame();
        game.Begin("2");
        // Index pairs each moment with its number from 0: at the third, 2 seconds, turn is 2 and
        // three prizes must have been won.
        foreach (var (turn, moment) in Moments.Index())
        {
            List<CreativityFillReturnType> heard = [];
            Rewards.AddCreativityDust(100, heard.Add);
            PlayFor(game, moment);
            // Takes the meter away before the child leaves; the prize and the answer to the
            // callback must come through without it.
            if (isMeterDestroyed)
                Managers.DialogManager.Remove("RewardFillDialog");
            Managers.LocationManager.GoTo(Place);
            game.PlayAlong(() => heard.Count > 0 && Launch.IsIdle);
            game.Advance(2);

            Assert.That(heard, Is.EqualTo(new[] { RewardContinue }), $"after {moment} s");
            Assert.That(Won, Has.Count.EqualTo(turn + 1), $"after {moment} s");
            Assert.That(SceneTree.Current.FindAll<LiftsCanvas>(), Is.Empty, $"after {moment} s");
        }
    }

    /// <summary>
    /// The folder is copied while the chest is on stage and still closed, as a killed game would
    /// leave it. The next game must know the prize and must not hand it out again.
    /// </summary>
    [Test]
    public void APrizeIsOnTheDiskBeforeItsChestIsSeen()
    {
        InventoryKey prize;
        string killed;
        using (var game = new HeadlessGame())
        {
            game.Begin("2, 1");
            // 90 and 15 make 105: one prize, with 5 percent left in the meter, which is the 0.05
            // expected below.
            Settle(meter: 90);
            Rewards.AddCreativityDust(15);
            game.Until(() => Reveal != null);
            prize = Won.Single();
            killed = game.CopyAsKilled();
        }

        using (var game = new HeadlessGame(dataFolder: killed))
        {
            game.Begin("2, 1");
            // The tuple is built from left to right, so Won is read before OpenChest adds another
            // prize. That one is the second of the schedule, since the first is already used up.
            Assert.That((Won.Single(), Rewards.PercentFill, game.OpenChest()), Is.EqualTo((prize, 0.05f, InvType.Stamp)));
        }

        Directory.Delete(killed, recursive: true);
    }

    /// <summary>
    /// Four evenings on one folder: the chest appears, is seen again, is opened, and is gone. The
    /// meter at the end depends on where the chest came from: dust lifts 90 to 105 and leaves 5,
    /// while a chest from the street leaves the 90 untouched.
    /// </summary>
    [TestCase(false, 5, TestName = "A chest that nobody had opened when the game was closed comes first on the next evening")]
    [TestCase(true, 90, TestName = "So does one that was found in the street")]
    public void AChestThatNobodyOpened(bool isFound, int meter)
    {
        var folder = Directory.CreateTempSubdirectory("pelmora-chest-").FullName;
        InventoryKey prize = default;
        Play(game =>
        {
            // Grown-ups have answered the question that would lie over the meter on the third evening.
            NotificationManager.RecordRequestedNotificationsTimestamp();
            Settle(meter: 90);
            if (isFound)
                Rewards.GiveNextReward(worldChest: true);
            else
                Rewards.AddCreativityDust(15);
            game.Until(() => Reveal != null);
            prize = Won.Single();
        });
        // Closed once more without a tap, so the chest has to outlast a second evening too.
        Play(game =>
        {
            Assert.That(FillShown, Is.EqualTo(750), "the meter says that there is a chest");
            game.Until(() => Reveal != null);
        });
        // The game closes as soon as the chest is heard to open. The picture shown must be that of
        // the prize recorded on the first evening, not of a new one.
        Play(game =>
        {
            game.PlayAlong(() => game.Sounds.Contains("TreasureChest_Open"));
            var picture = Assets.Current.Find<Picture>(
                Managers.Inventory.GetThumbnailNameForInventory(prize.InvType, prize.ID));
            Assert.That(Reveal!.DisplayHolder.FindInChildren<BaseReward>()!.RewardSprite, Is.SameAs(picture));
        });
        // 5 percent give a width of 37.5 and 90 give 675. Won still holds a single prize, so
        // showing it did not grant it again. The cast gives null a type inside the tuple.
        Play(game =>
        {
            Assert.That(FillShown, Is.EqualTo(meter * 7.5).Within(0.5));
            Assert.That((Reveal, Won.Single(), Record.TotalRewards), Is.EqualTo(((Reward_Ctrl?)null, prize, 4)));
        });
        Directory.Delete(folder, recursive: true);

        // Runs one evening from its start to an orderly end. The end is waited for before the game
        // is disposed, so that the next evening finds the folder as a closed game leaves it.
        void Play(Action<HeadlessGame> evening)
        {
            using var game = new HeadlessGame(dataFolder: folder);
            game.Begin("2", "LabMap");
            game.Advance(1);
            evening(game);
            Lifecycle.Current.Close();
            game.Until(() => Lifecycle.Current.HasEnded);
        }
    }

    /// <summary>
    /// Three rewards given at once share one reveal, in a row that scrolls. The range catches the
    /// row on its way, and a single tap on NextButton has to end the show within four seconds.
    /// </summary>
    [Test]
    public void SeveralPrizesWanderByInARow()
    {
        using var game = new HeadlessGame();
        game.Begin("19");
        Managers.DialogManager.ShowAsync<RewardFill_Ctrl>("RewardFillDialog", "Perspective",
            loaded: meter => meter!.GiveRewards([Egg, Egg, Egg]));
        game.PlayAlong(() => game.Sounds.Contains("RewardsMore"));
        game.Advance(5);
        Assert.That(Reveal!.Row.ScrollView.Position.X, Is.InRange(0.1f, 0.4f));
        Assert.That(Reveal.Row.Content.FindAll<BaseReward>(), Has.Count.EqualTo(3));

        game.Tap("NextButton");
        game.Until(() => Reveal == null, seconds: 4);
    }

    /// <summary>
    /// Presses on without a pause; the log must show both that the presentation was shortened and
    /// that some touches were refused.
    /// </summary>
    [Test]
    public void AnImpatientChildSkipsThroughSeveralPrizes()
    {
        using var game = new HeadlessGame();
        game.Begin("19");
        Managers.DialogManager.ShowAsync<RewardFill_Ctrl>("RewardFillDialog", "Perspective",
            loaded: meter => meter!.GiveRewards([Egg, Egg, Egg]));
        game.PlayAlong(() => game.Sounds.Contains("TreasureChest_Open"));

        // The condition itself does the pressing, so a press comes each time PlayAlong asks.
        // Reveal can be null by then, which is what ends the loop.
        game.PlayAlong(() =>
        {
            Reveal?.OnNextButtonClicked();
            return Reveal == null;
        });

        Assert.That(game.Logged, Does.Contain("QuickChange").And.Contain("Ignore This Touch..."));
    }

    /// <summary>
    /// The meter's own chest must be hidden while the reveal shows one, or two would be seen, and
    /// it must be on the screen again afterwards.
    /// </summary>
    [Test]
    public void TheChestThatFliesIsThatOfTheMeter()
    {
        using var game = new HeadlessGame(640, 400);
        game.Begin("2");
        Rewards.AddCreativityDust(100);
        game.Until(() => Reveal is { IsActive: true });
        var meter = (RewardFill_Ctrl)Managers.DialogManager.GetDialog("RewardFillDialog")!;
        Assert.That(meter.ChestContainer.IsActive, Is.False, "no other one stays behind");
        game.PlayAlong(() => Reveal == null);
        Assert.That(Fingers.IsOnScreen(meter.ChestContainer), "it comes back");
    }

    [Test]
    public void TheChestLiesOverWhatALocationShows()
    {
        using var game = new HeadlessGame();
        game.Begin("19");
        var wall = new Node("Wall");
        // Gives the wall a canvas with an order of its own, as a location might have, for the
        // reveal to rise above.
        wall.Add<Canvas>().Order = 10;
        wall.Add<Image>().Color = new(0, 1, 0);
        Rewards.GiveNextReward(worldChest: true);
        game.Advance(2);
        // The color reads as hexadecimal red, green and blue, so 00FF00 is the pure green of the
        // wall.
        Assert.That(game.ColorAt(0.5f, 0.4f), Does.Not.StartWith("00FF00"));

        game.PlayAlong(() => Reveal == null);
        // The same point is green once the reveal has gone, which proves that the wall did cover
        // it and that the check above could have failed.
        Assert.That(game.ColorAt(0.5f, 0.4f), Does.StartWith("00FF00"));
    }

    /// <summary>
    /// Steps the game for the given time and taps the chest on the way if the time is long enough.
    /// It stops after the first step that reaches the end, so it may run over by part of a step.
    /// </summary>
    private static void PlayFor(HeadlessGame game, float seconds)
    {
        var end = game.App.Clock.Seconds + seconds;
        while (game.App.Clock.Seconds < end)
        {
            // True once more than 4.5 seconds have passed: of 7 seconds, when less than 2.5 are
            // left. For 4.5 seconds or fewer the limit is not above zero, so the chest stays
            // closed; in Moments the taps therefore begin with 5.2. The tap is repeated at each
            // step, and skipped while there is no reveal.
            if (end - game.App.Clock.Seconds < seconds - 4.5f)
                Reveal?.TapChest();
            game.Step();
        }
    }
}
