/*
 * Plays the seven days of the cloakroom event, including interrupted, late and repeated visits.
 * Play starts a headless game on the test's folder, lets the test prepare the save and enters the
 * room; a second call in the same test continues from that save. A task is begun by its sign and
 * played by Do, which earns its reward. Back in the room the reward is revealed and only then
 * leaves the Unseen list. When all seven are done, the sticker is offered and leads to the quest
 * scene.
 */
using Pelmora.Activities.Arcade.Pizza;
using Pelmora.Activities.Lab.Crafting;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Progression.Events;

/// <summary>A child in the cloakroom, on the days of the event.</summary>
public sealed class RaredIveraTests
{
    private const string Room = "RaredIvera";
    private const string EventId = RaredIveraLocation.EventId;
    private static readonly DateTime FirstMorning = new(2027, 9, 1, 10, 0, 0);
    /// <summary>
    /// The position gives the day, its sign and its sounds: Laptop has index 2, so it opens two
    /// days after FirstMorning, is started by Day3 and is praised with RaredIvera_Task3Complete.
    /// </summary>
    private static readonly string[] Days = ["Locker", "LunchBox", "Laptop", "Shoe", "Bottle", "Pizza", "Backpack"];

    private string _folder = "";
    private HeadlessGame _game = null!;

    /// <summary>
    /// Read afresh each time, because the room is a new visit after every task. It is null, and so
    /// fails, while another place is showing.
    /// </summary>
    private static RaredIveraLocation Hub => Managers.LocationManager.GetCurrentLocation<RaredIveraLocation>()!;

    /// <summary>A letter for each day: locked, available, or complete.</summary>
    private static string Buttons => string.Concat(Hub.DayButtons.Select(button =>
        button.CheckMark.IsSwitchedOn ? 'c' : button.PlayButton.IsSwitchedOn ? 'a' : 'l'));

    [SetUp]
    public void Begin() => _folder = Directory.CreateTempSubdirectory("pelmora-hub-").FullName;

    [TearDown]
    public void End()
    {
        // Where a test held the game in a using block, this is a second call. The folder can go
        // only after the game.
        _game.Dispose();
        Directory.Delete(_folder, true);
    }

    [Test]
    public void TheDecoratedDoorIsPraisedBeforeItOpens()
    {
        // The locker is earned but not yet received, as if the child had just come back from
        // decorating it.
        _game = Play(FirstMorning, () => SaveUtil.Events.EarnReward(EventId + Days[0]));
        _game.Until(() => _game.Sounds.Contains("RaredIvera_Task1Complete"));
        _game.Advance(1);
        // The praise has begun, but the sound of the opening door must still be missing; it
        // follows a little later.
        Assert.That(_game.Sounds, Does.Not.Contain("LockerRocker_Transition_In"));
        _game.Until(() => _game.Sounds.Contains("LockerRocker_Transition_In"), 5);
    }

