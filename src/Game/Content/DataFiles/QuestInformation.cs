namespace Pelmora.Content.DataFiles;

/// <summary>A small story, told in tasks. The save knows which of them are started, done, and seen to be done.</summary>
public sealed class QuestInformation : BaseData
{
    /// <summary>
    /// Its dialogs are called so, with "QuestDialog" and "QuestCalloutDialog" behind it. The same text as the id.
    /// </summary>
    [NamesAsset<Template>(Suffix = "QuestDialog"), NamesAsset<Template>(Suffix = "QuestCalloutDialog")]
    public string Name = "";

    /// <summary>Without the "audio/quests/" before it.</summary>
    [NamesSoundBundle(Above = "audio/quests/")] public string AudioBundle = "";

    /// <summary>There is one task a day.</summary>
    public bool DelayTasks = true;
    public List<QuestData> QuestData = [];

    /// <summary>All tasks have been seen to be done, or the sticker for them is in the child's hands already.</summary>
    public bool IsComplete => !IsActive || QuestData.TrueForAll(task => task.IsComplete(Id));

    /// <summary>The sticker has yet to be earned.</summary>
    public bool IsActive => !SaveUtil.Quests.AwardedStickers.Contains(Id) && !SaveUtil.Quests.CompletedQuestIDs.Contains(Id);

    /// <summary>
    /// The next thing that the child will see in the quest's dialog is new: a task to start, or one that is done.
    /// </summary>
    public bool HasReadyToStartTask => IsActive
        && QuestData.FindIndex(task => !task.IsComplete(Id)) is var next and >= 0 && !QuestData[next].IsStarted(Id)
        && (next == 0 || HasBeenDay);

    private static bool HasBeenDay => Managers.QuestManager.HasBeenDay;

    public QuestData? GetTask(string taskID) => QuestData.Find(task => task.TaskId == taskID);

    /// <summary>What the child is at.</summary>
    public QuestData? GetCurrentTask() => QuestData.Find(task => IsTaskCurrent(task.TaskId));

    /// <summary>What the child did last.</summary>
    public QuestData? GetPreviousTask() => QuestData.TakeWhile(task => task.IsDone(Id)).LastOrDefault();

    public bool IsTaskCurrent(string taskID) =>
        PlaceOf(taskID) is var place and >= 0 && QuestData[place].IsStarted(Id) && !QuestData[place].IsDone(Id)
        && (place == 0 || QuestData[place - 1].IsDone(Id));

    /// <summary>Done, whether or not the child has been praised for it.</summary>
    public bool IsTaskComplete(string taskID) => GetTask(taskID)?.IsDone(Id) == true;
    public bool IsTaskStarted(string taskID) => GetTask(taskID)?.IsStarted(Id) == true;
    public bool IsTaskNext(string taskID) => QuestData.Find(task => !task.IsComplete(Id))?.TaskId == taskID;

    public bool IsTaskReadyToStart(string taskID) =>
        PlaceOf(taskID) is var place and >= 0 && QuestData[place].IsReadyToStart(Id)
        && (place == 0 || QuestData[place - 1].IsComplete(Id) && HasBeenDay);

    /// <summary>It is kept for another day.</summary>
    public bool IsTaskTimeDelayed(string taskID) =>
        PlaceOf(taskID) is var place and > 0 && QuestData[place].IsReadyToStart(Id) && !HasBeenDay;

    public int CollectionProgress(string taskID) => GetTask(taskID)?.CollectionProgress(Id) ?? 0;
    public bool IsCollectionComplete(string taskID) => GetTask(taskID)?.IsCollectionComplete(Id) == true;

    private int PlaceOf(string taskID) => QuestData.FindIndex(task => task.TaskId == taskID);
}
