namespace Pelmora.Activities.Learning.RoboLogic;

/// <summary>Paint where a ball has burst.</summary>
public sealed class RoboLogicBallSplatFX : SimpleEffect
{
    public IReadOnlyList<Particles> ColoredParticles { get; set; } = [];

    /// <summary>Take the colour through their materials, each in the property of the same place in the next list.</summary>
    public IReadOnlyList<Particles> ColoredMeshParticles { get; set; } = [];
    [OneForEach(nameof(ColoredMeshParticles))] public IReadOnlyList<string> ColoredMeshParticleShaderNames { get; set; } = [];

    /// <inheritdoc cref="ColoredMeshParticles"/>
    public IReadOnlyList<Drawable> ColoredMeshes { get; set; } = [];
    [OneForEach(nameof(ColoredMeshes))] public IReadOnlyList<string> ColoredMeshesShaderNames { get; set; } = [];

    public void SetColor(Color color)
    {
        foreach (var particles in ColoredParticles)
            particles.Colors = [color];
        Paint(ColoredMeshParticles, ColoredMeshParticleShaderNames, color);
        Paint(ColoredMeshes, ColoredMeshesShaderNames, color);
    }

    private static void Paint(IEnumerable<Drawable> drawables, IEnumerable<string> properties, Color color)
    {
        foreach (var (drawable, property) in drawables.Zip(properties))
            drawable.OwnMaterials().FirstOrDefault()?.Set(property, color);
    }
}