    [Test]
    public void AWeekInTheCloakroomFillsTheLocker()
    {
        // Each day is a new game on the same folder, so progress is carried by the save alone.
        for (var day = 0; day < Days.Length; day++)
        {
            using (_game = Play(FirstMorning.AddDays(day)))
            {
                // On the third day, index 2, this expects "ccallll".
                Assert.That(Buttons, Is.EqualTo(new string('c', day) + 'a' + new string('l', Days.Length - day - 1)));
                _game.Tap($"Day{day + 1}/Sign");
                Do(Days[day]);
                // Do ends in the room for most tasks, but after the pizza game and the workshop it
                // does not wait for that.
                if (!Launch.IsShowing(Room))
                    GoToRoom();
                // The list empties as the reveal ends, so this waits for the praise to be over
                // before the sounds are checked.
                _game.Until(() => Unseen.Count == 0);
                Assert.That(SaveUtil.Events.EarnedRewardIDs, Is.EqualTo(Days.Take(day + 1).Select(id => EventId + id)));
                Assert.That(_game.Sounds, Does.Contain($"RaredIvera_Task{day + 1}Complete"));
                if (day < Days.Length - 1)
                    _game.Advance(12);
                else
                    TakeSticker();
            }
        }

        // The next morning, all that the child has made is there.
        using (_game = Play(FirstMorning.AddDays(7)))
        {
            // The second material of each thing carries the drawing; a texture there shows that it
            // came back from the save.
            Assert.That((Wears(Hub.Locker.TextureRenderer, 1), Wears(Hub.Bottle.TextureRenderer, 1),
                Wears(Hub.LunchBox.TextureRenderer, 1)),
                Is.EqualTo((true, true, true)));
            Assert.That(Hub.Laptop.TextureRenderer.Node.IsActive && Hub.ShoeCraftable.IsActive && Hub.Pizza.IsActive
                && Hub.BackpackCraftable.IsActive, Is.True);
            _game.Advance(4);
            Assert.That(_game.Sounds, Does.Contain("RaredIvera_ChallengeReplay"));
        }
    }

    /// <summary>
    /// The digits are indexes into Days. With the clock back on day 0, rewards 1 and 2 are kept and
    /// the laptop is still revealed, but the buttons read "cllllll" because those days are yet to
    /// come. On day 14 the missed days 5 and 6 are open, giving "cccccaa".
    /// </summary>
    [TestCase(-1, "", "", "", "", "lllllll", TestName = "Before the first day it only hums")]
    [TestCase(0, "", "", "", "", "allllll", TestName = "On the first day it waits to be opened")]
    [TestCase(2, "012", "02", "Locker Laptop", "RaredIvera_RaredIveraTomorrow", "cccllll",
        TestName = "What was done before the game ended is shown now")]
    [TestCase(0, "012", "2", "Laptop", "RaredIvera_RaredIveraTomorrow", "cllllll",
        TestName = "A clock that is set back takes nothing away")]
    [TestCase(14, "01234", "", "", "RaredIvera_Task6", "cccccaa", TestName = "Whoever has missed days can still play them")]
    public void Coming(int day, string earned, string unseen, string revealed, string said, string buttons)
    {
        using (_game = Play(FirstMorning.AddDays(day), () => Earn(earned, unseen)))
        {
            Assert.That(Buttons, Is.EqualTo(buttons));
            _game.Until(() => Unseen.Count == 0);
            _game.Advance(15);
            // Compares the order too. "Locker Laptop" becomes Task1Complete and Task3Complete, and
            // a reward that was already received must not be praised again.
            Assert.That(_game.Sounds.Where(sound => sound.EndsWith("Complete", StringComparison.Ordinal)),
                Is.EqualTo(revealed.Split(' ', StringSplitOptions.RemoveEmptyEntries)
                    .Select(id => $"RaredIvera_Task{Array.IndexOf(Days, id) + 1}Complete")));
            if (said.Length > 0)
                Assert.That(_game.Sounds, Does.Contain(said));
            Assert.That(_game.Sounds.Contains("RaredIvera_FTUE1"), Is.EqualTo(day >= 0));
            Assert.That(_game.Sounds, Does.Not.Contain("RaredIvera_Task1Reveal"), "it sends the child to a task");
            Assert.That(SaveUtil.Quests.AwardedStickers, Is.Empty);
        }
    }

    [Test]
    public void TheFirstTaskIsToldAgainOnTheNextVisit()
    {
        // Both keys mark the introduction as heard, so the room goes straight on to the first
        // task.
        using (_game = Play(FirstMorning, () =>
        {
            foreach (var key in new[] { "RaredIvera2023FTUE1", "RaredIvera2023FTUE2" })
                SaveUtil.Misc.DataSet.SetValue(key, "TRUE");
        }))
            _game.Until(() => _game.Sounds.Contains("RaredIvera_Task1Reveal"), 10);
    }

