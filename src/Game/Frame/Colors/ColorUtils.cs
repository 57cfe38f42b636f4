namespace Pelmora.Frame.Colors;

public static class ColorUtils
{
    /// <summary>True for colours that differ by rounding only.</summary>
    public static bool CompareColors(Color color1, Color color2, bool checkAlpha = false) =>
        IsNear(color1.R, color2.R) && IsNear(color1.G, color2.G) && IsNear(color1.B, color2.B)
        && (!checkAlpha || IsNear(color1.A, color2.A));

    /// <summary>Makes a colour brighter (above 1) or darker; what is quite dark gets some light first.</summary>
    public static Color ShiftColor(Color color, float amount)
    {
        float Shift(float part) => (amount > 1 && part == 0 ? 0.1f : part) * amount;
        return new(Shift(color.R), Shift(color.G), Shift(color.B), color.A);
    }

    private static bool IsNear(float one, float other) =>
        MathF.Abs(one - other) <= 1e-6f * Math.Max(MathF.Abs(one), MathF.Abs(other));
}
