/*
 * Plays the shipped quests through their dialogs, from the story and the Play button to the
 * sticker book. Begin starts a game at a fixed time with chosen quests already done, and Show
 * opens the current quest's dialog without a walk through the world. Tests then write progress
 * into Record, let the game run and look at buttons, sounds, places and saved lists. Progress has
 * to be recorded before the dialog opens, since the dialog acts on what it finds there.
 */
using Pelmora.Engine.Interface;
using static Pelmora.Tests.Progression.Quests.Questing;

namespace Pelmora.Tests.Progression.Quests;

/// <summary>The real dialogs of the quests, and the sticker book in which each of them ends.</summary>
public sealed class QuestDialogTests
{
    /// <summary>
    /// Prefix of the task IDs of this quest, as in "ButterflyGardenPlantFlowers".
    /// </summary>
    private const string Garden = "ButterflyGarden";

    /// <summary>
    /// Looked up afresh at each use, under the name of the current quest. It is null before the
    /// dialog opens and after it has gone, and the tests wait for both.
    /// </summary>
    private static QuestDialog? Dialog =>
        Managers.DialogManager.GetActiveDialog<QuestDialog>(Manager.Quest?.Name + "QuestDialog");
    /// <summary>
    /// A button counts as shown once it has grown past half its size. The order is fixed, so both
    /// together read "Back Play". A dialog must be open.
    /// </summary>
    private static string ButtonsShown =>
        string.Join(" ", new[] { Dialog!.BackButton, Dialog.PlayButton }.Where(button => button.LocalScale.X > 0.5f)
            .Select(button => button.Name));

    [Test]
    public void TheFirstQuestTellsItsStoryAndLeadsTheChildToItsTask()
    {
        using var game = Begin();
        game.GoTo("World");
        game.Until(() => Dialog is { PlayButton.LocalScale.X: 1, BackButton.LocalScale.X: 1 });
        // The prefix leaves out the other sounds and keeps the story and the task, in the order in
        // which they were told.
        Assert.That(game.Sounds.Where(sound => sound.StartsWith("Quest_F")), Is.EqualTo(["Quest_FTUE_Story", "Quest_FindStars"]));
        Assert.That(Record.StartedTaskIDs, Is.EqualTo(["FTUEFindStars"]));
        game.Advance(30);
        // Two means the first telling and a single reminder within the 30 that have passed.
        Assert.That(game.Sounds.Count(sound => sound == "Quest_FindStars"), Is.EqualTo(2),
            "a child that only looks is told again");

        game.Tap(Dialog!.PlayButton);
        game.Advance(3);
        Assert.That((Dialog, Managers.DialogManager.IsActiveUI("FTUEQuestCalloutDialog")),
            Is.EqualTo(((QuestDialog?)null, true)));
        // The friend in the corner brings the dialog back after it has been closed.
        game.Tap("Friend");
        game.Until(() => Dialog != null);
    }

    [Test]
    public void WhoSpeaksStandsBesideTheFriendInTheCorner()
    {
        using var game = Begin();
        game.GoTo("World");
        game.Until(() => Dialog is { PlayButton.LocalScale.X: 1 });
        game.Tap(Dialog!.PlayButton);
        game.Advance(3);
        Managers.SoundManager.PlayVoiceOver("Title_Welcome", TutorialCharacter.PINK, 4);
        game.Advance(1.5f);
        Assert.That(PlaceOf("Pink"), Is.GreaterThan(PlaceOf("Progress/Reminder") + 100));

        // Gives the horizontal place on the screen, by way of the camera that shows the node's
        // canvas, so that nodes of different canvases can be compared. A missing node counts as 0,
        // so Pink fails the test by staying away while the reminder is on the screen.
        static float PlaceOf(string node) =>
            HeadlessGame.Find(node) is { } found ? found.FindInParents<Canvas>()!.ShownBy!.WorldToScreen(found.Position).X : 0;
    }