    [Test]
    public void WhoLeavesTheStickerIsAskedAgainToTakeIt()
    {
        using (_game = Play(FirstMorning.AddDays(8), () => Earn("0123456", "")))
        {
            _game.Until(() => _game.Sounds.Contains("RaredIvera_RaredIveraEnd"));
            // Without a tap the call to take the sticker is heard once more, but not a third time
            // in this span.
            _game.Advance(40);
            Assert.That(_game.Sounds.Count(sound => sound == "RaredIvera_RaredIveraEnd"), Is.EqualTo(2));
        }
    }

    /// <summary>
    /// In the first case the last reward is still to be revealed, in the second just the sticker is
    /// missing, and in the third it was viewed earlier and must not return to AwardedStickers.
    /// </summary>
    [TestCase("6", false, true, TestName = "The last day brings the sticker")]
    [TestCase("", false, true, TestName = "Whoever has stopped right before the sticker gets it now")]
    [TestCase("6", true, false, TestName = "Nobody gets it twice")]
    public void TheEnd(string unseen, bool hasSticker, bool getsSticker)
    {
        using (_game = Play(FirstMorning.AddDays(8), () =>
        {
            Earn("0123456", unseen);
            if (hasSticker)
                SaveUtil.Quests.ViewAwardedSticker(EventId);
        }))
        {
            if (getsSticker)
                TakeSticker();
            else
                _game.Advance(15);
            Assert.That(SaveUtil.Quests.AwardedStickers, Is.EqualTo(getsSticker ? new[] { EventId } : []));
        }
    }

    [Test]
    public void WhoeverIsQuickIsNotToldWhatItHasDoneAlready()
    {
        using (_game = Play(FirstMorning))
        {
            // Opens the locker directly instead of waiting for the child to tap it.
            Hub.Locker.Open();
            _game.Until(() => _game.Sounds.Contains("RaredIvera_FTUE2"));
            _game.Tap("Day1/Sign");
            _game.Until(() => _game.Sounds.Contains("RaredIvera_Task1Color"));
            _game.Advance(8);
            // The task is under way, so the line that would send the child to it has to be
            // dropped.
            Assert.That(_game.Sounds, Does.Not.Contain("RaredIvera_Task1Reveal"));
        }
    }

    [Test]
    public void WhoeverHasNotSeenTheEndInTimeStillGetsTheSticker()
    {
        // On day 40 the sticker is given on arrival, without the tap that TakeSticker needs on day
        // 8, and the unseen last reward does not hold it up.
        using (_game = Play(FirstMorning.AddDays(40), () => Earn("0123456", "6")))
            Assert.That(SaveUtil.Quests.AwardedStickers, Is.EqualTo(new[] { EventId }));
    }

    [Test]
    public void WhoTouchesThePageBeforeThereIsAStickerIsShownTheBoxAtOnce()
    {
        using (_game = Play(FirstMorning.AddDays(4)))
        {
            _game.Tap("Day5/Sign");
            PickColor("Bottle");
            // Lets the first instructions finish, so that they are not cut off or mixed with the
            // answer to the tap.
            _game.Until(() => !Managers.SoundManager.IsSpeaking);
            _game.Tap(0.5f, 0.6f);
            _game.Advance(2);
            Assert.That(_game.Sounds, Does.Contain("Coloring_PickSticker"));
            Assert.That(Managers.OnboardingManager.IsPlaying);
        }
    }

    [TestCase(false, TestName = "A lunch box whose page was only looked at is not praised")]
    [TestCase(true, TestName = "One that was painted quickly is")]
    public void LunchBox(bool paints)
    {
        using (_game = Play(FirstMorning.AddDays(1)))
        {
            _game.Tap("Day2/Sign");
            _game.OpenPage();
            if (paints)
                _game.Drag(0.3f, new(0.4f, 0.5f), new(0.6f, 0.6f));
            _game.Press("Escape");
            _game.Reach(Room);
            // Sent when the child is back. If nothing was painted, this late signal must not earn
            // the day; if something was, it has been earned already.
            Signal.Send(SignalType.ActivityComplete, "Coloring");
            Assert.That(SaveUtil.Events.EarnedRewardIDs.Contains(EventId + "LunchBox"), Is.EqualTo(paints),
                "a page that is painted later is not for it");
        }
    }

