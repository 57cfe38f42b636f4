/*
 * Holds a colour as four floats and converts it to and from hex text, packed integers, bytes and
 * hue, saturation and value. Hex text goes through the bits of FromBits and ToBits, with red in
 * the highest byte, while ToVertex and FromVertex have red in the lowest. Parts outside 0 to 1 are
 * kept in calculations and clamped only when packed.
 */
using System.Buffers.Binary;
using System.Globalization;
using System.Numerics;

namespace Pelmora.Engine.Values;

/// <summary>A colour as people pick it (not linear light), each part from 0 to 1.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    public static readonly Color Clear = new(0, 0, 0, 0);

    public Vector4 ToVector() => new(R, G, B, A);
    public Color WithAlpha(float alpha) => this with { A = alpha };

    /// <summary>
    /// Alpha is blended too, and t is not clamped, so values outside 0 to 1 go past the ends.
    /// </summary>
    public static Color Lerp(Color from, Color to, float t) => new(
        from.R + (to.R - from.R) * t, from.G + (to.G - from.G) * t, from.B + (to.B - from.B) * t, from.A + (to.A - from.A) * t);

    public static Color operator *(Color one, Color other) =>
        new(one.R * other.R, one.G * other.G, one.B * other.B, one.A * other.A);

    /// <summary>Reads RRGGBB or RRGGBBAA, with or without '#'.</summary>
    public static bool TryParse(string? hex, out Color color)
    {
        // Callers get white when parsing fails; null counts as empty and fails too.
        color = White;
        var digits = hex.AsSpan().TrimStart('#');
        if (digits.Length is not (6 or 8)
            || !uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var bits))
            return false;
        // Six digits get full alpha: 336699 becomes 336699FF.
        if (digits.Length == 6)
            bits = bits << 8 | 0xFF;
        color = FromBits(bits);
        return true;
    }

    /// <summary>For colours that stand in code.</summary>
    public static Color Hex(string hex) =>
        TryParse(hex, out var color) ? color : throw new FormatException($"'{hex}' is no colour.");

    /// <summary>RRGGBBAA in upper case.</summary>
    public string ToHex() => ToBits().ToString("X8", CultureInfo.InvariantCulture);

    public static Color FromBits(uint rgba) =>
        new((rgba >> 24) / 255f, (rgba >> 16 & 255) / 255f, (rgba >> 8 & 255) / 255f, (rgba & 255) / 255f);

    public uint ToBits() => Byte(R) << 24 | Byte(G) << 16 | Byte(B) << 8 | Byte(A);

    /// <summary>Four bytes in the order r, g, b, a, as vertices hold them.</summary>
    public uint ToVertex() => Byte(R) | Byte(G) << 8 | Byte(B) << 16 | Byte(A) << 24;

    /// <summary>
    /// Swapping the bytes brings red to the top: 0xFF0080FF becomes 0xFF8000FF, an opaque orange.
    /// </summary>
    public static Color FromVertex(uint bytes) => FromBits(BinaryPrimitives.ReverseEndianness(bytes));

    /// <summary>
    /// Needs at least four bytes and throws on fewer.
    /// </summary>
    public static Color FromBytes(ReadOnlySpan<byte> rgba) => new(rgba[0] / 255f, rgba[1] / 255f, rgba[2] / 255f, rgba[3] / 255f);

    /// <summary>Hue, saturation and value, each from 0 to 1.</summary>
    public static Color FromHsv(float hue, float saturation, float value)
    {
        // Only the fraction counts, so a hue of -0.25 is 0.75.
        var sixth = (hue - MathF.Floor(hue)) * 6;
        float Part(float offset)
        {
            // For hue 1/3 with full saturation and value, k is 1, 5 and 3, which gives 0, 1 and 0:
            // green.
            var k = (offset + sixth) % 6;
            return value - value * saturation * Math.Clamp(Math.Min(k, 4 - k), 0, 1);
        }

        return new(Part(5), Part(3), Part(1));
    }

    public (float Hue, float Saturation, float Value) ToHsv()
    {
        var max = Math.Max(R, Math.Max(G, B));
        var range = max - Math.Min(R, Math.Min(G, B));
        // Greys have no hue, and leaving here also avoids dividing by zero.
        if (range <= 0)
            return (0, 0, max);
        var hue = max == R ? (G - B) / range : max == G ? 2 + (B - R) / range : 4 + (R - G) / range;
        // Reds that lean to blue come out negative: (1, 0, 0.5) gives -0.5, which becomes 5.5 / 6,
        // about 0.92.
        return ((hue + 6) % 6 / 6, range / max, max);
    }

    private static uint Byte(float part) => (uint)MathF.Round(Math.Clamp(part, 0, 1) * 255);
}
