namespace Pelmora.Startup;

/// <summary>Where the player lands when no other location can be loaded.</summary>
public sealed class ErrorRecoveryLocation : LocationController
{
    public override string Parent => "";

    protected override void Enter() => Managers.DialogManager.ShowAsync("ErrorRecoveryDialog", "Standard", Entered);

    protected override void Exit(bool back)
    {
        Managers.DialogManager.Hide("ErrorRecoveryDialog");
        Exited();
    }
}