    [Test]
    public void ThePictureOfATaskAnswersAndLeadsNowhere()
    {
        using var game = Begin();
        game.GoTo("World");
        game.Until(() => Dialog is { PlayButton.LocalScale.X: 1 });
        game.Tap("Task2");
        game.Advance(1);
        game.Tap("Task1");
        game.Advance(1);
        // Task2 was tapped first and is still locked; Task1 is the current one and answers with a
        // bubble.
        Assert.That(game.Sounds.TakeLast(2), Is.EqualTo(["General_Locked_Activity", "Quest_Search_And_Find_Collect_Bubble"]));
        Assert.That(Dialog, Is.Not.Null);
    }

    [TestCase("", 5, 12.5f, TestName = "A search begins where its story does")]
    [TestCase("Street1 Street4", 5, 2.4f, TestName = "A search goes on where the nearest thing is still hidden")]
    [TestCase("Street1 Street4", 62, 2.4f, TestName = "It does so for a child who comes from the clouds, too")]
    public void TheWayToASearch(string found, float height, float x)
    {
        using var game = Begin();
        Record.StartTask("FTUEFindStars");
        // Splitting "" would give one empty name and record a find with no place;
        // RemoveEmptyEntries makes the loop do nothing instead. With places, the IDs read
        // "FTUEFindStarsStreet1" and so on.
        foreach (var place in found.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            Record.FindObject("FTUEFindStars" + place);
        // Only the height differs between the last two cases, and both have to end at 2.4.
        WorldEnvironment.CameraLocation = new(30, height, -15);
        game.GoTo("World");
        Manager.LaunchDialog();
        game.Until(() => Dialog is { PlayButton.LocalScale.X: 1 });
        game.Tap(Dialog!.PlayButton);
        // The world is already showing before the tap, so the wait also asks for the dialog to be
        // gone.
        game.Until(() => Dialog == null && Launch.IsShowing("World") && Launch.IsIdle);
        game.Advance(3);
        Assert.That(WorldEnvironment.S_World_Environment!.CameraPosition.X, Is.EqualTo(x).Within(0.5f));
    }

    [Test]
    public void TheWayBackFromAPageLeadsToTheWorldWhereThePraiseWaits()
    {
        using var game = Begin();
        // Completes and praises the tasks before the first coloring one, which makes that the task
        // to which the Play button leads.
        foreach (var task in Manager.Quest!.QuestData.TakeWhile(task => task.ActivityName != "Coloring"))
        {
            Record.CompleteTask("FTUE" + task.TaskId);
            Record.ViewCompletedTask("FTUE" + task.TaskId);
        }

        game.GoTo("World");
        game.Until(() => Dialog is { PlayButton.LocalScale.X: 1 });
        game.Tap(Dialog!.PlayButton);
        game.Until(() => Launch.IsShowing("Coloring") && Launch.IsIdle);
        Managers.LocationManager.GoBack();
        game.Until(() => !Launch.IsShowing("Coloring") && Launch.IsIdle);
        Assert.That(Managers.LocationManager.CurrentLocationName, Is.EqualTo("World"));
    }

    [TestCase("2026-12-27T23:59", "Back", "",
        TestName = "After a task the child is asked to come back, also when midnight passes meanwhile")]
    [TestCase("2026-12-28T09:00", "Back Play", "ButterflyGardenFindButterflies",
        TestName = "On the next day the next task begins")]
    public void OneTaskADay(string now, string buttons, string started)
    {
        // With FTUE done, the garden quest is the one on offer.
        using var game = Begin("FTUE");
        Record.CompleteTask(Garden + "PlantFlowers");
        // Without this the praise is still owed, and the dialog has to give it first. Either way
        // the task ends up in CompletedTaskIDs, as the last line checks.
        if (started.Length > 0)
            Record.ViewCompletedTask(Garden + "PlantFlowers");
        // The task was completed at the time set by Begin, 10:00 on the 27th, and only now does
        // the clock move on.
        game.App.Clock.SetUtc(Time(now));
        Show(game);
        game.Until(() => ButtonsShown.Length > 0);
        // Gives a second button time to grow, so that a lone Back is not judged too early.
        game.Advance(2);
        Assert.That((ButtonsShown, string.Join(' ', Record.StartedTaskIDs)), Is.EqualTo((buttons, started)));
        Assert.That(Dialog!.BackButton.LocalPosition.X, buttons == "Back" ? Is.Zero : Is.Negative, "one button stands in the middle");
        Assert.That(Record.CompletedTaskIDs, Is.EqualTo([Garden + "PlantFlowers"]));
    }

    [Test]
    public void TasksWithoutAPauseFollowEachOtherInOneTelling()
    {
        using var game = Begin();
        // Completed but not yet praised: the dialog has to praise this task and begin
        // FTUEFeedComet in the same telling, with no change of day.
        Record.CompleteTask("FTUEFindStars");
        Show(game);
        game.Until(() => ButtonsShown == "Back Play");
        Assert.That((Record.CompletedTaskIDs, Record.StartedTaskIDs),
            Is.EqualTo((new[] { "FTUEFindStars" }, new[] { "FTUEFeedComet" })));
        Assert.That((HeadlessGame.Find("Task1/Lock")!.IsActive, HeadlessGame.Find("Task3/Lock")!.IsActive),
            Is.EqualTo((false, true)));
    }

    [Test]
    public void WhatWasFoundBeforeTheGameWasClosedIsPraisedWhenTheDialogOpens()
    {
        using var game = Begin();
        Record.StartTask("FTUEFindStars");
        // Only the finds are recorded, as if the game had closed before the task was marked
        // complete, so its completion has to come from the game itself.
        foreach (var place in new[] { "Street1", "Street2", "Street4" })
            Record.FindObject("FTUEFindStars" + place);
        Show(game);
        game.Until(() => Record.CompletedTaskIDs.Contains("FTUEFindStars"));
    }

    [Test]
    public void TheLastTaskEndsInTheBookWheneverTheGameIsKilled()
    {
        using (var game = Begin())
        {
            foreach (var task in Manager.Quest!.QuestData)
                Record.CompleteTask("FTUE" + task.TaskId);
            // All tasks are complete, but the last is not yet praised, so the dialog that opens
            // has just the ending left to tell.
            foreach (var task in Manager.Quest.QuestData.SkipLast(1))
                Record.ViewCompletedTask("FTUE" + task.TaskId);
            Show(game);
            game.Advance(0.5f);
            // Checked at three moments: as the dialog opens, in the book before the sticker is
            // stuck in, and afterwards. The sticker waits in the first two, and the quest is
            // listed as completed only in the third.
            AssertNothingIsLost(game, "FTUE", "");

            game.Until(() => Launch.IsShowing("QuestScene") && Launch.IsIdle);
            game.Advance(3.5f);
            AssertNothingIsLost(game, "FTUE", "");
            game.Until(() => Record.AwardedStickers.Count == 0);
            game.Advance(0.5f);
            AssertNothingIsLost(game, "", "FTUE");
            Assert.That(game.Sounds.Count(sound => sound == "Quest_Sticker_Book_New_Sticker"), Is.EqualTo(1));
        }
    }

    [Test]
    public void EachVisitToTheBookSticksInOneStickerAndItsLeavesTurn()
    {
        using var game = Begin();
        foreach (var sticker in (string[])["ArtShow", "FTUE"])
            Record.EarnSticker(sticker);
        // The value is what still waits after each visit: ArtShow was earned first and is stuck in
        // first, which leaves FTUE, and then nothing.
        foreach (var left in (string[])["FTUE", ""])
        {
            game.GoTo("QuestScene");
            var book = HeadlessGame.Find("Book")!.Get<QuestBook>();
            game.Until(() => book.TurnPageRightButton.IsSwitchedOn);
            game.Until(() => string.Join(' ', Record.AwardedStickers) == left);
            game.Tap(book.TurnPageRightButton);
            // Asks for a second turn while the first is under way; the book must still stop at
            // page 1, where the right button is off.
            book.TurnForwardPage();
            game.Advance(2.5f);
            Assert.That((book.CurrentPage, book.TurnPageRightButton.IsSwitchedOn, book.TurnPageLeftButton.IsSwitchedOn),
                Is.EqualTo((1, false, true)));
            game.Tap(book.TurnPageLeftButton);
            game.Advance(2.5f);
            Assert.That(book.CurrentPage, Is.Zero);
            // Leaving makes the next GoTo a new visit, which sticks in the next sticker.
            game.GoTo(Elsewhere);
        }
    }

    [Test]
    public void EachPlaceInTheBookAnswers()
    {
        using var game = Begin();
        foreach (var sticker in (string[])["FTUE", "ArtShow"])
            Record.EarnSticker(sticker);
        game.GoTo("QuestScene");
        game.Until(() => Record.AwardedStickers is ["ArtShow"]);
        // The second sticker waits for the next visit, so its place still answers as an empty one.
        foreach (var slot in (string[])["Slot1", "Slot2", "Slot12"])
            game.Tap(slot);
        Assert.That(game.Sounds.TakeLast(3),
            Is.EqualTo(["Quest_Search_And_Find_Collect_Bubble", "General_Locked_Activity", "General_Locked_Activity"]));
    }

    /// <summary>
    /// Starts a game that offers quests, with the named ones already finished; without names the
    /// first quest is FTUE. The caller disposes the game.
    /// </summary>
    private static HeadlessGame Begin(params string[] done)
    {
        var game = new HeadlessGame(640, 400) { OffersQuests = true };
        game.App.Clock.SetUtc(Time("2026-12-27T10:00"));
        game.Start(Elsewhere);
        game.Until(() => Launch.IsShowing(Elsewhere) && Launch.IsIdle);
        FirstDay.Skip();
        // Has to come before Refresh, which chooses the quest by what is recorded as finished.
        foreach (var quest in done)
            Record.ViewAwardedSticker(quest);
        Manager.Refresh();
        return game;
    }

    /// <summary>
    /// Loads the general sounds and the quest's own before the launch, then waits until the dialog
    /// is up. There must be a current quest.
    /// </summary>
    private static void Show(HeadlessGame game)
    {
        foreach (var bundle in (string[])["audio/quests/general", "audio/quests/" + Manager.Quest!.AudioBundle])
            Managers.SoundManager.Run(Managers.SoundManager.LoadAudioBundle(bundle));
        game.Advance(1);
        Manager.LaunchDialog();
        game.Until(() => Dialog != null);
    }

    /// <summary>A game that goes on from what is saved now has the sticker, and offers the next quest.</summary>
    private static void AssertNothingIsLost(HeadlessGame game, string waiting, string seen)
    {
        game.Advance(0.2f);
        var killed = game.CopyAsKilled();
        var saved = File.ReadAllText(Path.Combine(killed, "GameSave", "PlayerSave.txt"));
        // The copy is deleted before anything is asserted, so a failure leaves no folder behind.
        Directory.Delete(killed, true);
        // The brackets belong to the searched text, so the lists must hold exactly this: "FTUE" is
        // looked for as ["FTUE"], and an empty ID as [].
        Assert.That(saved,
            Does.Contain($"_awardedStickers\":[{Quoted(waiting)}]").And.Contain($"_completedQuestIDs\":[{Quoted(seen)}]"));
        Assert.That(saved, Does.Contain("_unviewedCompletedTaskIDs\":[]"));
    }

    private static string Quoted(string id) => id.Length == 0 ? "" : $"\"{id}\"";
}
