namespace Pelmora.World;

/// <summary>Leads to another location when it is tapped.</summary>
public sealed class Entrance : Touchable
{
    [NamesLocation] public required string Location { get; set; }

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        if (Managers.LocationManager is { IsReady: true } locations)
            locations.GoTo(Location);
    }
}
