/*
 * Shows two lists, the quests and the tasks of one of them, and changes the saved quest record
 * when a row's button is tapped. The rows hold no state that lasts: a tap calls back into this
 * page, which rewrites the record, saves it, refreshes the quest manager and then spawns both
 * lists again. Only the chosen quest is kept over such a redraw. The quest rows must stand before
 * one is selected, since selecting also marks the chosen row.
 */
namespace Pelmora.Parents.Debug.Pages;

/// <summary>Lists the quests and leads each of them, and each of their tasks, through all that can become of it.</summary>
public sealed class DebugQuestsContent : DebugContent_Controller
{
    private readonly List<DebugQuestsQuestInformation> _quests = [];
    private readonly List<DebugQuestsTaskInformation> _tasks = [];

    /// <summary>The one whose tasks are listed; the first one while none is chosen.</summary>
    private QuestInformation? _quest;

    public required Node QuestListParent { get; set; }
    public required Template QuestInformationPrefab { get; set; }
    public required Node TaskListParent { get; set; }
    public required Template TaskInformationPrefab { get; set; }

    private static QuestsRecord Record => SaveUtil.Quests;
    private static List<QuestInformation> AllQuests => Managers.DataHub.GetData<QuestInformationData>()?.Quests ?? [];

    public void SelectQuest(QuestInformation? quest)
    {
        // The null is kept as it came, so a later redraw again falls back to the first quest.
        // Without any quests nothing is shown, and the loop over the tasks doesn't run.
        _quest = quest;
        var shown = quest ?? AllQuests.FirstOrDefault();
        foreach (var row in _quests)
            row.SetSelected(row.ID == shown?.Id);
        DestroyRows(_tasks);
        foreach (var task in shown?.QuestData ?? [])
            SpawnRow(TaskInformationPrefab, TaskListParent, task.TaskId, _tasks).Setup(shown!, task, ChangeTaskStatus);
    }

    /// <summary>From open to done with a new sticker, then to done, then back to open.</summary>
    public void ChangeQuestStatus(QuestInformation quest)
    {
        // Both are read before the clearing below, which would wipe out what the choice rests on.
        // An open quest gives (false, _) and ends with its tasks viewed and a sticker earned;
        // (true, true) ends with the sticker viewed; (true, false) is only cleared.
        var (wasComplete, hadNewSticker) = (IsComplete(quest), Record.AwardedStickers.Contains(quest.Id));
        foreach (var task in quest.QuestData)
            Forget(quest, task);
        Record.ForceClearQuest(quest.Id);
        if (!wasComplete || hadNewSticker)
            quest.QuestData.ForEach(task => Record.ViewCompletedTask(task.KeyIn(quest.Id)));
        if (!wasComplete)
            Record.EarnSticker(quest.Id);
        else if (hadNewSticker)
            Record.ViewAwardedSticker(quest.Id);
        SaveAndRefresh();
    }

    public void ChangeTaskStatus(QuestInformation quest, QuestData task)
    {
        var key = task.KeyIn(quest.Id);
        // Ready, InProgress and Inactive share the default branch, which completes the task
        // without viewing it, so that the next tap can find it Unviewed and view it.
        switch (DebugTaskStates.Of(quest, task))
        {
            case DebugTaskState.Complete:
                Forget(quest, task);
                Record.DebugMoveLastTaskCompletionBackDay();
                break;
            case DebugTaskState.Unviewed:
                Record.ForceClearTask(key);
                Record.ViewCompletedTask(key);
                break;
            case DebugTaskState.Delayed:
                // Nothing is completed here; the last completion is only dated a day earlier, to
                // end the wait.
                Record.DebugMoveLastTaskCompletionBackDay();
                break;
            default:
                Record.ForceClearTask(key);
                Record.CompleteTask(key);
                break;
        }

        // The sticker follows the tasks: when the tap views the last of three, the quest earns it,
        // and when one of them is reset, the quest is cleared again.
        if (IsComplete(quest))
            Record.EarnSticker(quest.Id);
        else
            Record.ForceClearQuest(quest.Id);
        SaveAndRefresh();
    }

    public void ClearObjectives()
    {
        Managers.QuestManager.ResetAllQuests();
        ShowAgain();
    }

    public void CompleteCurrentTask()
    {
        Managers.QuestManager.CompleteCurrentTask();
        CloseMenu();
    }

    public void UnlockNextTask()
    {
        Record.DebugMoveLastTaskCompletionBackDay();
        ShowAgain();
    }

    /// <summary>By its tasks alone, whatever has become of the sticker.</summary>
    internal static bool IsComplete(QuestInformation quest) => quest.QuestData.TrueForAll(task => task.IsComplete(quest.Id));

    protected override void Initialize()
    {
        FillQuests();
        SelectQuest(null);
    }

    /// <summary>
    /// Found objects are recorded apart from the task, so a FindObjects task needs both cleared to
    /// begin afresh.
    /// </summary>
    private static void Forget(QuestInformation quest, QuestData task)
    {
        var key = task.KeyIn(quest.Id);
        Record.ForceClearTask(key);
        if (task.Type == QuestType.FindObjects)
            Record.ForceClearFoundObjects(key);
    }

    private void FillQuests()
    {
        DestroyRows(_quests);
        foreach (var quest in AllQuests)
            SpawnRow(QuestInformationPrefab, QuestListParent, quest.Id, _quests).Setup(quest, ChangeQuestStatus, SelectQuest);
    }

    private void SaveAndRefresh()
    {
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Quests, force: true);
        Managers.QuestManager.Refresh();
        ShowAgain();
    }

    private void ShowAgain()
    {
        // New rows carry no selection, so the quest is selected after them.
        FillQuests();
        SelectQuest(_quest);
    }
}
