namespace Pelmora.Engine.Values;

/// <summary>Chance without leaps, for flicker and drift. The same place always gives the same value.</summary>
public static class Noise
{
    /// <summary>Rolls between 0 and 1, with about one hill or hollow in a unit; 0.5 where x and y are whole numbers.</summary>
    public static float Perlin(float x, float y)
    {
        var (left, bottom) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
        var (across, up) = (x - left, y - bottom);
        var below = float.Lerp(Slope(left, bottom, across, up), Slope(left + 1, bottom, across - 1, up), Fade(across));
        var above =
            float.Lerp(Slope(left, bottom + 1, across, up - 1), Slope(left + 1, bottom + 1, across - 1, up - 1), Fade(across));
        // Slopes of 1 reach half a diagonal at most.
        return 0.5f + float.Lerp(below, above, Fade(up)) * MathF.Sqrt(0.5f);
    }

    private static float Fade(float share) => share * share * share * (share * (share * 6 - 15) + 10);

    /// <summary>The height of a corner's own slope at some distance from that corner.</summary>
    private static float Slope(int column, int row, float across, float up)
    {
        var mixed = (uint)column * 0x9E3779B1 ^ (uint)row * 0x85EBCA77;
        mixed = (mixed ^ mixed >> 15) * 0x2C1B3C6D;
        mixed = (mixed ^ mixed >> 12) * 0x297A2D39;
        var (sine, cosine) = MathF.SinCos((mixed >> 16) * (MathF.Tau / 65536));
        return cosine * across + sine * up;
    }
}
