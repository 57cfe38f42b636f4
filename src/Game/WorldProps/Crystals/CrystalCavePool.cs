/*
 * Fades a pool's water, edge, highlights and splashes to the palette entries of a crystal's
 * colour. NewCrystalColor fades the pool's own layer and hands the colour to the downstream pools,
 * where BlendColor fades the second layer, whose material properties end with "Blend". Each layer
 * has a task of its own, so both can change at once and a newer colour replaces only the fade of
 * its own layer. OnStart shows both layers without a fade.
 */
namespace Pelmora.WorldProps.Crystals;

/// <summary>A glowing pool in two layers of colour: its own, and that which flows in from the pool above.</summary>
public sealed class CrystalCavePool : Component
{
    private const float TransitionSeconds = 1;

    private FrameTask? _coloring;
    private FrameTask? _blending;

    public required IReadOnlyList<Drawable> WaterRenderers { get; set; }
    public Drawable? EdgeRenderer { get; set; }
    public IReadOnlyList<Drawable> HighlightRenderers { get; set; } = [];
    public IReadOnlyList<Particles> SplashesLight { get; set; } = [];
    public IReadOnlyList<Particles> SplashesDark { get; set; } = [];
    public IReadOnlyList<CrystalCavePool> DownstreamPools { get; set; } = [];
    public float ParticleTransitionSpeedMultiplier { get; set; } = 2;

    // The palettes, each with an entry for every colour of crystal.
    [OneForEach(typeof(ColorCrystal), nameof(ColorCrystal.ColorCount))] public required IReadOnlyList<Color> ColorA { get; set; }
    [OneForEach(nameof(ColorA))] public required IReadOnlyList<Color> ColorB { get; set; }
    [OneForEach(nameof(ColorA))] public required IReadOnlyList<Color> ColorE { get; set; }
    [OneForEach(nameof(ColorA))] public required IReadOnlyList<float> Emissive { get; set; }
    [OneForEach(nameof(ColorA))] public required IReadOnlyList<Color> ColorEdge { get; set; }
    [OneForEach(nameof(ColorA))] public required IReadOnlyList<Color> ColorHighlight { get; set; }
    [OneForEach(nameof(ColorA))] public required IReadOnlyList<Color> ColorSplashLight { get; set; }
    [OneForEach(nameof(ColorA))] public required IReadOnlyList<Color> ColorSplashDark { get; set; }

    public int IndexColorMain { get; set; }
    public int IndexColorIncoming { get; set; }

    /// <summary>
    /// Without an edge the list is empty, and ColorChange leaves it out.
    /// </summary>
    private IReadOnlyList<Drawable> Edge => EdgeRenderer == null ? [] : [EdgeRenderer];

    /// <summary>The colour reaches the pools that this one feeds, and goes no further.</summary>
    public void NewCrystalColor(int color)
    {
        IndexColorMain = color;
        // A pool into which this colour already flows is skipped, so that its fade does not begin
        // again. The index is stored here because BlendColor does not keep the colour it is given.
        foreach (var pool in DownstreamPools.Where(pool => pool.IndexColorIncoming != color))
        {
            pool.IndexColorIncoming = color;
            pool.BlendColor(color);
        }

        SetColor();
    }

    public void BlendColor(int color)
    {
        _blending?.Stop();
        _blending = Run(Blend(color));
    }

    public void SetColor()
    {
        // Stopped before ToOwnColor reads the colours to start from, so a change that comes half
        // way through a fade goes on from the mixture then shown.
        _coloring?.Stop();
        _coloring = Run(Gradually.Over(TransitionSeconds, ToOwnColor(IndexColorMain).Show));
    }

    /// <summary>The pools of the cave share their materials, and each begins in the colours that the scene names.</summary>
    protected override void OnStart()
    {
        // A share of 1 puts the targets there at once. Both indexes must lie within the palettes
        // by now.
        ToOwnColor(IndexColorMain).Show(1);
        ToLayer(IndexColorIncoming, "Blend").Show(1);
        HighlightRenderers.Paint("_EmissiveColorBlend", ColorHighlight[IndexColorIncoming]);
    }

    private IEnumerator<Step> Blend(int color)
    {
        yield return Step.Through(Gradually.Over(TransitionSeconds, ToLayer(color, "Blend").Show));
        // ToLayer leaves the highlights out, so their incoming colour is set in one step after the
        // fade. A blend that is stopped sooner leaves this to the one that replaces it.
        HighlightRenderers.Paint("_EmissiveColorBlend", ColorHighlight[color]);
    }

    /// <summary>
    /// Each splash gets one colour as both ends of its range. With a multiplier of 2, a share of
    /// 0.25 counts as 0.5, so the splashes are done when the water is half way; below 1 they would
    /// stop short of their colour.
    /// </summary>
    private ColorChange ToOwnColor(int color) => ToLayer(color, "")
        .Add(HighlightRenderers, "_EmissiveColor", ColorHighlight[color])
        .Add(SplashesLight, ColorSplashLight[color], ColorSplashLight[color], ParticleTransitionSpeedMultiplier)
        .Add(SplashesDark, ColorSplashDark[color], ColorSplashDark[color], ParticleTransitionSpeedMultiplier);

    /// <param name="layer">what the names of that layer's properties end with</param>
    private ColorChange ToLayer(int color, string layer) => new ColorChange()
        .Add(WaterRenderers, $"_BaseColorA{layer}", ColorA[color])
        .Add(WaterRenderers, $"_BaseColorB{layer}", ColorB[color])
        .Add(WaterRenderers, $"_ColorEmissive{layer}", ColorE[color])
        .Add(WaterRenderers, $"_EmissiveAmount{layer}", Emissive[color])
        .Add(Edge, $"_EmissiveColor{layer}", ColorEdge[color]);
}
