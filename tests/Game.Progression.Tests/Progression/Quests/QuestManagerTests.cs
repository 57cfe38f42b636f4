/*
 * Tests the quest manager with small invented quests instead of the shipped ones. The usual path
 * is to begin a game at a given time with its quests, look at the dialog so that the first task
 * starts, send a signal as an activity would, and read the outcome from Record, Manager or the
 * save file. The clock is set by hand where the pause between tasks matters. Task IDs are the
 * quest's name followed by the task's, such as "KiteOne".
 */
using Pelmora.Engine.Platform;
using static Pelmora.Content.DataFiles.QuestType;
using static Pelmora.Tests.Progression.Quests.Questing;

namespace Pelmora.Tests.Progression.Quests;

public sealed class QuestManagerTests
{
    /// <summary>
    /// Each case gives what the task waits for, the page it asks for, the news that is sent and
    /// whether this completes it.
    /// </summary>
    [TestCase(StartActivity, "", "launched", true)]
    [TestCase(StartActivity, "", "launched from the world", true)]
    [TestCase(StartActivity, "Page", "launched", false, TestName = "A launch tells nothing of the page")]
    [TestCase(StartActivityInWorld, "", "launched", false)]
    [TestCase(StartActivityInWorld, "", "launched from the world", true)]
    [TestCase(CompleteActivity, "", "launched from the world", false)]
    [TestCase(CompleteActivity, "", "completed", true)]
    [TestCase(CompleteActivity, "Page", "completed", false)]
    [TestCase(CompleteActivity, "Page", "completed with Page", true)]
    [TestCase(CompleteActivity, "Page", "completed with Other", false)]
    [TestCase(WorldObjectInteraction, "", "touched", true)]
    public void ATaskIsDoneByWhatItAsksForAndByNothingElse(QuestType type, string specifics, string news, bool isDone)
    {
        using var game = new HeadlessGame { OffersQuests = true };
        // Both tasks ask for the same thing, so the expected "KiteOne" also shows that one piece
        // of news does not complete the second task along with the first.
        game.Begin("2026-03-05T12:00",
            Quest("Kite", Task("One", type, specifics: specifics), Task("Two", type, specifics: specifics)));
        Tell();
        Assert.That(Record.UnviewedCompletedTaskIDs, Is.Empty, "it has not begun");
        LookAtDialog();
        Tell();
        Assert.That(string.Join(' ', Record.UnviewedCompletedTaskIDs), Is.EqualTo(isDone ? "KiteOne" : ""));

        void Tell()
        {
            // "Bal" is the beginning of "Ball" and must not pass for it, so names have to match as
            // a whole.
            Send("Bal");
            Send("Ball");
            // A little more than the 3 that a touch carries, so that anything held back for that
            // long has happened before the record is read.
            game.Advance(3.2f);
        }

        void Send(string name)
        {
            // Chooses the signal by the words of the news. "completed with Page" has three words,
            // the last being the page; plain "completed" falls through to the default.
            switch (news.Split(' '))
            {
                case ["launched", ..]:
                    // The flag tells whether the launch came from the world: false for "launched",
                    // true for the longer wording.
                    Signal.Send(SignalType.ActivityLaunched, name, news != "launched");
                    break;
                case ["touched"]:
                    Signal.Send(SignalType.WorldInteraction, name, 3f);
                    break;
                case [_, _, var page]:
                    Signal.Send(SignalType.SpecificActivityComplete, name, page);
                    break;
                default:
                    Signal.Send(SignalType.ActivityComplete, name);
                    break;
            }
        }
    }

    [Test]
    public void WhatWasDoneJustBeforeTheWindowIsClosedCounts()
    {
        using var game = new HeadlessGame { OffersQuests = true };
        game.Begin("2026-03-05T12:00", Quest("Kite", Task("One", WorldObjectInteraction), Task("Two", WorldObjectInteraction)));
        LookAtDialog();
        Signal.Send(SignalType.WorldInteraction, "Ball", 3f);
        // No time passes between the touch and the closing, so the task must be recorded on the
        // way out; the file is read only after the end.
        Lifecycle.Current.Close();
        game.Until(() => Lifecycle.Current.HasEnded);
        Assert.That(File.ReadAllText(Managers.SaveManager.SaveFilePath), Does.Contain("_unviewedCompletedTaskIDs\":[\"KiteOne\"]"));
    }

