/*
 * Drives three particle systems as one weather. A colour choice sets the sun to a single colour
 * and gives rays and burst the same range between two; Begin starts all three.
 */
namespace Pelmora.WorldProps.Weathers;

/// <summary>Coloured sunshine: the sun itself, its rays, and a burst as it comes out.</summary>
public sealed class WeatherSun : SwitchedWeather
{
    public required Particles ParticlePrimary { get; set; }
    public required Particles ParticleSecondary { get; set; }
    public required Particles ParticleBurst { get; set; }
    public required WeatherColors Primary { get; set; }
    public required WeatherColors Min { get; set; }
    public required WeatherColors Max { get; set; }

    public override void SetNewColor(int color)
    {
        var chosen = (WeatherColor)color;
        // Leaves before anything is touched, so an undefined number cannot recolour just a part.
        if (!Enum.IsDefined(chosen))
            return;
        var (min, max) = (Min.Of(chosen), Max.Of(chosen));
        ParticlePrimary.StartIn(Primary.Of(chosen));
        ParticleSecondary.StartBetween(min, max);
        ParticleBurst.StartBetween(min, max);
    }

    protected override void Begin()
    {
        ParticlePrimary.Play();
        ParticleSecondary.Play();
        ParticleBurst.Play();
    }

    /// <summary>
    /// The burst gets no Stop here; how long it lasts is up to its own settings.
    /// </summary>
    protected override void End()
    {
        ParticlePrimary.Stop();
        ParticleSecondary.Stop();
    }
}
