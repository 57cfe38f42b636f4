namespace Pelmora.WorldProps.Weathers;

/// <summary>Coloured sunshine: the sun itself, its rays, and a burst as it comes out.</summary>
public sealed class WeatherSun : SwitchedWeather
{
    public required Particles ParticlePrimary { get; set; }
    public required Particles ParticleSecondary { get; set; }
    public required Particles ParticleBurst { get; set; }
    public required IReadOnlyList<Tint> Palette { get; set; }

    public override void SetNewColor(int color)
    {
        if (Palette.ElementAtOrDefault(color) is not { } tint)
            return;
        ParticlePrimary.StartIn(tint.Color);
        ParticleSecondary.StartBetween(tint.Min, tint.Max);
        ParticleBurst.StartBetween(tint.Min, tint.Max);
    }

    protected override void Begin()
    {
        ParticlePrimary.Play();
        ParticleSecondary.Play();
        ParticleBurst.Play();
    }

    protected override void End()
    {
        ParticlePrimary.Stop();
        ParticleSecondary.Stop();
    }

    public sealed class Tint : ColorRange
    {
        public required Color Color { get; set; }
    }
}
