namespace Pelmora.Drawing.Effects;

/// <summary>An effect of the magic wand that is made of particles.</summary>
public sealed class ParticleSpawnEffect : BaseSpawnEffect
{
    /// <summary>How many rows of effects before it the particles still cover.</summary>
    public int SortOffset { get; set; } = 4;

    public override void Init(Vector3 position, int drawOrder)
    {
        if (Managers.Game.Surface?.EffectSurface is { } surface)
            drawOrder += SortOffset * surface.GridSizeX;
        Node.FindAll<Particles>().ForEach(particles => particles.Order = drawOrder);
    }
}
