namespace Pelmora.Activities.Pet.Feed;

/// <summary>In a wider window the machines and the walls stand farther apart.</summary>
public sealed partial class PetFeedLocation
{
    private (Vector3 Treats, Vector3 Flavor, float WallX)? _narrowLayout;

    /// <summary>They keep treats on the screen.</summary>
    public required Node LeftWall { get; set; }
    public required Node RightWall { get; set; }

    /// <summary>More floor, for the widest windows.</summary>
    public required Node IPhoneXFloorGuard { get; set; }

    private void InitForScreenSize()
    {
        var narrow = _narrowLayout ??= (Treats.Node.Position, Flavor.Node.Position, RightWall.LocalPosition.X);
        var (treatsShift, wallX) = Managers.Game.ScreenType switch
        {
            ScreenAspectType.Phone => (-0.8f, 9.5f),
            ScreenAspectType.X => (-1, 10),
            _ => (0, narrow.WallX),
        };
        Flavor.Node.Position = narrow.Flavor + Vector3.UnitX * ((Managers.Game.AspectRatio - 1.33f) * 1.7f);
        Treats.Node.Position = narrow.Treats + Vector3.UnitX * treatsShift;
        (LeftWall.LocalPosition, RightWall.LocalPosition) = (new(-wallX, 0, 1), new(wallX, 0, 1));
        IPhoneXFloorGuard.IsSwitchedOn = Managers.Game.ScreenType == ScreenAspectType.X;
    }
}
