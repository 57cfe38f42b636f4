namespace Pelmora.WorldProps.Basketball;

/// <summary>How a part of the hoop shakes when it is hit: never twice quite the same.</summary>
public sealed class Wobble
{
    private FrameTask? _routine;

    /// <summary>In seconds.</summary>
    public float TimeMin { get; set; } = 0.5f;
    public float TimeMax { get; set; } = 0.8f;
    public float IntensityMin { get; set; } = 2;
    public float IntensityMax { get; set; } = 4;

    /// <summary>The share of the intensity over the share of the time.</summary>
    public Curve Curve { get; set; } =
    new([new(0, 0), new(0.12f, 1), new(0.34f, -0.7f), new(0.56f, 0.4f), new(0.78f, -0.15f), new(1, 0)]);

    /// <summary>Begins anew. The last value that is shown is 0.</summary>
    public void Start(Component owner, Action<float> show)
    {
        _routine?.Stop();
        if (owner is { IsRunning: true, IsDestroyed: false })
            _routine = owner.Run(Shake(App.Current.Get<Chance>(), show));
    }

    private IEnumerator<Step> Shake(Chance chance, Action<float> show)
    {
        var intensity = chance.Range(IntensityMin, IntensityMax);
        yield return Step.Through(Gradually.Over(chance.Range(TimeMin, TimeMax), share => show(intensity * Curve.At(share))));
        show(0);
    }
}
