namespace Pelmora.Activities.Lab.ColorPop;

/// <summary>An effect in the colour of a popped ball.</summary>
public abstract class ColorPopFX : SimpleEffect
{
    public List<Particles> ColoredParticles { get; set; } = [];

    public void SetColor(Color color) => ColoredParticles.ForEach(particles => particles.Color = color);
}

/// <summary>The paint that flies when a ball bursts.</summary>
public sealed class ColorPopBallSplatFX : ColorPopFX;

/// <summary>The paint that the collector draws in.</summary>
public sealed class ColorPopSuckFX : ColorPopFX;
