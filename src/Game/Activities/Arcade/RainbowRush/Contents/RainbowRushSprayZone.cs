/*
 * Colours one half of a sprayer and, when a runner enters, sends itself as a signal, so that a
 * listener can read Color. The sprayer hears that signal and calls SetTriggered on both halves,
 * after which neither sends again.
 */
namespace Pelmora.Activities.Arcade.RainbowRush.Contents;

/// <summary>One side of a sprayer.</summary>
public sealed class RainbowRushSprayZone : Component, IMetByRunner
{
    private bool _isTriggered;

    public required IReadOnlyList<Drawable> Renderers { get; set; }
    public IReadOnlyList<Drawable> ParticleRenderers { get; set; } = [];

    /// <summary>The material of each renderer that shows the colour.</summary>
    public int MaterialIndex { get; set; }
    public IReadOnlyList<Particles> Particles { get; set; } = [];
    public RainbowRushSimpleColorName Color { get; private set; }

    public void SetColor(RainbowRushSimpleColorName color)
    {
        Color = color;
        // Dyes only the material at MaterialIndex, so each renderer needs a material at that
        // index.
        foreach (var renderer in Renderers)
            renderer.OwnMaterials()[MaterialIndex].Set("_Color", color.GetPaint());
        foreach (var particles in Particles)
            particles.Dye(color.GetPaint());
    }

    public void SetFogTexture(Texture fogTexture)
    {
        Tints.SetFogTexture(Renderers, fogTexture);
        Tints.SetFogTexture(ParticleRenderers, fogTexture);
    }

    public void SetTriggered() => _isTriggered = true;

    public void OnRunnerEnter()
    {
        if (_isTriggered)
            return;
        // Set before sending, so a handler already finds this half used up.
        _isTriggered = true;
        Signal.Send(SignalType.RainbowRushSpray, this);
    }
}
