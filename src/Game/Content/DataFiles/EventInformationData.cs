namespace Pelmora.Content.DataFiles;

/// <summary>What happens at events. When they take place stands in <see cref="EventScheduleData"/>.</summary>
public sealed class EventInformationData : DataFile
{
    public List<EventInformation> Events = [];
}

/// <summary>A few days or weeks in which each day brings something of its own.</summary>
public sealed class EventInformation : BaseData
{
    /// <summary>Where the event is when it has no dialog.</summary>
    [NamesLocation(MayBeEmpty = true)] public string Scene = "";
    [NamesDialog(MayBeEmpty = true)] public string Dialog = "";

    /// <summary>The way to it, in a corner of the maps.</summary>
    [NamesDialog(MayBeEmpty = true)] public string DialogCallout = "";
    [NamesSoundBundle(Above = Sounds, MayBeEmpty = true)] public string AudioBundle = "";

    /// <summary>Its days, in their order. Without a day that is today or still to come, an event does not take place.</summary>
    public List<EventRewards> EventRewards = [];

    private const string Sounds = "audio/events/";

    /// <summary>The child has earned every day.</summary>
    public bool IsComplete => EventRewards.TrueForAll(day => day.IsComplete(Id));

    /// <summary>The sounds of this event alone.</summary>
    public string SoundBundle => Sounds + AudioBundle;
}

/// <summary>A day of an event, and what it gives.</summary>
public sealed class EventRewards : BaseData
{
    /// <summary>To have played any of these earns the day.</summary>
    public List<string> ActivityNames = [];

    /// <summary>What an event with a location of its own begins on this day.</summary>
    public string ActivityLaunchData = "";

    /// <summary>The day has begun from its midnight on, and stays open.</summary>
    public Date Date = new();
    public List<EventAssetReward> AssetRewards = [];

    /// <summary>Under this the save remembers the day.</summary>
    public string KeyIn(string eventId) => eventId + Id;

    public bool IsComplete(string eventId) => SaveUtil.Events.EarnedRewardIDs.Contains(KeyIn(eventId));

    /// <summary>Gives the child the items of the day for good.</summary>
    public void Unlock()
    {
        foreach (var item in AssetRewards)
            Managers.UnlocksManager.UnlockItem(item.Id, item.InvType, UnlockType.Event, save: true);
    }
}

/// <summary>An item that a day gives.</summary>
public sealed class EventAssetReward
{
    [NamesItem(nameof(InvType))] public string Id = "";
    public InvType InvType;
}
