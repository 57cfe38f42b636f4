namespace Pelmora.Navigation;

/// <summary>Where the child wants to go, and with whom.</summary>
public sealed class ActivityLaunchInfo(string location)
{
    public string Location { get; set; } = location;

    /// <summary>What was touched to get there, such as "request_bubble".</summary>
    public string Source { get; set; } = "";

    /// <summary>The pet that comes along; empty for none.</summary>
    public string CharacterId { get; set; } = "";
}

/// <summary>Takes the child to an activity.</summary>
public sealed class ActivityLauncher : ManagerBase
{
    /// <summary>Empty for what is played nowhere. Asking for a journey also tells the map that a home is to be chosen.</summary>
    public string GetLocationFromActivity(PetActivityType activity)
    {
        if (activity != PetActivityType.Travel)
            return ActivityLocationMap.GetLocation(activity);
        Managers.LocationManager.SetDestinationData("ChooseHome", true);
        return "PetsMap";
    }

    public void LaunchActivity(ActivityLaunchInfo info)
    {
        if (info.Location.Length == 0)
            return;
        if (info.CharacterId.Length > 0)
            Managers.LocationManager.SetDestinationData("PetId", info.CharacterId);
        Managers.LocationManager.GoTo(info.Location);
    }
}
