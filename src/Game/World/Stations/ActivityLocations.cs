namespace Pelmora.World.Stations;

/// <summary>
/// Knows where the signs of all districts stand, loaded or not, so that the child comes back to the one that it left by.
/// </summary>
public sealed class ActivityLocations : Component
{
    /// <summary>The templates by which the districts put up their signs. Their places are those in the world.</summary>
    public IReadOnlyList<Template> Signs { get; set; } = [];
    public List<ActivityTypeSet> Types { get; set; } = [];

    public List<ActivityWorldLocation> GetLocationsFromType(PetActivityType type)
    {
        if (Types.Find(set => set.ActivityType == type) is not { } found)
            Types.Add(found = new() { Name = type.ToString(), ActivityType = type });
        return found.WorldLocations;
    }

    public ActivityWorldLocation? GetNearestActivity(PetActivityType type, Vector3 position) =>
        GetLocationsFromType(type).Where(station => station.ActivityType == type)
            .MinBy(station => Vector3.Distance(position, station.Location));

    /// <summary>The nearest one as seen from the front.</summary>
    /// <param name="subId">none for any</param>
    public ActivityWorldLocation? GetActivity(string id, string? subId, Vector3 position) =>
        Types.SelectMany(set => set.WorldLocations)
            .Where(station => station.Id == id && (subId == null || station.SubId == subId))
            .MinBy(station => (station.Location - position).AsVector2().Length());

    /// <summary>Notes a sign as it stands now, in place of what was noted of it before.</summary>
    public void Register(ActivitySelector sign)
    {
        var stations = GetLocationsFromType(sign.ActivityType);
        if (stations.Find(known => known.ActivitySelectorID == sign.UniqueID) is not { } station)
            stations.Add(station = new() { ActivitySelectorID = sign.UniqueID, LocationName = sign.Node.Name });
        (station.Id, station.SubId, station.ActivityType, station.ActivitySelector) =
            (sign.Id, sign.Data, sign.ActivityType, sign);
        (station.WorldLocation, station.PetAnchorPosition) = (sign.Node.Position, sign.PetAnchor.Position);
    }

    protected override void OnCreated()
    {
        // Below a node that is switched off they are put up only to be measured.
        var yard = new Node("Measured") { IsSwitchedOn = false };
        foreach (var template in Signs)
            template.Spawn(yard);
        yard.FindAll<ActivitySelector>(evenInactive: true).ForEach(Register);
        yard.Destroy();
    }
}

/// <summary>All stations of one activity.</summary>
public sealed class ActivityTypeSet
{
    public string Name { get; set; } = "";
    public PetActivityType ActivityType { get; set; }
    public List<ActivityWorldLocation> WorldLocations { get; set; } = [];
}

/// <summary>What is known of a sign while its district is not there.</summary>
public sealed class ActivityWorldLocation
{
    public string Id { get; set; } = "";
    public string SubId { get; set; } = "";
    public string LocationName { get; set; } = "";
    public PetActivityType ActivityType { get; set; }
    public Vector3 WorldLocation { get; set; }
    public Vector3 PetAnchorPosition { get; set; }
    public string ActivitySelectorID { get; set; } = "";
    public ActivitySelector? ActivitySelector { get; set; }

    public Vector3 Location => ActivitySelector.Exists() ? ActivitySelector.Node.Position : WorldLocation;
}