    [Test]
    public void TheBottleKeepsItsDrawingUntilThereIsAnotherOne()
    {
        using (_game = Play(FirstMorning.AddDays(4)))
        {
            // A first drawing to compare with. It is read from the saved file, so a change on the
            // page shows as different text.
            Decorate(PutSticker);
            var first = Drawing();
            Decorate(LookOnly);
            Assert.That(Drawing(), Is.EqualTo(first));
            Decorate(PutSticker);
            Assert.That(Drawing(), Is.Not.EqualTo(first));
            // The second drawing replaced the first instead of adding a page.
            Assert.That(Managers.ArtOrganizer.FreeDrawPages, Has.Count.EqualTo(1));

            // Thrown away, it is gone from the bottle, which can be decorated anew.
            var drawing = Managers.ArtOrganizer.FreeDrawPages[0].PageId;
            _game.ThrowAway(
                () => Managers.ArtOrganizer.RemoveFromArtWorkSaveHistory(drawing, ColoringType.FreeDraw, removeFromDisk: true));
            // Leaving and returning loads the room anew, so the bottle is dressed from what is
            // saved now.
            Managers.LocationManager.GoTo(Earning.Place);
            _game.Reach(Earning.Place);
            GoToRoom();
            Assert.That(Wears(Hub.Bottle.TextureRenderer, 1), Is.False);
            Decorate(PutSticker);
            Assert.That(Wears(Hub.Bottle.TextureRenderer, 1), Is.True);
        }

        void Decorate(Action draw)
        {
            // The flag stays set while a reveal runs, so the next sign is tapped only when it is
            // cleared.
            _game.Until(() => !Hub.ActivityButtonPressed);
            _game.Tap("Day5/Sign");
            PickColor("Bottle");
            draw();
        }

        // Single also fails if a second page was left behind.
        static string Drawing() =>
            File.ReadAllText(ColoringSerialization.GetColoringSavePath(Managers.ArtOrganizer.FreeDrawPages.Single().PageId));
    }

    [Test]
    public void ABottleWithoutStickersTakesANewColor()
    {
        using (_game = Play(FirstMorning.AddDays(4)))
        {
            List<string> colors = [];
            // Two places in the row of colours, so the two rounds choose different ones.
            foreach (var x in new[] { 0.3f, 0.5f })
            {
                _game.Until(() => !Hub.ActivityButtonPressed);
                _game.Tap("Day5/Sign");
                _game.Advance(2);
                _game.Tap(x, 0.07f);
                _game.Advance(1);
                _game.Tap("BottleNext");
                _game.Reach("Coloring");
                // No sticker is put on, so any change of the bottle comes from the colour alone.
                LookOnly();
                colors.Add(ColorOf(Hub.Bottle.TextureRenderer, 0).ToHex());
            }

            Assert.That(colors, Is.Unique);
        }
    }

    [Test]
    public void ALockerWithoutStickersHasOneColor()
    {
        using (_game = Play(FirstMorning, () => SaveUtil.Misc.DataSet.SetValue("RaredIveraLockerColor2023", "FF8800")))
        {
            // The shell and both layers of the door have to agree. The save holds six digits, and
            // ToHex adds two for the opacity: FF8800 becomes FF8800FF.
            var (shell, door) = (Hub.Locker.Renderers[0], Hub.Locker.TextureRenderer);
            Assert.That(new[] { ColorOf(shell, 0), ColorOf(door, 0), ColorOf(door, 1) }.Select(color => color.ToHex()),
                Is.All.EqualTo("FF8800FF"));
        }
    }

