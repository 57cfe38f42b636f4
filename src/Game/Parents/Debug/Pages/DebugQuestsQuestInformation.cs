using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Debug.Pages;

/// <summary>A quest in the list, with a button that leads it on.</summary>
public sealed class DebugQuestsQuestInformation : Component
{
    private static readonly Color Selected = new(0.9f, 0.9f, 1);
    private static readonly Color Done = new(0, 1, 0, 0.3f);

    private QuestInformation? _quest;
    private Action<QuestInformation>? _setStatusCallback;
    private Action<QuestInformation>? _selectCallback;

    public required Image Background { get; set; }
    public required Text NameText { get; set; }
    public required Text DatesText { get; set; }
    public required Image DatesImage { get; set; }
    public required Text StatusText { get; set; }
    public required Image StatusImage { get; set; }
    public required Text SetStatusText { get; set; }
    public required Image SetStatusImage { get; set; }
    public string ID => _quest?.Id ?? "";

    public void Setup(QuestInformation quest, Action<QuestInformation> setStatus, Action<QuestInformation> select)
    {
        (_quest, _setStatusCallback, _selectCallback, NameText.Content) = (quest, setStatus, select, quest.Name);
        var isOn = DebugDates.Show(Managers.DataHub.GetData<QuestScheduleData>()?.Schedule, quest.Id, DatesText, DatesImage);
        var isComplete = DebugQuestsContent.IsComplete(quest);
        (StatusText.Content, SetStatusText.Content, SetStatusImage.Color) = (isComplete, SaveUtil.Quests.AwardedStickers.Contains(quest.Id)) switch
        {
            (true, true) => ("Complete\nView Stickerbook", "Complete", new(0.9f, 1, 1)),
            (true, false) => ("Complete", "Reset", new(1, 0.9f, 0.9f)),
            _ => (isOn && quest.IsActive ? "Active" : "Inactive", "Complete\nEarn Sticker", new Color(0.9f, 1, 0.9f)),
        };
        StatusImage.Color = isComplete ? Done : Color.White;
    }

    public void Select() => _selectCallback?.Invoke(_quest!);
    public void ChangeStatus() => _setStatusCallback?.Invoke(_quest!);
    public void SetSelected(bool isSelected) => Background.Color = isSelected ? Selected : Color.White;
}
