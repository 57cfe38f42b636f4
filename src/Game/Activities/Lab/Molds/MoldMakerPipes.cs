using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Lab.Molds;

/// <summary>The glass pipes between the floors, through which the colour runs down.</summary>
public sealed class MoldMakerPipes : Component
{
    public required Animator Animator { get; set; }
    public List<Particles> ColoredParticles { get; set; } = [];

    /// <summary>
    /// Those whose material takes the colour, each under the name at its place in <see cref="ColoredMeshShaderNames"/>.
    /// </summary>
    public List<Drawable> ColoredMeshes { get; set; } = [];
    [OneForEach(nameof(ColoredMeshes))] public List<string> ColoredMeshShaderNames { get; set; } = [];
    public List<Sprite> ColoredSprites { get; set; } = [];

    /// <summary>They take a deeper shade, under the same names.</summary>
    [OneForEach(nameof(ColoredMeshShaderNames))] public List<Drawable> ColoredDarkerMeshes { get; set; } = [];
    public float ColorDarkenAmount { get; set; } = 0.5f;

    public void SetColor(Color color)
    {
        foreach (var particles in ColoredParticles)
            particles.Dye(color);
        foreach (var sprite in ColoredSprites)
            sprite.Color = color;
        Dye(ColoredMeshes, color);
        Dye(ColoredDarkerMeshes,
            new(color.R * ColorDarkenAmount, color.G * ColorDarkenAmount, color.B * ColorDarkenAmount, color.A));
    }

    public void Drain() => Animator.SetTrigger("Drain");

    private void Dye(List<Drawable> meshes, Color color)
    {
        foreach (var (mesh, property) in meshes.Zip(ColoredMeshShaderNames))
            mesh.OwnMaterials()[0].Set(property, color);
    }
}
