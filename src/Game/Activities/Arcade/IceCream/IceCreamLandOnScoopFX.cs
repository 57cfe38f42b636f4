namespace Pelmora.Activities.Arcade.IceCream;

/// <summary>The drops that fly when a scoop lands.</summary>
public sealed class IceCreamLandOnScoopFX : SimpleEffect
{
    public List<Particles> ColoredParticles { get; set; } = [];

    public void SetColor(Color color) => ColoredParticles.ForEach(particles => particles.Color = color);
}
