/*
 * Plays the quests one after another on a clock that the test moves on by a day at a time. On a
 * day, the child goes to the world, looks at the dialog, does the current task through Do, leaves
 * and looks again, until no playable task is left. The test then notes how many tasks that day
 * completed, and at the end compares these notes and the awarded stickers with the expected order.
 * Manager and Record are shared state that the game changes, so they are read afresh at each step.
 */
using static Pelmora.Tests.Progression.Quests.Questing;

namespace Pelmora.Tests.Progression.Quests;

public sealed class QuestLifeTests
{
    /// <summary>
    /// Names the quests whose dialogs are written before the start, and is also the exact order in
    /// which the stickers have to be awarded. A change here needs the matching change in the
    /// expected list of days.
    /// </summary>
    private static readonly string[] InOrder =
        ["FTUE", "ButterflyGarden", "BirthdayParty", "RobotRescue", "Glimmerfoal2023", "CloudConcert", "SecretTreasure", "ArtShow"];

    /// <summary>These are done when the child leaves them; the others, when it has won, which their own tests do.</summary>
    private static readonly string[] DoneByLeaving = ["Coloring", "GlowColoring", "PixelColoring", "IceCreamGame", "SimonDanceGame", "PetDressUp"];

    [Test]
    public void AChildLivesThroughAllQuestsDayByDay()
    {
        using var game = new HeadlessGame(320, 200) { OffersQuests = true };
        var day = Time("2026-12-27T10:00");
        game.App.Clock.SetUtc(day);
        foreach (var quest in InOrder)
            game.WriteDialogs(quest);
        game.Start(Elsewhere);
        game.Until(() => Launch.IsShowing(Elsewhere) && Launch.IsIdle);
        FirstDay.Skip();
        FirstDay.Hatch(1);
        var quests = Managers.DataHub.GetData<QuestInformationData>()!.Quests;
        Assert.That(quests.Where(quest => quest.Id != quest.Name || quest.QuestData.Count < 3), Is.Empty, "dialogs are found by either name, and have ticks for three tasks and more");

        var days = new List<string>();
        // The clock moves on after the body has ended with its Refresh, and then Manager.Quest is
        // read again for the next day. The loop ends when there is no active quest.
        for (; Manager.Quest is { IsActive: true } quest; game.App.Clock.SetUtc(day = day.AddDays(1)))
        {
            var doneBefore = Record.CompletedTaskIDs.Count;
            for (var turns = 0; Manager.HasPlayableTask; turns++)
            {
                // Seven turns, 0 to 6, are allowed in a day. A task that cannot be completed would
                // otherwise keep this loop running without end.
                Assert.That(turns, Is.LessThan(7), () => $"{quest.Id} does not go on");
                game.GoTo("World");
                LookAtDialog();
                // Looking at the dialog can leave no current task. The turn then just leaves the
                // world and looks again.
                if (Manager.GetCurrentTask() is { } task)
                    Do(game, task);
                game.GoTo(Elsewhere);
                LookAtDialog();
            }

            days.Add($"{quest.Id} {Record.CompletedTaskIDs.Count - doneBefore}");
            Manager.Refresh();
        }

        // Days with the same quest and count fall together, so a quest that takes several days
        // with one task on each shows up once, as "ButterflyGarden 1". A day with another count
        // would add an entry and fail.
        Assert.That(string.Join(", ", days.Distinct()), Is.EqualTo(
            "FTUE 3, ButterflyGarden 1, BirthdayParty 1, RobotRescue 4, Glimmerfoal2023 1, CloudConcert 1, SecretTreasure 1, ArtShow 4"));
        Assert.That(Record.AwardedStickers, Is.EqualTo(InOrder));
    }

    /// <summary>Goes where the quest's dialog leads, and does what is asked for there.</summary>
    private static void Do(HeadlessGame game, QuestData task)
    {
        EmptyMeter();
        var place = task.Destination;
        if (place.LocationName.StartsWith("World", StringComparison.Ordinal))
        {
            // The camera's place is set before the world is left and entered again, so that the
            // arrival happens there and the scene of the quest is loaded.
            WorldEnvironment.CameraLocation = place.CameraPosition;
            game.GoTo(Elsewhere);
            game.GoTo("World");
            game.Advance(1);
            Assert.That(WorldEnvironment.SceneLoaded(place.LocationName), Is.True);
        }
        else
        {
            Managers.ActivityLauncher.LaunchActivity(new(place.LocationName)
            {
                ContentID = place.ColoringInformation.PageID,
                Activity = place.ColoringInformation.Type == ColoringType.Tracing ? ActivityLauncherType.Tracing : ActivityLauncherType.None,
                CharacterId = Managers.PetBuilder.PetsList[^1].Id,
                DestinationData = { [place.DestinationKey] = place.DestinationValue },
            });
            game.Until(() => !Launch.IsShowing("World") && Launch.IsIdle);
        }

        switch (task.Type)
        {
            case QuestType.FindObjects:
                // The hiding places can be clicked once their colliders are enabled, so the test
                // waits until as many are enabled as the task lists. It then clicks the first
                // SeekObjectNeeded of them.
                game.Until(() => Manager.WorldPosition.Count(hiding => hiding.Collider!.Enabled) == task.SeekPositions.Count);
                foreach (var hiding in task.SeekPositions.Take(task.SeekObjectNeeded))
                    Manager.FindPosition(hiding)!.OnClick();
                game.Advance(3);
                break;
            case QuestType.StartActivityInWorld:
                // As its sign does, when the child has chosen a pet.
                Managers.ActivityLauncher.LaunchActivity(new(task.ActivityName) { IsWorldLaunch = true, CharacterId = Managers.PetBuilder.PetsList[^1].Id });
                game.Until(() => Launch.IsShowing(task.ActivityName) && Launch.IsIdle);
                break;
            case QuestType.WorldObjectInteraction:
                // The wait of 3.1 is a little longer than the 3 that goes with the signal.
                Signal.Send(SignalType.WorldInteraction, task.ActivityName, 3f);
                game.Advance(3.1f);
                break;
            // The order of these cases matters: an activity in DoneByLeaving is really played and
            // left, even if the task also names specifics. For the rest, the completion signal is
            // sent by hand.
            case QuestType.CompleteActivity when DoneByLeaving.Contains(task.ActivityName):
                game.Advance(16);
                game.GoTo(Elsewhere);
                break;
            case QuestType.CompleteActivity when task.ActivitySpecifics.Length > 0:
                Signal.Send(SignalType.SpecificActivityComplete, task.ActivityName, task.ActivitySpecifics);
                break;
            case QuestType.CompleteActivity:
                Signal.Send(SignalType.ActivityComplete, task.ActivityName);
                break;
        }

        // Exactly one key may be waiting here, so a task left unviewed from an earlier turn fails
        // this as well.
        Assert.That(Record.UnviewedCompletedTaskIDs, Is.EqualTo(new[] { task.KeyIn(Manager.Quest!.Id) }), task.TaskId);
    }

    /// <summary>No chest comes between the child and its quest.</summary>
    private static void EmptyMeter()
    {
        var (rewards, record) = (Managers.RewardManager, SaveUtil.Rewards);
        (record.TotalRewards, record.LastRewardTime, record.CreativityMeter) = (20, Managers.TimeManager.UtcNow.Ticks, 0);
        // The refresh comes after the record has been changed, so that it works from the emptied
        // meter and the present time of the game's clock.
        rewards.Run(rewards.RefreshSaveData(refreshFill: true));
    }
}
