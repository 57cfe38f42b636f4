/*
 * Swaps the pictures of wall, floor and platform for a winter or a camp set, when PetWashLocation
 * calls Dress from its Initialize.
 */
namespace Pelmora.Activities.Pet.Wash;

/// <summary>Wall, floor and tub, which change with the season.</summary>
public sealed class WashRoom : Component
{
    private const float CampWallHeight = 5.6f;

    public required Sprite BackWall { get; set; }
    public required Sprite Floor { get; set; }
    public required Sprite Platform { get; set; }
    public required Picture BackWallWinterSprite { get; set; }
    public required Picture FloorWinterSprite { get; set; }
    public required Picture PlatformWinterSprite { get; set; }
    public required Picture BackWallCampSprite { get; set; }
    public required Picture FloorCampSprite { get; set; }
    public required Picture PlatformCampSprite { get; set; }

    /// <summary>The day of the advent calendar that brings the winter room.</summary>
    public string WinterDay { get; set; } = "Day19";

    /// <summary>
    /// Winter is tested first and wins when the camp theme is on too; it needs both the season and
    /// the earned day. If neither case holds, the sprites keep the pictures they have.
    /// </summary>
    public void Dress()
    {
        if (AdventRewards.IsWinter && AdventRewards.IsEarned(WinterDay))
        {
            (BackWall.Picture, Floor.Picture, Platform.Picture) = (BackWallWinterSprite, FloorWinterSprite, PlatformWinterSprite);
        }
        else if (Managers.ThemeManager.CurrentTheme is { ThemeId: "camp" })
        {
            (BackWall.Picture, Floor.Picture, Platform.Picture) = (BackWallCampSprite, FloorCampSprite, PlatformCampSprite);
            // Only the camp set moves the wall: its height becomes 5.6 whatever it was, while x
            // and z stay.
            BackWall.Node.LocalPosition = BackWall.Node.LocalPosition with { Y = CampWallHeight };
        }
    }
}
