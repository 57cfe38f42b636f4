namespace Pelmora.WorldProps.Weathers;

/// <summary>Coloured rain, with a few last drops when it stops.</summary>
public sealed class WeatherRain : SwitchedWeather
{
    public required IReadOnlyList<Particles> Particle { get; set; }
    public IReadOnlyList<Particles> EndParticle { get; set; } = [];
    public required IReadOnlyList<ColorRange> Palette { get; set; }

    public override void SetNewColor(int color)
    {
        if (Palette.ElementAtOrDefault(color) is { } range)
            Particle.Concat(EndParticle).StartBetween(range.Min, range.Max);
    }

    protected override void Begin() => Particle.Play();

    protected override void End()
    {
        Particle.Stop();
        EndParticle.Play();
    }
}
