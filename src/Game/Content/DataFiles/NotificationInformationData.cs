namespace Pelmora.Content.DataFiles;

/// <summary>What reminders say.</summary>
public sealed class NotificationInformationData : DataFile
{
    public List<NotificationInformation> Notifications = [];
}

/// <summary>One kind of reminder.</summary>
public sealed class NotificationInformation : BaseData
{
    [NamesText] public string Title = "";
    [NamesText] public string Body = "";

    /// <summary>Not in use: whoever sends it names the channel.</summary>
    public string Channel = "";
    public int BadgeNumber;

    /// <summary>Where a tap leads. A location that the game does not have leads to the world.</summary>
    [NamesLocation(MayBeEmpty = true)] public string DestinationLocation = "";

    /// <summary>The place in the world where a tap leads; it wins over the destination.</summary>
    public string WorldFocusPoint = "";
}
