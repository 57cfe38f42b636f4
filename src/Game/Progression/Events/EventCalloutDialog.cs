namespace Pelmora.Progression.Events;

/// <summary>The base of the small dialog in a corner of the maps that leads to an event.</summary>
public abstract class EventCalloutDialog : DialogController
{
    /// <summary>The event's name in the analytics.</summary>
    protected abstract string AnalyticsEventName { get; }

    /// <summary>Opens the event, behind the loading screen.</summary>
    protected abstract void LaunchEvent();

    public void OnClicked()
    {
        Managers.AnalyticsManager.LogEvent("event_open_button",
            new() { ["type"] = AnalyticsEventName, ["location"] = Managers.LocationManager.CurrentLocationName },
            AnalyticsFlags.ALL);
        EventSteps.HandOver(LaunchEvent);
    }

    protected override void OnEnter()
    {
        EventSteps.SlideIn(this, "EventCallout");
        Entered();
    }
}
