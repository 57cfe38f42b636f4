/*
 * Fills one task row from the state that DebugTaskStates works out, and hands quest and task back
 * to the page when the button is tapped. The button's words name what the tap will do, so they
 * must keep in step with the switch in DebugQuestsContent.ChangeTaskStatus.
 */
namespace Pelmora.Parents.Debug.Pages;

/// <summary>A task of a quest.</summary>
public sealed class DebugQuestsTaskInformation : DebugProgressRow
{
    /// <summary>
    /// Marks both Ready and Delayed, which only the words tell apart.
    /// </summary>
    private static readonly Color Waiting = new(1, 0.92156863f, 0.015686275f, 0.3f);
    private static readonly Color UnderWay = new(0, 1, 1, 0.3f);

    private QuestInformation? _quest;
    private QuestData? _task;
    private Action<QuestInformation, QuestData>? _setStatusCallback;

    /// <summary>
    /// The last arm of the switch writes out Color, which gives the whole switch its type; the bare
    /// new(...) in the other arms lean on it.
    /// </summary>
    public void Setup(QuestInformation quest, QuestData task, Action<QuestInformation, QuestData> setStatus)
    {
        (_quest, _task, _setStatusCallback, NameText.Content) = (quest, task, setStatus, task.TaskId);
        (StatusText.Content, SetStatusText.Content, SetStatusImage.Color, StatusImage.Color) =
            DebugTaskStates.Of(quest, task) switch
            {
                DebugTaskState.Complete => ("Complete", "Reset", new(1, 0.9f, 0.9f), new(0, 1, 0, 0.3f)),
                DebugTaskState.Unviewed => ("Complete\nOpen Dialog", "Complete", new(0.9f, 1, 1), UnderWay),
                DebugTaskState.Ready => ("Ready\nOpen Dialog", "Finish Task", new(0.9f, 1, 0.9f), Waiting),
                DebugTaskState.Delayed => ("Time Delay", "Skip Delay", new(1, 1, 0.9f), Waiting),
                DebugTaskState.InProgress => ("In Progress", "Finish Task", new(0.9f, 0.9f, 1), UnderWay),
                _ => ("Inactive", "Set Complete", new Color(0.9f, 1, 0.9f), new Color(0.5f, 0.5f, 0.5f, 0.3f)),
            };
    }

    public override void ChangeStatus() => _setStatusCallback?.Invoke(_quest!, _task!);
}
