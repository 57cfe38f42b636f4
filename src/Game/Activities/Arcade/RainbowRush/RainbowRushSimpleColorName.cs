/*
 * Names the paints and holds what is done with them: their colour on the screen, their look on
 * things, a random choice and the mixture of two. Combine knows mixtures of primaries alone, so
 * ColorFork draws its three paints with RandomPrimary, shutting out those already drawn, before it
 * mixes them. Both random choices go through Pick, which takes its luck from the Chance of the
 * app.
 */
namespace Pelmora.Activities.Arcade.RainbowRush;

/// <summary>The paints of the rainbow rush. White is a pet without paint.</summary>
public enum RainbowRushSimpleColorName
{
    /// <summary>
    /// Has the value zero, so a field of this type that nobody has set reads as red, not as white.
    /// </summary>
    Red,
    Orange,
    Yellow,
    Green,
    Blue,
    Purple,
    White,
}

public static class RainbowRushSimpleColorMethods
{
    private static readonly Vector3 ToyRed = new(0.9f, 0.15f, 0.12f);
    private static readonly Vector3 ToyGreen = new(0.1f, 0.73f, 0.12f);
    private static readonly Vector3 ToyBlue = new(0.05f, 0.2f, 0.85f);

    private static readonly RainbowRushSimpleColorName[] Primaries =
        [RainbowRushSimpleColorName.Red, RainbowRushSimpleColorName.Blue, RainbowRushSimpleColorName.Yellow];

    /// <summary>
    /// Holds White too, so Random can give a pet without paint, where RandomPrimary cannot.
    /// </summary>
    private static readonly RainbowRushSimpleColorName[] All = Enum.GetValues<RainbowRushSimpleColorName>();

    public static Color GetColor(this RainbowRushSimpleColorName name) => name switch
    {
        RainbowRushSimpleColorName.Red => new(1, 0.15f, 0.15f),
        RainbowRushSimpleColorName.Orange => new(1, 0.5f, 0.15f),
        RainbowRushSimpleColorName.Yellow => new(1, 0.95f, 0.15f),
        RainbowRushSimpleColorName.Green => new(0.25f, 1, 0.12f),
        RainbowRushSimpleColorName.Blue => new(0.08f, 0.4f, 1),
        RainbowRushSimpleColorName.Purple => new(0.7f, 0.08f, 1),
        _ => Color.White,
    };

    /// <summary>
    /// How the paint looks on things: mixed of the red, green and blue of toys, where those of the screen would glare.
    /// </summary>
    public static Color GetPaint(this RainbowRushSimpleColorName name)
    {
        var color = name.GetColor();
        // For red, (1, 0.15, 0.15), X becomes 0.9 + 0.015 + 0.0075, about 0.92. White adds up to
        // (1.05, 1.08, 1.09), which is why each channel is cut off at 1.
        var paint = color.R * ToyRed + color.G * ToyGreen + color.B * ToyBlue;
        return new(MathF.Min(paint.X, 1), MathF.Min(paint.Y, 1), MathF.Min(paint.Z, 1));
    }

    /// <summary>
    /// Shutting out red leaves blue and yellow; shutting out orange or white leaves all three.
    /// </summary>
    public static RainbowRushSimpleColorName RandomPrimary(params RainbowRushSimpleColorName[] exclusions) =>
        Pick(Primaries, exclusions);
    public static RainbowRushSimpleColorName Random(params RainbowRushSimpleColorName[] exclusions) => Pick(All, exclusions);

    /// <summary>
    /// What comes of paint that is sprayed on a colour. Only two different primaries make something new; all else is red.
    /// </summary>
    public static RainbowRushSimpleColorName Combine(RainbowRushSimpleColorName color, RainbowRushSimpleColorName other) =>
        (color, other) switch
        {
            (RainbowRushSimpleColorName.Red, RainbowRushSimpleColorName.Yellow)
            or (RainbowRushSimpleColorName.Yellow, RainbowRushSimpleColorName.Red) =>
                RainbowRushSimpleColorName.Orange,
            (RainbowRushSimpleColorName.Red, RainbowRushSimpleColorName.Blue)
            or (RainbowRushSimpleColorName.Blue, RainbowRushSimpleColorName.Red) =>
                RainbowRushSimpleColorName.Purple,
            (RainbowRushSimpleColorName.Yellow, RainbowRushSimpleColorName.Blue)
            or (RainbowRushSimpleColorName.Blue, RainbowRushSimpleColorName.Yellow) =>
                RainbowRushSimpleColorName.Green,
            _ => RainbowRushSimpleColorName.Red,
        };

    /// <summary>
    /// Filters into a new array, so the shared lists stay whole. Exclusions must leave at least one
    /// name over, or Chance gets an empty array.
    /// </summary>
    private static RainbowRushSimpleColorName Pick(RainbowRushSimpleColorName[] from, RainbowRushSimpleColorName[] exclusions) =>
        App.Current.Get<Chance>().Pick(Array.FindAll(from, name => !exclusions.Contains(name)));
}
