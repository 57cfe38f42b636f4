/*
 * Gives a shard's particles their start colours, using the shard's colour number as the index into
 * both palettes.
 */
namespace Pelmora.WorldProps.Crystals;

/// <summary>The puff of colour that a shard leaves in water.</summary>
public sealed class CrystalDissolve : Component
{
    [OneForEach(typeof(ColorCrystal), nameof(ColorCrystal.ColorCount))]
    public required IReadOnlyList<Color> ColorsMin { get; set; }
    [OneForEach(nameof(ColorsMin))] public required IReadOnlyList<Color> ColorsMax { get; set; }
    public required IReadOnlyList<Particles> Particles { get; set; }

    /// <summary>
    /// The number must lie within the palettes, which have to be equally long.
    /// </summary>
    public void SetColor(int color) => Particles.StartBetween(ColorsMin[color], ColorsMax[color]);
}
