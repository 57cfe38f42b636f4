namespace Pelmora.Parents.Debug.Pages;

/// <summary>What a child sees of a task.</summary>
public enum DebugTaskState
{
    Complete,

    /// <summary>Done, but the child has not been praised yet.</summary>
    Unviewed,
    Ready,

    /// <summary>The next one, which waits for its day.</summary>
    Delayed,
    Inactive,
    InProgress,
}

public static class DebugTaskStates
{
    public static DebugTaskState Of(QuestInformation quest, QuestData task) =>
        task.IsComplete(quest.Id) ? DebugTaskState.Complete
        : task.IsUnviewedComplete(quest.Id) ? DebugTaskState.Unviewed
        : quest.IsTaskReadyToStart(task.TaskId) ? DebugTaskState.Ready
        : task.IsStarted(quest.Id) ? DebugTaskState.InProgress
        : quest.IsTaskNext(task.TaskId) && quest.IsTaskTimeDelayed(task.TaskId) ? DebugTaskState.Delayed
        : DebugTaskState.Inactive;
}