    /// <summary>
    /// Pairs on either side of a limit show where the next day starts. After praise at 23:00 the
    /// next task is refused at 00:59 and given at 01:00:01, so midnight alone is not enough. For
    /// 00:30 on the day after, praise at 04:59 was early enough and praise at 05:01 was not.
    /// </summary>
    [TestCase("2026-03-05T23:00", "2026-03-06T00:59", false)]
    [TestCase("2026-03-05T23:00", "2026-03-06T01:00:01", true)]
    [TestCase("2026-03-05T00:30", "2026-03-05T01:00:01", true)]
    [TestCase("2026-03-05T02:00", "2026-03-06T00:00", true)]
    [TestCase("2026-02-28T04:59", "2026-03-01T00:30", true, TestName = "Over the end of a month")]
    [TestCase("2026-02-28T05:01", "2026-03-01T00:30", false, TestName = "Too late for the night at the end of a month")]
    [TestCase("2026-03-05T12:00", "2026-03-05T03:00", false, TestName = "A journey to the west")]
    [TestCase("2031-03-05T12:00", "2026-03-05T12:00", true, TestName = "The clock was years ahead")]
    public void ThereIsOneTaskADay(string praised, string asked, bool isNext)
    {
        using var game = new HeadlessGame { OffersQuests = true };
        game.Begin(praised, Quest("Kite", Task("One"), Task("Two"), Task("Three")));
        LookAtDialog();
        Signal.Send(SignalType.ActivityComplete, "Ball");
        // Sets the time again so that the praise, given by the next look at the dialog, falls
        // exactly on the moment named in the case.
        game.App.Clock.SetUtc(Time(praised));
        LookAtDialog();
        game.App.Clock.SetUtc(Time(asked));
        // The three answers have to agree: when the next task is ready, "Two" is not delayed, and
        // the other way round.
        Assert.That((Manager.HasReadyToStartTask, Manager.DoPreventNews, Manager.Quest!.IsTaskTimeDelayed("Two")),
            Is.EqualTo((isNext, isNext, !isNext)));

        // Without the delay a task is ready at any hour, also in the cases that were refused
        // above.
        Manager.Quest.DelayTasks = false;
        Assert.That(Manager.HasReadyToStartTask, Is.True);
    }

    [Test]
    public void NoQuestStaysInTheWayOfTheNext()
    {
        using var game = new HeadlessGame { OffersQuests = true };
        var tasks = new[] { Task("One"), Task("Two"), Task("Three") };
        // The first three cannot be played: one has no tasks, one names no activity, and one needs
        // two finds but has a single place. "Held" is therefore the first that can be offered.
        game.Begin("2026-03-05T12:00", Quest("Empty"), Quest("Nameless", Task("One", activity: "")),
            Quest("Hopeless", new QuestData { TaskId = "One", Type = FindObjects, SeekObjectName = "QuestFindStar",
                SeekObjectNeeded = 2, SeekPositions = ["Here"] }),
            Quest("Held", tasks), Quest("Owed", tasks), Quest("Praised", tasks), Quest("Next", tasks));
        Assert.That(Manager.Quest?.Id, Is.EqualTo("Held"));
        Assert.That(game.ExpectWarning("is passed over"), Is.EqualTo(2));

        // A game that was closed between the sticker and the praise, and one between the praise and the sticker.
        Record.EarnSticker("Held");
        // All tasks of "Owed" are praised but its sticker was never given, so Refresh has to make
        // up for it.
        foreach (var task in tasks)
            Record.ViewCompletedTask("Owed" + task.TaskId);
        // "Praised" has had its sticker stuck in already and must not earn another.
        Record.ViewAwardedSticker("Praised");
        Manager.Refresh();
        Assert.That((Manager.Quest?.Id, string.Join(' ', Record.AwardedStickers)), Is.EqualTo(("Next", "Held Owed")));
        game.ExpectWarning("is passed over");

        Manager.ResetAllQuests();
        Manager.Refresh();
        // With the record cleared, the choice falls on "Held" again, and its first task can start.
        Assert.That((Manager.Quest?.Id, Manager.HasReadyToStartTask), Is.EqualTo(("Held", true)));
        game.ExpectWarning("is passed over");
    }

    [Test]
    public void PraiseWaitsForTheWorld()
    {
        using var game = new HeadlessGame { OffersQuests = true };
        game.Begin("2026-03-05T12:00", Quest("FTUE", Task("One"), Task("Two"), Task("Three")));
        var notifications = Managers.NotificationManager;
        // A reminder still pending, so that the test can see it withdrawn once the dialog has
        // opened.
        notifications.ScheduleNotificationInformation("PostFTUEPreCompanionQuest", Time("2026-03-07T09:00"));
        LookAtDialog();
        Signal.Send(SignalType.ActivityComplete, "Ball");
        // Away from the world the completed task only leaves a dialog waiting.
        Assert.That((Manager.WaitingToOpenDialog, Manager.HasDialogOpen), Is.EqualTo((true, false)));

        Managers.SaveManager.DeviceSave.SessionCount = 3;
        Managers.LocationManager.GoTo("World");
        // Stops at the first moment the dialog is open, so that the next check judges whether the
        // location was ready by then.
        game.Until(() => Manager.HasDialogOpen);
        Assert.That(Managers.LocationManager.IsReady, "its story does not begin behind the curtain");
        Assert.That((Manager.WaitingToOpenDialog, Manager.HasDialogOpen, IsUp("FTUEQuestCalloutDialog")),
            Is.EqualTo((false, true, true)));
        Assert.That(IsUp("LocalNotificationPermissionDialog"), Is.False, "grown-ups are asked at another time");
        Assert.That(notifications.TryGetPendingNotification("PostFTUEPreCompanionQuest", out _), Is.False, "the child knows now");
        game.GoTo(Elsewhere);
        Assert.That((Manager.HasDialogOpen, IsUp("FTUEQuestCalloutDialog")), Is.EqualTo((false, false)));

        // Only the current quest's ID opens a dialog; another name is ignored. Asked for directly,
        // it opens outside the world too.
        Manager.DisplayQuestDialog("Another");
        Assert.That(Manager.HasDialogOpen, Is.False);
        Manager.DisplayQuestDialog("FTUE");
        Assert.That(Manager.HasDialogOpen, Is.True);
    }

    private static bool IsUp(string dialog) => Managers.DialogManager.IsActiveUI(dialog);
}