    /// <summary>
    /// The fifth morning has both the first and the fifth sign open, so one date serves both cases.
    /// </summary>
    [TestCase("Locker", 1)]
    [TestCase("Bottle", 5)]
    public void ANewColorComesWithItsDrawing(string thing, int day)
    {
        using (_game = Play(FirstMorning.AddDays(4)))
        {
            _game.Tap($"Day{day}/Sign");
            PickColor(thing);
            PutSticker();
            var first = Color();
            Assert.That(first, Has.Length.EqualTo(6));

            // The game is closed while the child still looks for a colour.
            _game.Until(() => !Hub.ActivityButtonPressed);
            _game.Tap($"Day{day}/Sign");
            _game.Advance(2);
            // A different place in the row than PickColor uses, so the colour differs from the
            // first one.
            _game.Tap(0.3f, 0.07f);
            _game.Advance(1);
            // Trying a colour must not change the save, or a game closed here would show a new
            // colour with the old drawing.
            Assert.That(Color(), Is.EqualTo(first));
            _game.Tap(thing + "Next");
            _game.Reach("Coloring");
            PutSticker();
            Assert.That(Color(), Is.Not.EqualTo(first));
        }

        string? Color() => SaveUtil.Misc.DataSet.GetValue($"RaredIvera{thing}Color2023");
    }

    [TestCase("Locker", 1)]
    [TestCase("Bottle", 5)]
    public void TheFirstColorStaysAlsoWithoutADrawing(string thing, int day)
    {
        string chosen;
        using (_game = Play(FirstMorning.AddDays(4)))
        {
            _game.Tap($"Day{day}/Sign");
            PickColor(thing);
            // With no drawing yet, the first colour is saved as soon as the child goes on to the
            // page.
            chosen = SaveUtil.Misc.DataSet.GetValue($"RaredIvera{thing}Color2023")!;
            // Ends the game while the page is open; waiting for HasEnded lets it finish before the
            // next game uses the same folder.
            Lifecycle.Current.Close();
            _game.Until(() => Lifecycle.Current.HasEnded);
        }

        using (_game = Play(FirstMorning.AddDays(4)))
            Assert.That(ColorOf(thing == "Locker" ? Hub.Locker.TextureRenderer : Hub.Bottle.TextureRenderer, 0).ToHex(),
                Is.EqualTo(chosen + "FF"));
    }

    [Test]
    public void AThingWhoseDayIsYetToComeSaysSo()
    {
        using (_game = Play(FirstMorning))
        {
            _game.Tap(0.5f, 0.5f);
            // The check below looks at the last sound, so the room has to be silent first. It is
            // awaited twice because another line may follow after a pause.
            _game.Until(() => !Hub.PlayingSound);
            _game.Advance(4);
            _game.Until(() => !Hub.PlayingSound);
            _game.Tap("LaptopSpot/Thing");
            _game.Advance(1);
            Assert.That((Launch.IsShowing(Room), _game.Sounds.Last()), Is.EqualTo((true, "RaredIvera_LockedTask")));
        }
    }

    [Test]
    public void AChildCanLeaveInTheMiddleOfAReveal()
    {
        // Only the locker is earned, and it is still to be revealed.
        using (_game = Play(FirstMorning.AddDays(1), () => Earn("0", "0")))
        {
            _game.Advance(0.5f);
            // Proves that the reveal is really running when the child leaves; otherwise the test
            // would say nothing.
            Assert.That(Hub.ActivityButtonPressed, Is.True);
            Managers.LocationManager.GoTo(Earning.Place);
            _game.Reach(Earning.Place);
            // A reward is received when its reveal ends, not when it starts, so an interrupted one
            // stays in the list.
            Assert.That(Unseen, Is.EqualTo(new[] { EventId + "Locker" }), "it is shown again");
        }
    }

