namespace Pelmora.Activities.Lab.Molds;

/// <summary>Rings that run over the liquid in the tank.</summary>
public sealed class MoldMakerTankRippleFX : SimpleEffect
{
    public List<Particles> ColoredParticles { get; set; } = [];

    /// <summary>Those whose material takes the colour.</summary>
    public List<Particles> ColoredMeshParticles { get; set; } = [];

    public void SetColor(Color color)
    {
        foreach (var particles in ColoredParticles)
            particles.Dye(color);
        foreach (var material in ColoredMeshParticles.SelectMany(particles => particles.OwnMaterials()))
            material.Set("_Color", color);
    }
}
