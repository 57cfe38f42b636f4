namespace Pelmora.Startup;

/// <summary>Fades a picture out as soon as it is there, or in, and may take its parent away when that is done.</summary>
public sealed class SplashFadeIn : Component
{
    public required Graphic FadeImage { get; set; }

    /// <summary>In seconds.</summary>
    public float FadeInTime { get; set; } = 0.5f;

    /// <summary>How far it has come, over its time from 0 to 1.</summary>
    public Curve FadeCurve { get; set; } = Curve.Linear;

    /// <summary>Fades in.</summary>
    public bool Reverse { get; set; }
    public bool DestroyOnCompletion { get; set; } = true;

    protected override void OnStart() => Run(Fade(FadeImage));

    private IEnumerator<Step> Fade(Graphic image)
    {
        var (start, target) = Reverse ? (Color.Clear, image.Color) : (image.Color, Color.Clear);
        for (var elapsed = 0f; elapsed < FadeInTime; elapsed += Clock.DeltaSeconds)
        {
            image.Color = Color.Lerp(start, target, Math.Clamp(FadeCurve.At(elapsed / FadeInTime), 0, 1));
            yield return Step.NextFrame;
        }

        image.Color = target;
        if (DestroyOnCompletion)
            Node.Parent?.Destroy();
    }
}
