/*
 * Fills one quest row from the quest's tasks, its sticker and its schedule, and passes taps on to
 * the page that made it. Setup comes before any tap, as it stores the quest together with both
 * callbacks. The row changes no record itself, so its labels stay as they are until Setup runs
 * again.
 */
namespace Pelmora.Parents.Debug.Pages;

/// <summary>A quest in the list.</summary>
public sealed class DebugQuestsQuestInformation : DebugPlannedRow
{
    private static readonly Color Done = new(0, 1, 0, 0.3f);

    private QuestInformation? _quest;
    private Action<QuestInformation>? _setStatusCallback;
    private Action<QuestInformation>? _selectCallback;

    public override string ID => _quest?.Id ?? "";

    public void Setup(QuestInformation quest, Action<QuestInformation> setStatus, Action<QuestInformation> select)
    {
        (_quest, _setStatusCallback, _selectCallback, NameText.Content) = (quest, setStatus, select, quest.Name);
        // ShowDates looks the quest up by ID, so _quest must be set by now.
        var isOn = ShowDates(Managers.DataHub.GetData<QuestScheduleData>()?.Schedule);
        var isComplete = DebugQuestsContent.IsComplete(quest);
        (StatusText.Content, SetStatusText.Content, SetStatusImage.Color) =
            (isComplete, SaveUtil.Quests.AwardedStickers.Contains(quest.Id)) switch
            {
                (true, true) => ("Complete\nView Stickerbook", "Complete", new(0.9f, 1, 1)),
                (true, false) => ("Complete", "Reset", new(1, 0.9f, 0.9f)),
                _ => (isOn && quest.IsActive ? "Active" : "Inactive", "Complete\nEarn Sticker", new Color(0.9f, 1, 0.9f)),
            };
        StatusImage.Color = isComplete ? Done : Color.White;
    }

    /// <summary>
    /// The callback is set together with the quest, so when it is there, _quest is not null.
    /// </summary>
    public override void Select() => _selectCallback?.Invoke(_quest!);
    public override void ChangeStatus() => _setStatusCallback?.Invoke(_quest!);
}
