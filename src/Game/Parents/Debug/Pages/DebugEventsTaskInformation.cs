/*
 * Fills a row from one day of an event and hands both back through the callback when touched, so
 * the page knows which event the day belongs to.
 */
namespace Pelmora.Parents.Debug.Pages;

/// <summary>A day of an event.</summary>
public sealed class DebugEventsTaskInformation : DebugProgressRow
{
    private EventInformation? _event;
    private EventRewards? _task;
    private Action<EventInformation, EventRewards>? _setStatusCallback;

    public void Setup(EventInformation information, EventRewards day, Action<EventInformation, EventRewards> setStatus)
    {
        (_event, _task, _setStatusCallback, NameText.Content) = (information, day, setStatus, day.Id);
        var isEarned = day.IsComplete(information.Id);
        // The first match wins: a reward still waiting to be awarded is named before "Complete",
        // and the date counts only for a day not earned.
        StatusText.Content = SaveUtil.Events.UnawardedRewardIDs.Contains(day.KeyIn(information.Id)) ? "Earned\nOpen Dialog"
            : isEarned ? "Complete"
            : day.Date.IsCurrent ? "Active"
            : $"Opens\n{DebugDates.Write(day.Date.Year, day.Date.Month, day.Date.Day)}";
        (SetStatusText.Content, SetStatusImage.Color) = (isEarned ? "Reset" : "Earn", new(0.9f, 1, 0.9f));
    }

    public override void ChangeStatus() => _setStatusCallback?.Invoke(_event!, _task!);
}
