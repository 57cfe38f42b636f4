/*
 * Fills a row from an event and passes touches on to the two callbacks given to Setup, which must
 * run before a touch has an effect.
 */
namespace Pelmora.Parents.Debug.Pages;

/// <summary>An event in the list.</summary>
public sealed class DebugEventsEventInformation : DebugPlannedRow
{
    private EventInformation? _event;
    private Action<EventInformation>? _setStatusCallback;
    private Action<EventInformation>? _selectCallback;

    /// <summary>
    /// Compared by the page with the shown event's id to mark the row.
    /// </summary>
    public override string ID => _event?.Id ?? "";

    public void Setup(EventInformation information, Action<EventInformation> setStatus, Action<EventInformation> select)
    {
        (_event, _setStatusCallback, _selectCallback, NameText.Content) = (information, setStatus, select, information.Id);
        var isOn = ShowDates(Managers.DataHub.GetData<EventScheduleData>()?.Schedule);
        // Being complete goes before the dates, so a finished event that is still on reads
        // "Complete".
        StatusText.Content = information.IsComplete ? "Complete" : isOn ? "Active" : "Inactive";
        (SetStatusText.Content, SetStatusImage.Color) = (information.IsComplete ? "Reset" : "Earn\nall days", new(0.9f, 1, 0.9f));
    }

    public override void Select() => _selectCallback?.Invoke(_event!);
    public override void ChangeStatus() => _setStatusCallback?.Invoke(_event!);
}
