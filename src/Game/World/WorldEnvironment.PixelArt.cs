namespace Pelmora.World;

// The child's pixel prints stand in the world.
public sealed partial class WorldEnvironment
{
    private static void PlacePixelArt() { }
}
