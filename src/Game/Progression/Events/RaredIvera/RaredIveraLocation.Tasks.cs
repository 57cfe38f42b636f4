namespace Pelmora.Progression.Events.RaredIvera;

// The tasks of the days. Some begin in the room itself, the others are played elsewhere.
public sealed partial class RaredIveraLocation
{
    private EventRewards? _currentEventReward;

    /// <summary>A task begins or something is revealed; what else is tapped has to wait.</summary>
    public bool ActivityButtonPressed { get; private set; }

    /// <summary>Gone while a task needs the whole picture.</summary>
    public required Node DayRow { get; set; }

    public void ActivateActivityButton(RaredIveraButtonData data)
    {
        if (data.DayNumber - 1 < Rewards.Count)
            Begin(Rewards[data.DayNumber - 1]);
    }

    /// <summary>A touch on a thing begins its task, or tells that its day is yet to come.</summary>
    public void TouchThing(string rewardId)
    {
        if (Rewards.FirstOrDefault(day => day.Id == rewardId) is { Date.IsCurrent: false })
            SayLocked();
        else
            LaunchActivityID(rewardId);
    }

    /// <summary>Does nothing before that day has begun.</summary>
    public void LaunchActivityID(string rewardId)
    {
        if (Rewards.FirstOrDefault(day => day.Id == rewardId && day.Date.IsCurrent) is { } found)
            Begin(found);
    }

    /// <param name="data">something in this room, or a location, and behind a comma what is wanted there</param>
    public void LaunchActivity(string data)
    {
        if (ActivityButtonPressed)
            return;
        ActivityButtonPressed = true;
        Managers.EventManager.LaunchEventActivity(_currentEventReward?.Id ?? "");
        switch (data)
        {
            case "Locker":
                DayRow.IsSwitchedOn = false;
                Locker.UpdateVisuals();
                break;
            case "Bottle":
                DayRow.IsSwitchedOn = false;
                Locker.Operable = false;
                Locker.FrameWaterBottle();
                Bottle.UpdateVisuals();
                break;
            case "LunchBox":
                LunchBox.UpdateVisuals();
                break;
            case "Laptop":
                Laptop.UpdateVisuals();
                break;
            default:
                var parts = data.Split(',');
                var info = new ActivityLaunchInfo(parts[0]) { Source = "Event" };
                if (parts.Length > 1)
                {
                    info.DestinationData[DestinationKey.SelectorData] = parts[1];
                    info.DestinationData[DestinationKey.SelectedPageOverride] = parts[1];
                    info.DestinationData[DestinationKey.MiscSaveTo] = parts[1];
                }

                GoAndPlay(info);
                break;
        }
    }

    /// <summary>Leaves for an activity. When that cannot be reached, the room can be used again.</summary>
    internal void GoAndPlay(ActivityLaunchInfo info)
    {
        info.LocationChangeCallback += success =>
        {
            if (success || IsDestroyed)
                return;
            Managers.EventManager.ForgetLaunch();
            ActivityButtonPressed = false;
            Locker.Operable = DayRow.IsSwitchedOn = true;
            HidesWayBack = false;
        };
        Managers.ActivityLauncher.LaunchActivity(info);
    }

    private void Begin(EventRewards day)
    {
        _currentEventReward = day;
        LaunchActivity(day.ActivityLaunchData);
    }
}
