namespace Pelmora.Startup;

/// <summary>Covers the first moments with the logo, until there is a location to see.</summary>
public sealed class SplashVideoManager : ManagerBase
{
    public Node? SplashRoot { get; set; }

    public override IEnumerator<Step> RunInitialization()
    {
        ShowSpinner();
        return base.RunInitialization();
    }

    /// <summary>Takes the splash away for good.</summary>
    public void ToggleSplash()
    {
        if (SplashRoot.Exists())
            SplashRoot.Destroy();
    }

    private void ShowSpinner()
    {
        if (Managers.DialogManager is { IsInitialized: true } dialogs)
            dialogs.ShowAsync("SpinnerDialog", "Dialog");
        else
            Listen(SignalType.DialogManagerInitialized, ShowSpinnerNow);
    }

    private void ShowSpinnerNow(bool isInitialized)
    {
        StopListening(SignalType.DialogManagerInitialized, ShowSpinnerNow);
        Managers.DialogManager.ShowAsync("SpinnerDialog", "Dialog");
    }
}
