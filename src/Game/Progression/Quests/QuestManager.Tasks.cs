using Pelmora.Engine.Platform;

namespace Pelmora.Progression.Quests;

// Tasks begin in the quest's dialog. Whatever the child does elsewhere ends the one that it is at.
public sealed partial class QuestManager
{
    /// <summary>What is found flies into its slot first, and only then the task ends.</summary>
    private const float SecondsUntilCollected = 2.5f;

    /// <summary>The child has done it, and still sees what comes of that.</summary>
    private QuestData? _doneTask;

    public void StartTask(string questID, string taskID)
    {
        if (_quest is { } quest && quest.Id == questID && quest.GetTask(taskID) is { } task)
        {
            if (task == quest.QuestData[0])
                Report(AnalyticsStrings.QUEST_START, questID);
            Report(AnalyticsStrings.QUEST_TASK_START, questID, task);
        }

        SaveUtil.Quests.StartTask(questID + taskID);
        Save();
        SetupTask();
        if (_quest != null
            && Managers.DialogManager.GetActiveDialog<DialogController>(_quest.Name + CalloutDialog) is IQuestCallout callout)
            callout.Refresh();
    }

    /// <param name="saveID">the quest's id and the task's behind it</param>
    public void CompleteTask(string saveID)
    {
        NoteCompleted(saveID);
        ClosePointer();
        if (IsInWorld)
            TellChild();
        else
            _openDialogWhenAvailable = true;
    }

    public void CompleteCurrentTask()
    {
        if (GetCurrentTask() is not { } task)
            return;
        if (task.Type == QuestType.FindObjects)
            _worldPositions.ForEach(position => position.Clear());
        CompleteTask(task.KeyIn(_quest!.Id));
    }

    public void CompleteActivity(string activityName) => CompleteIf(QuestType.CompleteActivity, activityName);
    public void CompleteSpecificActivity(string activityName, string specifics) =>
        CompleteIf(QuestType.CompleteActivity, activityName, specifics);

    private void NoteCompleted(string saveID)
    {
        if (_quest is { } quest && GetCurrentTask() is { } task)
            Report(AnalyticsStrings.QUEST_TASK_COMPLETE, quest.Id, task);

        // The dialog that comes now shows what the save says.
        SaveUtil.Quests.CompleteTask(saveID);
        Save();
        if (IsEverythingDone)
        {
            _waitingPets.Dismiss(except: []);
            if (_quest is { Id: FirstQuest })
                InviteBack();
        }
    }

    /// <summary>The game closes before the child could be told.</summary>
    private void KeepDoneTask()
    {
        if (_doneTask == null || GetCurrentTask() != _doneTask)
            return;
        NoteCompleted(_doneTask.KeyIn(_quest!.Id));
        Lifecycle.Current.StayOpenFor(Run(Managers.SaveManager.SaveAndMoveOn()));
    }

    private static void InviteBack() => Managers.NotificationManager.ScheduleNotificationInformation(
        "PostCompanionQuest", Managers.TimeManager.LocalNow.Date.AddDays(1).AddHours(9));

    private static void Report(string what, string questID, QuestData? task = null)
    {
        var details = new Dictionary<string, object> { ["id"] = questID };
        if (task != null)
            (details["value"], details["type"]) = (task.TaskId, task.Type.ToString());
        details["timestamp"] = Managers.TimeManager.UtcNow;
        Managers.AnalyticsManager.LogEvent(what, details, AnalyticsFlags.ALL);
    }

    private void ActivityLaunched(string activityName, bool isFromWorld)
    {
        CompleteIf(QuestType.StartActivity, activityName);
        if (isFromWorld)
            CompleteIf(QuestType.StartActivityInWorld, activityName);
    }

    private void ObjectInteraction(string activityName, float delay)
    {
        if (GetCurrentTask() is { Type: QuestType.WorldObjectInteraction } task && task.ActivityName == activityName)
            Run(CompleteLater(task, delay));
    }

    /// <summary>
    /// Each activity tells both that it is done and with which page, so a task without a page only counts the first.
    /// </summary>
    private void CompleteIf(QuestType type, string activityName, string specifics = "")
    {
        if (GetCurrentTask() is { } task && task.Type == type && task.ActivityName == activityName
            && task.ActivitySpecifics == specifics)
            CompleteTask(task.KeyIn(_quest!.Id));
    }

    private IEnumerator<Step> CompleteLater(QuestData task, float delay)
    {
        _doneTask = task;
        yield return Step.Seconds(delay);
        // The child may be on its way elsewhere, or have only just come back to what it had found before.
        yield return Step.Until(() => Managers.LocationManager.IsReady);
        _doneTask = null;
        if (GetCurrentTask() == task)
            CompleteCurrentTask();
    }

    /// <summary>A find counts from the first touch on, also when nothing on the screen shows how many there are.</summary>
    private void NoteFind(QuestWorldPosition found)
    {
        var task = GetCurrentTask();
        Managers.AnalyticsManager.LogEvent(AnalyticsStrings.QUEST_TASK_PROGRESS, new()
        {
            ["id"] = found.QuestID,
            ["value"] = found.TaskID,
            ["source"] = found.ID,
            ["progress"] = GetCollectionProgress(),
            ["total"] = task?.SeekObjectNeeded ?? 0,
            ["timestamp"] = Managers.TimeManager.UtcNow,
        }, AnalyticsFlags.ALL);
        SaveUtil.Quests.FindObject(found.QuestID + found.TaskID + found.ID);
        Save();
        if (task != null && IsCollectionComplete())
            Run(CompleteLater(task, SecondsUntilCollected));
    }
}