    [Test]
    public void ATaskThatWasGivenUpIsNotDoneElsewhere()
    {
        using (_game = Play(FirstMorning.AddDays(4)))
        {
            _game.Tap("Day5/Sign");
            _game.Advance(2);
            // Leaves by another way than the task's own, which has to cancel it. The drawing
            // reported afterwards then belongs to no day.
            Managers.LocationManager.GoTo("LabMap");
            _game.Reach("LabMap");
            Signal.Send(SignalType.ActivityComplete, "FreeDraw");
            Assert.That(SaveUtil.Events.EarnedRewardIDs, Is.Empty);
        }
    }

    [Test]
    public void ATaskThatCannotBeReachedGivesTheRoomBack()
    {
        using (_game = Play(FirstMorning))
        {
            // An unknown place cannot be entered. The flag has to be cleared at once, or the room
            // would take no further taps.
            Hub.LaunchActivity("Nowhere");
            Assert.That((Hub.ActivityButtonPressed, Launch.IsShowing(Room)), Is.EqualTo((false, true)));
        }
    }

    [Test]
    public void ThePhotoOnTheDoorIsTheLastOneTaken()
    {
        using (_game = Play(FirstMorning))
        {
            _game.Tap(0.5f, 0.5f);
            _game.Advance(3.5f);
            _game.Tap("PolaroidSpot/Thing");
            _game.TakeSelfie();
            _game.Reach(Room);
            // The photo is the texture of the first material here, unlike the drawings, which lie
            // on the second.
            Assert.That(Wears(HeadlessGame.Find("PolaroidSpot/Thing")!.Get<RaredIveraSelfie>().SelfieRenderer, 0), Is.True);
            Assert.That(SaveUtil.Events.EarnedRewardIDs, Is.Empty, "it is no task");
        }
    }

    [Test]
    public void TheBottleStandsAloneInTheMiddleWhileItGetsItsColor()
    {
        _game = Play(FirstMorning.AddDays(4));
        _game.Tap("Day5/Sign");
        _game.Advance(2);
        // Divides by the width to get a share of the screen. On a width of 640, the bottle has to
        // lie within about 19 of 320.
        Assert.That(Fingers.PlaceOf(Hub.Bottle.Node).X / _game.App.Get<Screen>().Size.X, Is.EqualTo(0.5f).Within(0.03f));
        Assert.That(Fingers.IsOnScreen(Hub.Locker.TextureRenderer.Node), Is.False);
    }

    [Test]
    public void ATaskThatEndsAfterMidnightCountsForItsDay()
    {
        using (_game = Play(FirstMorning))
        {
            _game.Tap("Day1/Sign");
            // Set after the task was begun, so it starts on day 0 and ends on day 1.
            _game.App.Clock.SetUtc(FirstMorning.Date.AddDays(1).AddSeconds(-1));
            Do("Locker");
            _game.Until(() => Unseen.Count == 0);
            // The locker counts as done although its day has passed, and the second day has opened
            // meanwhile: "calllll".
            Assert.That((Buttons, SaveUtil.Events.EarnedRewardIDs), Is.EqualTo(("calllll", new[] { EventId + "Locker" })));
        }
    }

    private static Color ColorOf(Drawable thing, int material) => thing.Materials[material].GetColor("_Color");
    private static bool Wears(Drawable thing, int material) => thing.Materials[material].GetTexture("_MainTex") != null;

    /// <summary>
    /// Puts the save into a state given by digits: "012" with "2" earns the first three and leaves
    /// the third to be revealed. Days that were not earned are marked as received as well, which
    /// does not complete them.
    /// </summary>
    private static void Earn(string earned, string unseen)
    {
        foreach (var (i, id) in Days.Index())
        {
            if (earned.Contains((char)('0' + i)))
                SaveUtil.Events.EarnReward(EventId + id);
            if (!unseen.Contains((char)('0' + i)))
                SaveUtil.Events.ReceiveReward(EventId + id);
        }
    }

