namespace Pelmora.Activities.Lab.Molds;

/// <summary>What a modifier does to the liquid in the tank, until the next one comes or the tank is shaken.</summary>
public sealed class MoldMakerModifierTankFX : SimpleEffect
{
    private const float SpreadSeconds = 0.8f;

    public List<Particles> ColoredParticles { get; set; } = [];

    /// <summary>Those whose material takes the colour, each under the name at its place in the other list.</summary>
    public List<Particles> ColoredMeshParticles { get; set; } = [];
    [OneForEach(nameof(ColoredMeshParticles))] public List<string> ColoredMeshShaderNames { get; set; } = [];

    /// <summary>A taste of what the cast will have in it.</summary>
    public required MoldMakerModifierFX ModifierFX { get; set; }

    /// <summary>What swims in the tank lives longer than the fade, and would be gone with a jolt.</summary>
    protected override IEnumerable<Drawable> FadingParts => Node.FindAll<Drawable>(evenInactive: true);

    public void SetColor(Color color)
    {
        foreach (var particles in ColoredParticles)
            particles.Dye(color);
        foreach (var (particles, property) in ColoredMeshParticles.Zip(ColoredMeshShaderNames))
        {
            foreach (var material in particles.OwnMaterials())
                material.Set(property, color);
        }

        ModifierFX.SetColor(color);
    }

    protected override IEnumerator<Step> PlayEffect()
    {
        ModifierFX.Node.LocalScale = new(0.01f);
        Tween.ScaleTo(ModifierFX.Node, 1, SpreadSeconds, EaseType.EaseOutCubic);

        return base.PlayEffect();
    }
}
