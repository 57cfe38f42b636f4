namespace Pelmora.World.Stations;

/// <summary>Knows where the ways into the activities are.</summary>
public sealed class ActivityLocations : Component
{
    public ActivityWorldLocation? GetNearestActivity(PetActivityType type, Vector3 position) => null;
    public ActivityWorldLocation? GetActivity(string id, string? subId, Vector3 position) => null;
}

public sealed class ActivityWorldLocation
{
    public Vector3 Location { get; set; }
    public Vector3 PetAnchorPosition { get; set; }
}
