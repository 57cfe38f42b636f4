/*
 * Mixes the dyes of two waterfalls into the look of the lake. SetColorA and SetColorB each replace
 * one of the two numbers and hand both to SetColors, which turns them into three palette indices
 * through MixOf: one for the mix and one each for the pure dyes of front and rear. ToMix builds
 * the change from these indices, and it plays over MixTime. The indices last between calls, so an
 * unknown dye leaves its part as it was.
 */
namespace Pelmora.WorldProps.Dyes;

/// <summary>The lake, in which the dyes of two waterfalls mix. Each surface also shows the pure dye of one of them.</summary>
public sealed class LakeColorBlend : Component
{
    private const int DyeCount = 6;
    private const int MixCount = DyeCount * (DyeCount + 1) / 2;

    /// <summary>
    /// Starts as two clear waters, so a first call with (0, 0) changes nothing.
    /// </summary>
    private (int A, int B) _mixedLast;
    private FrameTask? _mixing;

    public required Drawable WaterFront { get; set; }
    public required Drawable WaterRear { get; set; }
    public required IReadOnlyList<Drawable> Ripples { get; set; }

    // The palettes, each with an entry for every mix.
    [OneForEach(nameof(MixCount))] public required IReadOnlyList<Color> WaterColorA { get; set; }
    [OneForEach(nameof(WaterColorA))] public required IReadOnlyList<Color> WaterColorB { get; set; }
    [OneForEach(nameof(WaterColorA))] public required IReadOnlyList<Color> WaterColorE { get; set; }
    [OneForEach(nameof(WaterColorA))] public required IReadOnlyList<Color> RippleColor { get; set; }

    public float MixTime { get; set; } = 1;
    /// <summary>
    /// The Default values hold for mix 0, the Colored ones for every other mix.
    /// </summary>
    public float EmissiveDefault { get; set; } = 0.93f;
    public float LerpDefault { get; set; }
    public float OpacityDefault { get; set; } = 0.63f;
    public float EmissiveColored { get; set; } = 1.86f;
    public float LerpColored { get; set; } = -0.04f;
    public float OpacityColored { get; set; } = 0.8f;

    public int ColorIndexA { get; private set; }
    public int ColorIndexB { get; private set; }
    public int MixColorIndex { get; private set; }
    public int FrontColorIndex { get; private set; }
    public int RearColorIndex { get; private set; }

    /// <summary>
    /// Numbers the 21 pairs of dyes, whichever is named first: clear water with each, then red with each from red on, and so on.
    /// </summary>
    public static int MixOf(int one, int other)
    {
        var (low, high) = (Math.Min(one, other), Math.Max(one, other));
        // Each row of pairs is one shorter than the row before, which the subtraction makes up
        // for. Yellow 2 with green 4 gives 12 - 1 + 4 - 2 = 13; white with white gives 20, the
        // last.
        return DyeCount * low - low * (low - 1) / 2 + high - low;
    }

    public void SetColorA(int color) => SetColors(ColorIndexA = color, ColorIndexB);

    public void SetColorB(int color) => SetColors(ColorIndexA, ColorIndexB = color);

    public void SetColors(int a, int b)
    {
        if ((a, b) == _mixedLast)
            return;
        _mixedLast = (a, b);
        var (isKnownA, isKnownB) = (Enum.IsDefined((Dye)a), Enum.IsDefined((Dye)b));
        // A dye paired with itself stands for the pure one: red 1 gives 6 and blue 3 gives 15,
        // while the two together mix to 8.
        if (isKnownA)
            FrontColorIndex = MixOf(a, a);
        if (isKnownB)
            RearColorIndex = MixOf(b, b);
        if (isKnownA && isKnownB)
            MixColorIndex = MixOf(a, b);

        // Two changes at once would both write the same properties of the water.
        _mixing?.Stop();
        _mixing = Run(Gradually.Over(MixTime, ToMix().Show));
    }

    private ColorChange ToMix()
    {
        Drawable[] both = [WaterFront, WaterRear];
        var isClear = MixColorIndex == 0;

        // One dye in clear water makes it only half as rich.
        var pace = MixColorIndex is > 0 and < DyeCount ? 0.5f : 1;
        var change = new ColorChange()
            .Add(both, "_EmissiveAmount", isClear ? EmissiveDefault : EmissiveColored, pace)
            .Add(both, "_LerpAmount", isClear ? LerpDefault : LerpColored, pace)
            .Add(both, "_Opacity", isClear ? OpacityDefault : OpacityColored, pace)
            .Add(Ripples, "_EmissiveColor", RippleColor[MixColorIndex]);
        AddLayer(both, "", MixColorIndex);
        AddLayer([WaterFront], "Blend", FrontColorIndex);
        AddLayer([WaterRear], "Blend", RearColorIndex);
        return change;

        // The layer is the end of the property names: empty for the mix, as in _BaseColorA, and
        // Blend for the pure dye, as in _BaseColorABlend.
        void AddLayer(Drawable[] water, string layer, int mix) => change
            .Add(water, $"_BaseColorA{layer}", WaterColorA[mix])
            .Add(water, $"_BaseColorB{layer}", WaterColorB[mix])
            .Add(water, $"_ColorEmissive{layer}", WaterColorE[mix]);
    }
}
