namespace Pelmora.Startup;

/// <summary>Where the children of a family choose who plays.</summary>
public sealed class UserSetupLocation : LocationController
{
    public override string Parent => Root;

    protected override void Enter() => Managers.DialogManager.ShowAsync("UserSetupDialog", "Standard", Entered);

    protected override void Exit(bool back)
    {
        Managers.DialogManager.Remove("UserSetupDialog");
        Exited();
    }
}
