namespace Pelmora.WorldProps.Seasons;

/// <summary>
/// Steps a string of lights through its colours and patterns. The materials stay shared, so all strings change together.
/// </summary>
public sealed class HolidayLights : Component
{
    private int _patternIndex;

    /// <summary>Holds the model, whose last material is the wire.</summary>
    public required Node LightGroup { get; set; }
    public float SwatchOffset { get; set; }

    /// <summary>The width of one set of colours, where all together have 1.</summary>
    public required float SwatchOffsetAmount { get; set; }

    // One of each for every pattern.
    public required IReadOnlyList<float> Speed { get; set; }
    [OneForEach(nameof(Speed))] public required IReadOnlyList<float> Spacing { get; set; }
    [OneForEach(nameof(Speed))] public required IReadOnlyList<float> RemapMin { get; set; }
    [OneForEach(nameof(Speed))] public required IReadOnlyList<float> RemapMinOffset { get; set; }

    private IEnumerable<Material> Bulbs => LightGroup.FindInChildren<Model>()?.Materials.SkipLast(1) ?? [];

    public void AdvanceColor()
    {
        SwatchOffset += SwatchOffsetAmount;
        if (SwatchOffset > 1)
            SetColorOffset(0);
        foreach (var bulbs in Bulbs)
            bulbs.Set("_SwatchOffset", SwatchOffset);
    }

    public void AdvancePattern()
    {
        _patternIndex = (_patternIndex + 1) % Speed.Count;
        foreach (var bulbs in Bulbs)
        {
            bulbs.Set("_Speed", Speed[_patternIndex]);
            bulbs.Set("_Spacing", Spacing[_patternIndex]);
            bulbs.Set("_RemapMin", RemapMin[_patternIndex]);
            bulbs.Set("_RemapMinOffset", RemapMinOffset[_patternIndex]);
        }
    }

    /// <summary>The next change of colour goes on from this swatch; nothing shows until then.</summary>
    public void SetColorOffset(int swatch) => SwatchOffset = SwatchOffsetAmount * (swatch + 0.5f);

    public int GetColorOffset() => (int)(SwatchOffset / SwatchOffsetAmount);
}
