namespace Pelmora.Drawing.Strokes;

/// <summary>Smooth curves through given points.</summary>
public static class CatmullRomSpline
{
    private const float Closest = 1e-4f;

    /// <summary>
    /// The piece from the second to the third of four points. It follows quick fingers without loops or overshoot, since far
    /// points weigh by the root of their distance.
    /// </summary>
    public static (CubicPoly X, CubicPoly Y) InitCentripetalCR(Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3)
    {
        var (before, between, after) = (Spacing(p0, p1), Spacing(p1, p2), Spacing(p2, p3));
        if (between < Closest)
            between = 1;
        if (before < Closest)
            before = between;
        if (after < Closest)
            after = between;

        return (InitNonuniformCatmullRom(p0.X, p1.X, p2.X, p3.X, before, between, after),
            InitNonuniformCatmullRom(p0.Y, p1.Y, p2.Y, p3.Y, before, between, after));
    }

    /// <summary>The piece from the second to the third of four values that are equally far from each other.</summary>
    public static CubicPoly InitCatmullRom(float x0, float x1, float x2, float x3) =>
        InitCubicPoly(x1, x2, (x2 - x0) * 0.5f, (x3 - x1) * 0.5f);

    /// <summary>The same for values with these distances between them.</summary>
    public static CubicPoly InitNonuniformCatmullRom(
        float x0, float x1, float x2, float x3, float before, float between, float after)
    {
        var start = (x1 - x0) / before - (x2 - x0) / (before + between) + (x2 - x1) / between;
        var end = (x2 - x1) / between - (x3 - x1) / (between + after) + (x3 - x2) / after;
        return InitCubicPoly(x1, x2, start * between, end * between);
    }

    /// <summary>From one value to another, leaving and arriving with the given slopes.</summary>
    public static CubicPoly InitCubicPoly(float from, float to, float startSlope, float endSlope) => new(
        from, startSlope, -3 * from + 3 * to - 2 * startSlope - endSlope, 2 * from - 2 * to + startSlope + endSlope);

    private static float Spacing(Vector2 from, Vector2 to) => MathF.Sqrt(Vector2.Distance(from, to));
}
