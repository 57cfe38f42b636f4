namespace Pelmora.Navigation.Launching;

/// <summary>Where the child wants to go, and with whom. The launcher fills in what is missing.</summary>
public sealed class ActivityLaunchInfo
{
    public ActivityLaunchInfo(string location) => Location = location;
    public ActivityLaunchInfo(ActivityLauncherType activity) => Activity = activity;

    /// <summary>Decides the location, unless it is None.</summary>
    public ActivityLauncherType Activity { get; set; }
    public string Location { get; set; } = "";

    /// <summary>What the location is to find when it comes up.</summary>
    public Dictionary<DestinationKey, string?> DestinationData { get; set; } = [];

    /// <summary>What was touched to get there, such as "request_bubble". Without it analytics hear nothing.</summary>
    public string Source { get; set; } = "";

    /// <summary>The pet that comes along, so that the child is not asked for one.</summary>
    public string CharacterId { get; set; } = "";

    /// <summary>Told false also when the launch is refused or given up.</summary>
    public LocationChangeCallback? LocationChangeCallback { get; set; }

    /// <summary>The page or drawing to open.</summary>
    public string ContentID { get; set; } = "";
    public bool IsWorldLaunch { get; set; }

    internal void Finish(bool success) => LocationChangeCallback?.Invoke(success);
}
