namespace Pelmora.WorldProps.Space;

/// <summary>What is left of an asteroid, in its colours.</summary>
public sealed class AsteroidShatterEffect : Component
{
    public required IReadOnlyList<Particles> Particles { get; set; }
    public required Particles Dust { get; set; }

    public void SetColor(Color color) => Particles.StartIn(color);
    public void SetDustColor(Color color) => Dust.StartIn(color);
}
