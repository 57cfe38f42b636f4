using Pelmora.Engine.Video;

namespace Pelmora.Startup;

/// <summary>Covers the first moments with the logo, until there is a location to see.</summary>
public sealed class SplashVideoManager : ManagerBase
{
    public Node? SplashRoot { get; set; }
    public Node? Logo { get; set; }

    /// <summary>Its events are bound to the three handlers below. Nobody is kept waiting for a film, though.</summary>
    public VideoPlayer? VideoPlayer { get; set; }

    public bool IsVideoDone { get; private set; }

    public override IEnumerator<Step> RunInitialization()
    {
        OnVideoEndReached();
        return base.RunInitialization();
    }

    public void OnVideoPrepared() => VideoPlayer?.Play();
    public void OnVideoError() => IsVideoDone = true;

    public void OnVideoEndReached()
    {
        IsVideoDone = true;
        Logo?.IsSwitchedOn = true;
        VideoPlayer?.Node.Destroy();
        VideoPlayer = null;
        if (Managers.DialogManager.IsInitialized)
            ShowSpinner(remove: false);
        else
            Listen(SignalType.DialogManagerInitialized, ShowSpinner);
    }

    /// <summary>Takes the splash away for good.</summary>
    public void ToggleSplash()
    {
        Logo?.IsSwitchedOn = false;
        SplashRoot?.Destroy();
        (Logo, SplashRoot) = (null, null);
    }

    private void ShowSpinner(bool remove)
    {
        if (remove)
            StopListening(SignalType.DialogManagerInitialized, ShowSpinner);
        Managers.DialogManager.ShowAsync("SpinnerDialog", "Dialog");
    }
}
