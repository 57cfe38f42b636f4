namespace Pelmora.Startup;

/// <summary>Lets a grown-up try again when nothing else works.</summary>
public sealed class ErrorRecovery_Ctrl : SlidingDialog
{
    public void OnRetry() => Managers.LocationManager.GoTo("InitialSetup");
}
