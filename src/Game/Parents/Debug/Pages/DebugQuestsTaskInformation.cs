using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Debug.Pages;

/// <summary>A task in the list, with a button that leads it on.</summary>
public sealed class DebugQuestsTaskInformation : Component
{
    private static readonly Color Waiting = new(1, 0.92156863f, 0.015686275f, 0.3f);
    private static readonly Color UnderWay = new(0, 1, 1, 0.3f);

    private QuestInformation? _quest;
    private QuestData? _task;
    private Action<QuestInformation, QuestData>? _setStatusCallback;

    public required Text NameText { get; set; }
    public required Text StatusText { get; set; }
    public required Image StatusImage { get; set; }
    public required Text SetStatusText { get; set; }
    public required Image SetStatusImage { get; set; }

    public void Setup(QuestInformation quest, QuestData task, Action<QuestInformation, QuestData> setStatus)
    {
        (_quest, _task, _setStatusCallback, NameText.Content) = (quest, task, setStatus, task.TaskId);
        (StatusText.Content, SetStatusText.Content, SetStatusImage.Color, StatusImage.Color) = DebugTaskStates.Of(quest, task) switch
        {
            DebugTaskState.Complete => ("Complete", "Reset", new(1, 0.9f, 0.9f), new(0, 1, 0, 0.3f)),
            DebugTaskState.Unviewed => ("Complete\nOpen Dialog", "Complete", new(0.9f, 1, 1), UnderWay),
            DebugTaskState.Ready => ("Ready\nOpen Dialog", "Finish Task", new(0.9f, 1, 0.9f), Waiting),
            DebugTaskState.Delayed => ("Time Delay", "Skip Delay", new(1, 1, 0.9f), Waiting),
            DebugTaskState.InProgress => ("In Progress", "Finish Task", new(0.9f, 0.9f, 1), UnderWay),
            _ => ("Inactive", "Set Complete", new Color(0.9f, 1, 0.9f), new Color(0.5f, 0.5f, 0.5f, 0.3f)),
        };
    }

    public void ChangeStatus() => _setStatusCallback?.Invoke(_quest!, _task!);
}
