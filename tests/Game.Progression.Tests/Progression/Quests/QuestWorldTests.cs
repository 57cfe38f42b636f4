/*
 * Plays the first quest in a headless world and checks what stands in the street, what a tap
 * counts for, and what outlasts a flight, a restart or an event. Arrive brings a game to the
 * street and removes the quest dialog; LookAtDialog then does that dialog's work and starts the
 * task, so the two are called in this order. Flights are made by looking at a far point and back,
 * since the places exist while the camera is near. Manager and Record come from Questing and
 * belong to the running game, so one game is disposed before another begins.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using static Pelmora.Tests.Progression.Quests.Questing;

namespace Pelmora.Tests.Progression.Quests;

/// <summary>The first quest, whose stars lie in the main street.</summary>
public sealed class QuestWorldTests
{
    /// <summary>
    /// Camera position at which the quest's places are laid out. Its counterpart (20, 62, -15) is
    /// far enough away that FindPosition answers null there.
    /// </summary>
    private static readonly Vector3 Street = new(13, 5, -15);

    /// <summary>
    /// Asked of the current world at each use, so it holds no outdated pet; while there is no world
    /// it throws.
    /// </summary>
    private static Character Comet => WorldEnvironment.S_World_Environment!.GetCharacter("CompanionComet")!;

    /// <summary>
    /// Follows one search from the first star to the last: the find is recorded in the step after
    /// the tap, its light comes within a second, and three of the four places are enough to
    /// complete the task.
    /// </summary>
    [Test]
    public void WhatIsFoundCountsAndStaysFound()
    {
        using var game = new HeadlessGame { OffersQuests = true };
        Arrive(game);
        LookAtDialog();
        game.Advance(1);
        game.Tap(HeadlessGame.Find("Street4")!.FindNode("Object")!);
        game.Step();
        // The record's entry is the text FTUEFindStars with the place's ID behind it, and the
        // collider of the place is off just as early.
        Assert.That((string.Join(' ', Record.FoundObjectIDs), IsFilled(Manager.FindPosition("Street4")!)),
            Is.EqualTo(("FTUEFindStarsStreet4", false)));
        Assert.That(game.Sounds, Does.Contain("Quest_Search_And_Find_Item_Collecting"));
        game.Advance(1);
        Assert.That((Lit(), game.Sounds.Contains("Quest_Count_1")), Is.EqualTo((1, true)));

        // Away in the middle of the search, and back.
        game.LookAt(new(20, 62, -15));
        Assert.That(Manager.FindPosition("Street4"), Is.Null);
        game.LookAt(Street);
        game.Advance(1);
        // Street4 is missing because the record outlives the places: they are there again on
        // return, but the found one is not filled.
        Assert.That(string.Join(' ', Manager.WorldPosition.Where(IsFilled).Select(place => place.ID)),
            Is.EqualTo("Street1 Street2 Street3"));

        // Nothing shows the next one.
        Managers.DialogManager.Remove("FTUEQuestCalloutDialog");
        // Street3 is clicked twice and must count once: one sound from Street4, one from Street2
        // and one from Street3 make the 3 below.
        Manager.FindPosition("Street2")!.OnClick();
        Manager.FindPosition("Street3")!.OnClick();
        Manager.FindPosition("Street3")!.OnClick();
        game.Advance(4);
        Assert.That(game.Sounds.Count(sound => sound == "Quest_Search_And_Find_Item_Collecting"), Is.EqualTo(3));
        // The last find opens the quest's dialog by itself, and the task stays unviewed until that
        // dialog has praised it.
        Assert.That((string.Join(' ', Record.UnviewedCompletedTaskIDs), Manager.HasDialogOpen),
            Is.EqualTo(("FTUEFindStars", true)));
        // Street1 was not touched, so it shows that the rest is cleared away once three are found.
        Assert.That(Manager.WorldPosition.Where(IsFilled), Is.Empty, "enough is enough");

        // A place without a collider counts as empty, not as an error.
        static bool IsFilled(QuestWorldPosition place) => place.Collider is { Enabled: true };
        static int Lit() => Enumerable.Range(1, 3).Count(slot => HeadlessGame.Find($"Slot{slot}/Found")!.IsActive);
    }

    /// <summary>
    /// The second tap lands where the star has just been, and must not reach anything behind it
    /// that opens a dialog.
    /// </summary>
    [Test]
    public void WhoTapsAStarTwiceStaysInTheStreet()
    {
        using var game = new HeadlessGame { OffersQuests = true };
        Arrive(game);
        LookAtDialog();
        game.Advance(1);
        // Measured once, before the first tap, because the star may have left its place
        // afterwards. Dividing by the screen size gives the shares from 0 to 1 that Tap takes.
        var star = Fingers.PlaceOf(HeadlessGame.Find("Street1")!.FindNode("Object")!) / game.App.Get<Screen>().Size;
        for (var tap = 0; tap < 2; tap++)
        {
            game.Tap(star.X, star.Y);
            game.Advance(0.2f);
        }

        game.Advance(1);
        Assert.That(WorldEnvironment.S_World_Environment!.IsDialogShowing, Is.False);
    }

    /// <summary>
    /// The camera leaves directly after the tap, without a second for the star to arrive, and the
    /// count must be heard all the same.
    /// </summary>
    [Test]
    public void WhatIsFoundOnTheWayOutIsCounted()
    {
        using var game = new HeadlessGame { OffersQuests = true };
        Arrive(game);
        LookAtDialog();
        game.Advance(1);
        game.Tap(HeadlessGame.Find("Street4")!.FindNode("Object")!);
        game.LookAt(new(20, 62, -15));
        game.Advance(1);
        Assert.That(game.Sounds, Does.Contain("Quest_Count_1"));
    }

    /// <summary>
    /// Two games share one data folder, the second a day later. The saved search must show its
    /// callout without opening the dialog, stay silent for five seconds, and speak its task within
    /// a minute in which nobody touches anything.
    /// </summary>
    [Test]
    public void ASearchOfAnotherDayGoesOnWithoutWordsUntilTheChildRests()
    {
        var folder = Directory.CreateTempSubdirectory("pelmora-quest-").FullName;
        // A block of its own, so that the first game is disposed before the second reads the
        // folder.
        using (var yesterday = new HeadlessGame(dataFolder: folder) { OffersQuests = true })
        {
            Arrive(yesterday);
            LookAtDialog();
            yesterday.Advance(2);
        }

        using (var game = new HeadlessGame(dataFolder: folder) { OffersQuests = true })
        {
            game.App.Clock.SetUtc(Time("2026-03-06T12:00"));
            // Starts in the world directly and not through Arrive, so that what the folder holds
            // decides what is shown.
            game.Start("World");
            game.Until(() => Managers.DialogManager.IsActiveUI("FTUEQuestCalloutDialog"));
            game.Advance(5);
            Assert.That((Manager.HasDialogOpen, game.Sounds.Contains("Quest_FindStars")), Is.EqualTo((false, false)));
            game.Until(() => game.Sounds.Contains("Quest_FindStars"), seconds: 60);
        }

        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Two rounds, because the reminder has to come back after its bubble was shown once.
    /// </summary>
    [Test]
    public void TheMagnifierShowsWhatWasFoundAndStays()
    {
        using var game = new HeadlessGame { OffersQuests = true };
        Arrive(game);
        LookAtDialog();
        for (var i = 0; i < 2; i++)
        {
            // A scale of exactly 1 means that the growing is over; the pattern is also false while
            // the node does not exist.
            game.Until(() => HeadlessGame.Find("Progress/Reminder") is { IsActive: true, LocalScale.X: 1 }, 8);
            game.Tap("Progress/Reminder");
            game.Until(() => HeadlessGame.Find("Progress/Bubble") is { IsActive: true, LocalScale.X: 1 }, 2);
        }
    }

    /// <summary>
    /// The pet of the first task is held at its place with its behavior off. A drag frees it, a new
    /// arrival puts it back, and after the last task it is left alone.
    /// </summary>
    [Test]
    public void AFriendWaitsUntilItsTaskIsOver()
    {
        using var game = new HeadlessGame { OffersQuests = true };
        Arrive(game);
        LookAtDialog();
        game.Advance(3);
        // Read while the first task runs, so that the same spot can be compared at the end, when
        // the pet must have wandered off.
        var place = Manager.Quest!.QuestData[0].Pets[0].PetPosition;
        Assert.That((Comet.IsBehaviorEnabled, Vector3.Distance(Comet.Node.Position, place) < 0.1f), Is.EqualTo((false, true)));
        Assert.That(HeadlessGame.Find("Glow")!.IsActive, Is.True);

        // The child carries it off, and comes back later.
        game.Drag(0.6f, Share(Comet), Share(Comet) + new Vector2(-0.2f, 0.1f));
        game.Advance(3);
        Assert.That((Comet.IsBehaviorEnabled, Comet.Persistence!.Enabled), Is.EqualTo((true, true)));
        game.LookAt(new(20, 62, -15));
        game.LookAt(Street);
        game.Advance(1);
        Assert.That(Vector3.Distance(Comet.Node.Position, place), Is.LessThan(0.1f));

        // The elements serve as a count. Each round completes the running task, and LookAtDialog
        // views it and starts the next; in the last round it earns the sticker instead.
        foreach (var _ in Manager.Quest.QuestData)
        {
            Manager.CompleteCurrentTask();
            LookAtDialog();
        }

        Assert.That((Comet.IsBehaviorEnabled, Comet.Persistence.Enabled), Is.EqualTo((true, true)));
        Managers.NotificationManager.TryGetPendingNotification("PostCompanionQuest", out var invitation);
        // The clock started at noon, and the invitation is due at nine the next morning.
        Assert.That(invitation?.Notification.DeliveryTime, Is.EqualTo(Time("2026-03-06T09:00")));
        game.LookAt(new(20, 62, -15));
        game.LookAt(Street);
        // Now and then it stands still by itself, to be looked at.
        game.Until(() => Comet.IsBehaviorEnabled, seconds: 6);
        Assert.That(Vector3.Distance(Comet.Node.Position, place), Is.GreaterThan(0.5f), "nobody calls it back");

        // Turns the point one unit above the pet's origin into shares of the viewport, which is
        // what Drag takes.
        static Vector2 Share(Character pet) =>
            Engine.Drawing.Camera.Main!.WorldToViewport(pet.Node.Position + Vector3.UnitY).AsVector2();
    }

    /// <summary>
    /// Takes one quest through two spells in which an event silences it. Street4 stays found across
    /// the first, so three stars return out of four; the second falls into the next task and has to
    /// take away its glow and hand as well.
    /// </summary>
    [Test]
    public void NothingIsLaidOutForAQuestThatAnEventSilences()
    {
        using var game = new HeadlessGame { OffersQuests = true };
        Arrive(game, "2027-07-01T12:00");
        LookAtDialog();
        game.Advance(1);
        Assert.That(LaidOut(), Is.EqualTo("Street1 Street2 Street3 Street4 Glow"));
        Manager.FindPosition("Street4")!.OnClick();

        FlyAroundAt(game, "2027-07-06T12:00");
        Assert.That((LaidOut(), Manager.WaitingToOpenDialog), Is.EqualTo(("", false)));
        FlyAroundAt(game, "2027-08-01T12:00");
        Assert.That(LaidOut(), Is.EqualTo("Street1 Street2 Street3 Glow"));

        Manager.CompleteCurrentTask();
        LookAtDialog();
        game.Advance(1);
        Assert.That(LaidOut(), Is.EqualTo("Glow Hand"));
        FlyAroundAt(game, "2027-08-31T12:00");
        Assert.That(LaidOut(), Is.EqualTo(""));

        // Lists the IDs of filled places first, then Glow, then Hand, so the expected texts depend
        // on this order. Array.Empty gives each conditional a type, which two bare collection
        // expressions would lack.
        static string LaidOut() => string.Join(' ', [
            .. Manager.WorldPosition.Where(place => place.Collider!.Enabled).Select(place => place.ID),
            .. HeadlessGame.Find("Glow") is { IsActive: true } ? ["Glow"] : Array.Empty<string>(),
            .. Managers.DialogManager.IsActiveUI("PointerDialog") ? ["Hand"] : Array.Empty<string>()]);
    }

    [Test]
    public void TheCornerIsNeverEmptyAfterAFlight()
    {
        using var game = new HeadlessGame { OffersQuests = true };
        Arrive(game, "2027-11-30T10:00");
        string[] corners = ["FTUEQuestCalloutDialog", "AdventCalendarCalloutDialog"];
        var shown = new List<string>();
        foreach (var time in (string[])["2027-11-30T16:00", "2027-12-01T09:00", "2027-12-01T16:00", "2028-01-01T09:00"])
        {
            FlyAroundAt(game, time);
            // Both callouts at once would read as two names joined by a plus, and neither as an
            // empty text, so either mistake fails the comparison.
            shown.Add(string.Join('+', corners.Where(Managers.DialogManager.IsActiveUI)));
        }

        Assert.That(shown, Is.EqualTo([corners[0], corners[1], corners[1], corners[0]]));
    }

    /// <summary>
    /// Compares the quest data with the chests standing in the world, so no quest has to be on
    /// offer.
    /// </summary>
    [Test]
    public void NobodyWaitsWhereTheChestOfTheDayMayStand()
    {
        using var game = new HeadlessGame();
        Arrive(game);
        var chests = SceneTree.Current.FindAll<WorldChestController>().SelectMany(world => world.Chests)
            .Select(chest => chest.Node.Position).ToList();
        // A pet is too near when the chest is less than 2.5 away in X and less than 5 in Y; Z is
        // not looked at. A difference of (2, -4, 9) counts, one of (2.5, 0, 0) does not.
        var inAChest = Managers.DataHub.GetData<QuestInformationData>()!.Quests.SelectMany(quest => quest.QuestData)
            .Where(task => task.Pets.Exists(
                pet => chests.Exists(chest => (chest - pet.PetPosition) is { X: > -2.5f and < 2.5f, Y: > -5 and < 5 })));
        // The count of four keeps the check from passing merely because no chest was found, and
        // the joined IDs name the tasks that stand in the way.
        Assert.That((chests.Count, string.Join(' ', inAChest.Select(task => task.TaskId))), Is.EqualTo((4, "")));
    }

    /// <summary>
    /// Sets the clock before the flight, because the return to the street has to happen at the new
    /// time.
    /// </summary>
    private static void FlyAroundAt(HeadlessGame game, string time)
    {
        game.App.Clock.SetUtc(Time(time));
        game.LookAt(new(20, 62, -15));
        game.LookAt(Street);
        game.Advance(1);
    }

    /// <summary>
    /// The clock and the dialog's file are set before Start, and the camera before GoTo, so that
    /// the world opens over the street. The quest's dialog is removed at the end because its
    /// replacement has no content; LookAtDialog does its work.
    /// </summary>
    private static void Arrive(HeadlessGame game, string time = "2026-03-05T12:00")
    {
        game.App.Clock.SetUtc(Time(time));
        game.Write("FTUEQuestDialog.xml", "<Node><PlainQuestDialog /></Node>");
        game.Start(Elsewhere);
        game.Until(() => Launch.IsShowing(Elsewhere) && Launch.IsIdle);
        FirstDay.Skip();
        FirstDay.Hatch(1);
        WorldEnvironment.CameraLocation = Street;
        game.GoTo("World");
        game.Advance(1);
        Managers.DialogManager.Remove("FTUEQuestDialog");
    }
}
