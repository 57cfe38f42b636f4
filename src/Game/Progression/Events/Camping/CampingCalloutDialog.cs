namespace Pelmora.Progression.Events.Camping;

/// <summary>The way to the camp, with a badge while something that was earned waits there.</summary>
public sealed class CampingCalloutDialog : DialogController
{
    public required Node Badge { get; set; }

    public void OnClicked() => EventSteps.HandOver(() => Managers.DialogManager.ShowAsync("CampingDialog", "WidthLocked"));

    /// <summary>Shows the badge when there is something new to be seen.</summary>
    public void CheckBadge() => Badge.IsSwitchedOn = Managers.EventManager.Find(CampingDialog.EventId) is { } camping
        && camping.EventRewards.Exists(day => SaveUtil.Events.UnawardedRewardIDs.Contains(day.KeyIn(camping.Id)));

    protected override void OnEnter()
    {
        CheckBadge();
        EventSteps.SlideIn(this, "CampingCallout", Badge);
        Entered();
    }
}
