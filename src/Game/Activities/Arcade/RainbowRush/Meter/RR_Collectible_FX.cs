/*
 * Colours an effect from two palettes and plays its burst. SetColor turns a paint into an index
 * that both palettes share, then dyes particles and renderers; Burst only plays, so the colour has
 * to be set first.
 */
namespace Pelmora.Activities.Arcade.RainbowRush.Meter;

/// <summary>A burst in a paint's colour, and in a second one that glows.</summary>
public sealed class RR_Collectible_FX : Component
{
    private static readonly Color[] Strong = [.. Colors("FF4F4F", "FFDF3A", "3C8CFF", "FF8A26", "4CD850", "9A50FF")];
    private static readonly Color[] Pale = [.. Colors("FFC0B0", "FFF6C0", "B8DCFF", "FFDCB0", "C8FFC0", "E0C8FF")];

    public required Particles CollectionBurst { get; set; }

    /// <summary>For red, yellow, blue, orange, green and purple.</summary>
    [OneForEach(nameof(Strong))] public IReadOnlyList<Color> ColorsMain { get; set; } = Strong;
    /// <summary>
    /// Read with the same index as ColorsMain, so each entry must be the glow for the main colour
    /// at the same place.
    /// </summary>
    [OneForEach(nameof(ColorsMain))] public IReadOnlyList<Color> ColorsGlow { get; set; } = Pale;
    public IReadOnlyList<Particles> Particles { get; set; } = [];
    public IReadOnlyList<Particles> ParticlesGlow { get; set; } = [];
    public IReadOnlyList<Drawable> Renderers { get; set; } = [];

    public void SetColor(RainbowRushSimpleColorName color)
    {
        // Blue gives 2, the third entry: 3C8CFF in Strong and B8DCFF in Pale. Red and any colour
        // not listed give 0. Palettes set from outside must keep this order and have six entries.
        var index = color switch
        {
            RainbowRushSimpleColorName.Yellow => 1,
            RainbowRushSimpleColorName.Blue => 2,
            RainbowRushSimpleColorName.Orange => 3,
            RainbowRushSimpleColorName.Green => 4,
            RainbowRushSimpleColorName.Purple => 5,
            _ => 0,
        };
        foreach (var particles in Particles)
            particles.Dye(ColorsMain[index]);
        foreach (var particles in ParticlesGlow)
            particles.Dye(ColorsGlow[index]);
        foreach (var renderer in Renderers)
            renderer.Color = ColorsMain[index];
    }

    public void Burst() => CollectionBurst.Play();

    private static IEnumerable<Color> Colors(params string[] colors) => colors.Select(Color.Hex);
}
