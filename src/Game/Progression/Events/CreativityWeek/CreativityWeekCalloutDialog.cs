/*
 * Opens the creativity week when the callout is clicked, and names the week's type for the event
 * that the base class logs.
 */
namespace Pelmora.Progression.Events.CreativityWeek;

/// <summary>The way to the creativity week.</summary>
public sealed class CreativityWeekCalloutDialog : EventCalloutDialog
{
    protected override string AnalyticsEventName => CreativityWeekDialog.AnalyticsType;

    protected override void LaunchEvent() => Managers.DialogManager.ShowAsync("CreativityWeekDialog", "ForegroundDialog");
}
