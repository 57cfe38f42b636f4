/*
 * Passes one colour to the listed particle systems; how the effect plays is left to SimpleEffect.
 */
namespace Pelmora.Activities.Lab.Molds;

/// <summary>What comes out of the nozzle.</summary>
public sealed class MoldMakerNosselFX : SimpleEffect
{
    public List<Particles> ColoredParticles { get; set; } = [];

    public void SetColor(Color color)
    {
        foreach (var particles in ColoredParticles)
            particles.Dye(color);
    }
}
