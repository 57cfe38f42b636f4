using Pelmora.Engine.Animation;

namespace Pelmora.Progression.Events.Advent;

/// <summary>A window of the advent calendar, with all that happens on its day.</summary>
public sealed class AdventDay : Component
{
    /// <summary>The id of the day in the data of the event.</summary>
    public string ID { get; set; } = "";
    public required Node OpenDoor { get; set; }
    public required Node ClosedDoor { get; set; }

    /// <summary>Plays "peek" once the window is open, and "knock" before its day.</summary>
    public required ClipPlayer Moves { get; set; }

    /// <summary>The paper around each gift, by the triggers of the presents.</summary>
    public IReadOnlyList<string> Presents { get; set; } = [];

    /// <summary>One or two gifts.</summary>
    public IReadOnlyList<Node> RewardObjects { get; set; } = [];

    /// <summary>Where each can be used.</summary>
    public List<ActivityDetails> ActivityLaunchDetails { get; set; } = [];
    public IReadOnlyList<SoundId> FirstVoiceOverIds { get; set; } = [];
    public IReadOnlyList<SoundId> SecondVoiceOverIds { get; set; } = [];

    /// <summary>None while the event does not know this day.</summary>
    public EventRewards? Rewards { get; private set; }
    public bool IsEarned { get; private set; }

    public void Setup(string eventId, EventRewards rewards)
    {
        Rewards = rewards;
        ShowDoor(isOpen: IsEarnedReward(eventId));
    }

    public bool IsEarnedReward(string eventId) => Rewards?.IsComplete(eventId) == true;

    /// <summary>Opens the window and gives what is in it, until the winter is over. Whoever calls it saves.</summary>
    /// <returns>whether anything was new</returns>
    public bool UnlockRewards(string eventId)
    {
        if (Rewards == null)
            return false;
        var isNew = !IsEarnedReward(eventId);
        ShowDoor(isOpen: true);
        if (!isNew)
            return false;
        var endOfWinter = new Date(Managers.TimeManager.LocalNow.Year + 1, 2, 1);
        foreach (var gift in Rewards.AssetRewards)
            Managers.UnlocksManager.UnlockItem(gift.Id, gift.InvType, UnlockType.Event, save: false, endOfWinter);
        SaveUtil.Events.EarnReward(Rewards.KeyIn(eventId));
        SaveUtil.Events.ReceiveReward(Rewards.KeyIn(eventId));
        return true;
    }

    public void Tap()
    {
        if (Node.FindInParents<AdventCalendarDialog>() is not { Current: { } today } calendar)
            return;
        if (today == this && !IsEarned)
        {
            calendar.SelectCurrentDay();
            return;
        }

        Moves.Play(IsEarned ? "peek" : "knock");
        Managers.SoundManager.PlaySound(IsEarned ? "Advent_Peek" : "Advent_Knock");
    }

    private void ShowDoor(bool isOpen) => (IsEarned, OpenDoor.IsSwitchedOn, ClosedDoor.IsSwitchedOn) = (isOpen, isOpen, !isOpen);
}

/// <summary>An activity, and what it finds when it comes up; empty for nothing.</summary>
public sealed class ActivityDetails
{
    [NamesLocation] public string Location { get; set; } = "";
    public string DestinationData { get; set; } = "";
    public string SelectedPageOverride { get; set; } = "";
    public string VideoFocus { get; set; } = "";

    /// <summary>In hand at the drawing table.</summary>
    public ToolType? Tool { get; set; }

    internal ActivityLaunchInfo ToLaunch()
    {
        var launch = new ActivityLaunchInfo(Location);
        Add(DestinationKey.SelectorData, DestinationData);
        Add(DestinationKey.SelectedPageOverride, SelectedPageOverride);
        Add(DestinationKey.VideoFocus, VideoFocus);
        Add(DestinationKey.DefaultTool, $"{Tool}");
        return launch;

        void Add(DestinationKey key, string value)
        {
            if (value.Length > 0)
                launch.DestinationData[key] = value;
        }
    }
}
