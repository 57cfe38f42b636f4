/*
 * Plays one set of particles while the rain is on and another when it ends; a chosen colour goes
 * to both, so the last drops match the rain.
 */
namespace Pelmora.WorldProps.Weathers;

/// <summary>Coloured rain, with a few last drops when it stops.</summary>
public sealed class WeatherRain : SwitchedWeather
{
    public required IReadOnlyList<Particles> Particle { get; set; }
    public IReadOnlyList<Particles> EndParticle { get; set; } = [];
    public required WeatherColors Min { get; set; }
    public required WeatherColors Max { get; set; }

    public override void SetNewColor(int color)
    {
        var chosen = (WeatherColor)color;
        // A number that names no colour changes nothing.
        if (Enum.IsDefined(chosen))
            Particle.Concat(EndParticle).StartBetween(Min.Of(chosen), Max.Of(chosen));
    }

    protected override void Begin() => Particle.Play();

    protected override void End()
    {
        Particle.Stop();
        EndParticle.Play();
    }
}