    private void TakeSticker()
    {
        // The sticker appears only after any open reveals, so it is awaited rather than expected
        // at a fixed time.
        _game.Until(() => Hub.RewardSticker.IsActive);
        _game.Advance(2);
        Assert.That(SaveUtil.Quests.AwardedStickers, Is.Empty, "not before the child has seen it");
        _game.Tap(0.5f, 0.5f);
        // The tap awards the sticker at once; the quest scene follows.
        Assert.That(SaveUtil.Quests.AwardedStickers, Is.EqualTo(new[] { EventId }));
        _game.Reach("QuestScene");
    }

    /// <summary>
    /// Expects the choice of colours to be opening and ends on the colouring page. The tap at
    /// height 0.07 hits the row of colours.
    /// </summary>
    private void PickColor(string thing)
    {
        _game.Advance(2);
        _game.Tap(0.4f, 0.07f);
        _game.Advance(1);
        _game.Tap(thing + "Next");
        _game.Reach("Coloring");
    }

    /// <summary>
    /// Visits the colouring page and goes back without touching it, so there is no new drawing.
    /// </summary>
    private void LookOnly()
    {
        _game.Advance(1);
        _game.Press("Escape");
        _game.Reach(Room);
    }

    /// <summary>
    /// Earned but not yet received: the rewards whose reveal is still owed to the child.
    /// </summary>
    private static IReadOnlyList<string> Unseen => SaveUtil.Events.UnawardedRewardIDs;

    /// <summary>Plays the task of a day as a child does, and comes back.</summary>
    private void Do(string day)
    {
        // Expects the sign of the day to have been tapped. The shoe and the backpack share the
        // workshop and fall to the default.
        switch (day)
        {
            case "Locker" or "Bottle":
                PickColor(day);
                PutSticker();
                break;
            case "LunchBox":
                _game.ColorPage();
                _game.Reach(Room);
                break;
            case "Laptop":
                _game.SpellAndSpray();
                _game.Reach(Room);
                break;
            case "Pizza":
                _game.Reach("CosmicPizza");
                // Ends the round directly, as playing until the time is up would add nothing here.
                Managers.LocationManager.GetCurrentLocation<CosmicPizzaLocation>()!.TimeRanOut();
                break;
            default:
                _game.Reach("Crafting");
                var workshop = Managers.LocationManager.GetCurrentLocation<CraftingLocation>()!;
                // The number of steps depends on the thing that is made, so the loop runs until
                // the workshop is closing. The pause lets each step play out before the next.
                while (!workshop.IsLeaving)
                {
                    workshop.CompleteCurrentStep();
                    _game.Advance(2);
                }

                break;
        }
    }

    private void PutSticker()
    {
        // The box has to be open before its tiles can be found and tapped.
        _game.Tap("ToolBox/Show/Open");
        _game.Advance(2);
        // Takes the tile whose X is nearest to zero: of tiles at -3, 1 and 4 it would be the one
        // at 1.
        _game.Tap(Managers.DialogManager.GetDialog("ColoringToolsDialog")!.Node.FindAll<StickerModule>()
            .MinBy(tile => MathF.Abs(tile.Node.Position.X))!.Node);
        _game.Advance(2);
        _game.Press("Escape");
        _game.Reach(Room);
    }

    private void GoToRoom()
    {
        Managers.LocationManager.GoTo(Room);
        _game.Reach(Room);
    }

    /// <summary>A child who knows the game comes to the cloakroom.</summary>
    private HeadlessGame Play(DateTime now, Action? before = null)
    {
        // The field is set here already, because GoToRoom and the preparation use it before Play
        // returns.
        var game = _game = new HeadlessGame(640, 400, _folder);
        game.BeginAt(now);
        // The save exists once the game has begun, and the room reads it on entry, so the
        // preparation has to come between the two.
        before?.Invoke();
        GoToRoom();
        return game;
    }
}
