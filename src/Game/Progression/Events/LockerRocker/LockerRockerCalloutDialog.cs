namespace Pelmora.Progression.Events.LockerRocker;

/// <summary>The way to the locker, in a corner of the maps.</summary>
public sealed class LockerRockerCalloutDialog : DialogController
{
    /// <summary>Something was earned that the child has not seen yet.</summary>
    public required Node Badge { get; set; }

    public void OnClicked() =>
        EventSteps.HandOver(() => Managers.DialogManager.ShowAsync("LockerRockerDialog", "ForegroundDialog"), closing: () =>
        {
            Managers.SoundManager.PlaySound("LockerRocker_Transition_In");
            Managers.SoundManager.PlaySound("LockerRocker_Ambience");
        });

    public void CheckBadge() => Badge.IsSwitchedOn = SaveUtil.Events.UnawardedRewardIDs.Count > 0;

    protected override void OnEnter()
    {
        CheckBadge();
        EventSteps.SlideIn(this, "LockerRockerCallout", Badge);
        Entered();
    }
}
