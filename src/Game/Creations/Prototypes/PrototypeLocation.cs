namespace Pelmora.Creations.Prototypes;

/// <summary>Lets the menu and the photo bench be started by their names.</summary>
public sealed class PrototypeLocation : LocationController
{
    public override string Parent => "ColoringMap";
    public override bool ShowBars => false;

    protected override void Enter()
    {
        DemoGame.Inst.ManagersInitializationComplete();
        Entered();
    }

    protected override void Exit(bool back)
    {
        DemoGame.Inst.ReturnToMain();
        Exited();
    }
}
