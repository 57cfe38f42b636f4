namespace Pelmora.Frame.Colors;

/// <summary>What can be done with paint.</summary>
public static class ColorExtensionMethods
{
    private static readonly Color Red = new(1, 0, 0);
    private static readonly Color Blue = new(0, 0, 1);
    private static readonly Color Yellow = new(1, 0.92156863f, 0.015686275f);

    /// <summary>True for the three from which all others can be mixed.</summary>
    public static bool IsPrimaryPigment(this Color color) => IsSame(color, Red) || IsSame(color, Blue) || IsSame(color, Yellow);

    /// <summary>Red, yellow or blue by chance, without those that are excluded. When all are, it is yellow.</summary>
    public static Color RandomPigmentPrimary(IReadOnlyCollection<Color>? exclusions = null)
    {
        var chance = App.Current.Get<Chance>();
        if (chance.Value < 0.3333f && IsWanted(Red))
            return Red;
        return chance.Value > 0.5f && IsWanted(Blue) ? Blue : Yellow;

        bool IsWanted(Color color) => exclusions?.Any(excluded => IsSame(excluded, color)) != true;
    }

    /// <summary>The colour of two paints that lie over each other: of each part the lesser.</summary>
    public static Color Subtract(this Color color, Color other) =>
        new(Math.Min(color.R, other.R), Math.Min(color.G, other.G), Math.Min(color.B, other.B), Math.Min(color.A, other.A));

    public static Color Random(bool randomizeAlpha = false)
    {
        var chance = App.Current.Get<Chance>();
        return new(chance.Value, chance.Value, chance.Value, randomizeAlpha ? chance.Value : 1);
    }

    /// <summary>The same hue as bright as can be; black becomes red.</summary>
    public static Color MaxBrightness(this Color color)
    {
        var brightest = Math.Max(color.R, Math.Max(color.G, color.B));
        return brightest == 0
            ? Red.WithAlpha(color.A)
            : new(color.R / brightest, color.G / brightest, color.B / brightest, color.A);
    }

    public static Color Invert(this Color color, bool invertAlpha = false) =>
        new(1 - color.R, 1 - color.G, 1 - color.B, invertAlpha ? 1 - color.A : color.A);

    public static bool IsSame(this Color one, Color other) =>
        Vector4.DistanceSquared(one.ToVector(), other.ToVector()) < 1e-10f;
}
