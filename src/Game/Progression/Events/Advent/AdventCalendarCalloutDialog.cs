namespace Pelmora.Progression.Events.Advent;

/// <summary>The way to the advent calendar. Its badge tells of a window that can be opened.</summary>
public sealed class AdventCalendarCalloutDialog : DialogController
{
    public required Node Badge { get; set; }

    public void CheckBadge() => Badge.IsSwitchedOn = Managers.EventManager.Find(AdventRewards.EventId)?.EventRewards
        .Exists(day => day.Date.IsCurrent && day.AssetRewards.Count > 0 && !day.IsComplete(AdventRewards.EventId)) == true;

    public void OnClicked() => EventSteps.HandOver(
        () => Managers.DialogManager.ShowAsync(AdventCalendarDialog.DialogName, "Dialog"),
        closing: () => Managers.SoundManager.PlaySound("Transition_Jingle"));

    protected override void OnEnter()
    {
        CheckBadge();
        EventSteps.SlideIn(this, "AdventCalendarCallout", Badge);
        Entered();
    }
}
