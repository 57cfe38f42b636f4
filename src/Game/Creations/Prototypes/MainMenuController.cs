/*
 * Passes the menu's buttons on to DemoGame, which opens the benches.
 */
namespace Pelmora.Creations.Prototypes;

/// <summary>The buttons of the menu.</summary>
public sealed class MainMenuController : Component
{
    public void LoadDrawDemo() => DemoGame.Inst.LoadDrawingProto();
    public void LoadPhotoDemo() => DemoGame.Inst.LoadPhotoFilterProto();
}
