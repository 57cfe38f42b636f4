namespace Pelmora.World;

// What the world does for the things that stand in it.
public sealed partial class WorldEnvironment
{
    public void EnterCanvas(WorldCanvas canvas) => Managers.LocationManager.GoTo("BookBrowser");
    public void EnterGlowCanvas(WorldCanvas canvas) => Managers.LocationManager.GoTo("GlowBrowser");
}
