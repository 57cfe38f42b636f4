/*
 * Shows two linked lists: a row for each event, and a row for each day of the chosen event. Rows
 * get the page's own methods as callbacks, so a touch comes back here, changes the saved rewards
 * and goes through SaveAndShow. Fillevents then builds all rows anew instead of patching them, and
 * ends in SelectEvent, which marks the chosen event and builds its days.
 */
namespace Pelmora.Parents.Debug.Pages;

/// <summary>Lists the events and their days, and earns what a day gives or takes that back.</summary>
public sealed class DebugEventsContent : DebugContent_Controller
{
    private readonly List<DebugEventsEventInformation> _events = [];
    private readonly List<DebugEventsTaskInformation> _tasks = [];

    /// <summary>The one whose days are listed; the first one while none is chosen.</summary>
    private EventInformation? _event;

    public required Node EventListParent { get; set; }
    public required Template EventInformationPrefab { get; set; }
    public required Node TaskListParent { get; set; }
    public required Template TaskInformationPrefab { get; set; }

    private static List<EventInformation> AllEvents => Managers.DataHub.GetData<EventInformationData>()?.Events ?? [];

    public void SelectEvent(EventInformation? information)
    {
        _event = information;
        // With nothing chosen the first event is shown, but _event stays null. With no events at
        // all, no row is marked and no days are listed.
        var shown = information ?? AllEvents.FirstOrDefault();
        foreach (var row in _events)
            row.SetSelected(row.ID == shown?.Id);
        DestroyRows(_tasks);
        foreach (var day in shown?.EventRewards ?? [])
            SpawnRow(TaskInformationPrefab, TaskListParent, day.Id, _tasks).Setup(shown!, day, ChangeTaskStatus);
    }

    /// <summary>Earns all days, or takes them back when the child has them all.</summary>
    public void ChangeEventStatus(EventInformation information)
    {
        // Read once before the loop, as earning or clearing days can change IsComplete. With 2 of
        // 5 days earned it is true, and all five are earned.
        var isEarned = !information.IsComplete;
        foreach (var day in information.EventRewards)
            SetEarned(information, day, isEarned);
        SaveAndShow();
    }

    public void ChangeTaskStatus(EventInformation information, EventRewards day)
    {
        SetEarned(information, day, !day.IsComplete(information.Id));
        SaveAndShow();
    }

    public void ClearObjectives()
    {
        Managers.EventManager.ResetAllEvents();
        Fillevents();
    }

    protected override void Initialize() => Fillevents();

    private static void SetEarned(EventInformation information, EventRewards day, bool isEarned)
    {
        if (isEarned)
            SaveUtil.Events.EarnReward(day.KeyIn(information.Id));
        else
            SaveUtil.Events.ForceClearReward(day.KeyIn(information.Id));
    }

    private void Fillevents()
    {
        DestroyRows(_events);
        foreach (var information in AllEvents)
            SpawnRow(EventInformationPrefab, EventListParent, information.Id, _events)
                .Setup(information, ChangeEventStatus, SelectEvent);
        // Must come after the event rows are built, since it marks one of them.
        SelectEvent(_event);
    }

    private void SaveAndShow()
    {
        EventManager.Save();
        Fillevents();
    }
}
