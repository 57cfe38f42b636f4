/*
 * Fades the bubble's material from one crystal colour to another and swaps its steady light for a
 * blinking one meanwhile. The material has two sides of each palette property, A for the colours
 * it has and B for those it is going to. ChangeColor runs one coroutine at a time, which fills B,
 * moves _ColorChangeMin over LerpTime and then writes the new colours to A, where GetCurrentColors
 * reads them.
 */
using Pelmora.WorldProps.Crystals;

namespace Pelmora.WorldProps.Space;

/// <summary>Gives the bubble its colours, and blinks while it changes them.</summary>
public sealed class FieldGenerator : Component
{
    private FrameTask? _colorChangeCoroutine;

    public required Drawable Renderer { get; set; }

    /// <summary>The steady light.</summary>
    public required Particles Red { get; set; }
    public required Particles RedBlink { get; set; }
    public float LerpTime { get; set; } = 3;
    public float LerpMin { get; set; }
    public float LerpMax { get; set; } = 1;

    // Its look in each colour of crystal.
    [OneForEach(typeof(ColorCrystal), nameof(ColorCrystal.ColorCount))]
    public required IReadOnlyList<Color> ColorTint { get; set; }
    [OneForEach(nameof(ColorTint))] public required IReadOnlyList<Color> FresnelColorTint { get; set; }
    [OneForEach(nameof(ColorTint))] public required IReadOnlyList<Color> BottomSkirtColor { get; set; }
    [OneForEach(nameof(ColorTint))] public required IReadOnlyList<Color> RippleColor { get; set; }
    [OneForEach(nameof(ColorTint))] public required IReadOnlyList<Color> GeneratorColor { get; set; }

    // For trying the look without a crystal: each changes to its colour once.
    public bool TestRed { get; set; }
    public bool TestOrange { get; set; }
    public bool TestYellow { get; set; }
    public bool TestGreen { get; set; }
    public bool TestTeal { get; set; }
    public bool TestBlue { get; set; }
    public bool TestPurple { get; set; }

    private Material Material => Renderer.OwnMaterial;

    /// <summary>
    /// The property names lack their last letter here; SetColors adds A or B, so _ColorTint becomes
    /// _ColorTintA or _ColorTintB.
    /// </summary>
    private (string Property, IReadOnlyList<Color> Colors)[] Palettes =>
    [
        ("_ColorTint", ColorTint), ("_FresnelColorTint", FresnelColorTint), ("_BottomSkirtColor", BottomSkirtColor),
        ("_RippleColor", RippleColor), ("_GeneratorColor", GeneratorColor),
    ];

    public void ChangeColor(int colorIndex)
    {
        // A change cut short has not reached SetColorA, so A still has the colours from before it,
        // and the light goes on blinking until the new run ends.
        _colorChangeCoroutine?.Stop();
        _colorChangeCoroutine = Run(ChangeColorCoroutine(colorIndex));
    }

    /// <summary>What the last finished change has left, in the order of the palettes.</summary>
    public Color[] GetCurrentColors() => [.. Palettes.Select(palette => Material.GetColor(palette.Property + "A"))];

    protected override void OnStart() => SwitchLight(from: RedBlink, to: Red);

    protected override void Update()
    {
        ReadOnlySpan<bool> asked = [TestRed, TestOrange, TestYellow, TestGreen, TestTeal, TestBlue, TestPurple];
        // The place in the list is the colour index, red 0 to purple 6. With several switches on
        // the last wins: red and teal give 4.
        if (asked.LastIndexOf(true) is >= 0 and var colorIndex)
            ChangeColor(colorIndex);
        TestRed = TestOrange = TestYellow = TestGreen = TestTeal = TestBlue = TestPurple = false;
    }

    private static void SwitchLight(Particles from, Particles to)
    {
        from.Extinguish();
        to.Play();
    }

    private IEnumerator<Step> ChangeColorCoroutine(int colorIndex)
    {
        SwitchLight(from: Red, to: RedBlink);
        SetColorB(colorIndex);
        yield return Step.Through(
            Gradually.Over(LerpTime, share => Material.Set("_ColorChangeMin", float.Lerp(LerpMin, LerpMax, share))));
        // From here both sides hold the new colours, so the next change starts from them.
        SetColorA(colorIndex);
        SwitchLight(from: RedBlink, to: Red);
    }

    private void SetColorA(int colorIndex) => SetColors("A", colorIndex);
    private void SetColorB(int colorIndex) => SetColors("B", colorIndex);

    private void SetColors(string side, int colorIndex)
    {
        foreach (var (property, colors) in Palettes)
            Material.Set(property + side, colors[colorIndex]);
    }
}
