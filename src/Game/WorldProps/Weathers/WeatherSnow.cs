namespace Pelmora.WorldProps.Weathers;

/// <summary>Coloured snow.</summary>
public sealed class WeatherSnow : SwitchedWeather
{
    /// <summary>The last of them keeps some white, so that it is still snow in any colour.</summary>
    public required IReadOnlyList<Particles> Particle { get; set; }
    public required WeatherColors Min { get; set; }
    public required WeatherColors Max { get; set; }

    public override void SetNewColor(int color)
    {
        var chosen = (WeatherColor)color;
        if (!Enum.IsDefined(chosen))
            return;
        Particle.SkipLast(1).StartBetween(Min.Of(chosen), Max.Of(chosen));
        Particle.TakeLast(1).StartBetween(Color.White, Max.Of(chosen));
    }

    protected override void Begin() => Particle.Play();

    protected override void End() => Particle.Stop();
}
