namespace Pelmora.Frame.Startup;

/// <summary>Covers the first moments with the logo, until there is a location to see.</summary>
public sealed class SplashVideoManager : ManagerBase
{
    public Node? SplashRoot { get; set; }

    /// <summary>Takes the splash away for good.</summary>
    public void ToggleSplash()
    {
        if (SplashRoot.Exists())
            SplashRoot.Destroy();
    }
}
