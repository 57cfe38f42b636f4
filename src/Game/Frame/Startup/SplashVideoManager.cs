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

/// <summary>Fades a picture out when it appears, or in.</summary>
public sealed class SplashFadeIn : Component
{
    public Image? FadeImage { get; set; }
    public float FadeInTime { get; set; } = 1;

    /// <summary>From shares of the time to shares of the way.</summary>
    public Curve FadeCurve { get; set; } = Curve.Linear;

    /// <summary>Fades in.</summary>
    public bool Reverse { get; set; }

    /// <summary>Destroys the parent of its node when it is done.</summary>
    public bool DestroyOnCompletion { get; set; } = true;

    protected override void OnStart() => Run(Fade());

    private IEnumerator<Step> Fade()
    {
        if (FadeImage == null)
            yield break;
        var color = FadeImage.Color;
        var (from, to) = Reverse ? (Color.Clear, color) : (color, Color.Clear);
        for (var seconds = 0f; seconds < FadeInTime; seconds += App.Current.Clock.DeltaSeconds)
        {
            FadeImage.Color = Color.Lerp(from, to, Math.Clamp(FadeCurve.At(seconds / FadeInTime), 0, 1));
            yield return Step.NextFrame;
        }

        FadeImage.Color = to;
        if (DestroyOnCompletion)
            Node.Parent?.Destroy();
    }
}
