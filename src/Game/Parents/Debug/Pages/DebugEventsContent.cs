using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Debug.Pages;

/// <summary>Lists when the events take place. Only all of them together can be begun anew.</summary>
public sealed class DebugEventsContent : DebugContent_Controller
{
    public required Node EventListParent { get; set; }
    public required Template EventInformationPrefab { get; set; }

    public void ClearObjectives() => Managers.EventManager.ResetAllEvents();

    protected override void Initialize()
    {
        foreach (var information in Managers.DataHub.GetData<EventInformationData>()?.Events ?? [])
            EventInformationPrefab.Spawn<DebugEventsEventInformation>(EventListParent).Setup(information);
    }
}

/// <summary>An event in the list.</summary>
public sealed class DebugEventsEventInformation : Component
{
    public required Text NameText { get; set; }
    public required Text DatesText { get; set; }
    public required Image DatesImage { get; set; }

    public void Setup(EventInformation information)
    {
        NameText.Content = information.Id;
        DebugDates.Show(Managers.DataHub.GetData<EventScheduleData>()?.Schedule, information.Id, DatesText, DatesImage);
    }
}
