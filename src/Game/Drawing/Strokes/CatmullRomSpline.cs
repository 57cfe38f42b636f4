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

        var start = ((p1 - p0) / before - (p2 - p0) / (before + between) + (p2 - p1) / between) * between;
        var end = ((p2 - p1) / between - (p3 - p1) / (between + after) + (p3 - p2) / after) * between;
        return (InitCubicPoly(p1.X, p2.X, start.X, end.X), InitCubicPoly(p1.Y, p2.Y, start.Y, end.Y));
    }

    /// <summary>From one value to another, leaving and arriving with the given slopes.</summary>
    public static CubicPoly InitCubicPoly(float from, float to, float startSlope, float endSlope) => new(
        from, startSlope, -3 * from + 3 * to - 2 * startSlope - endSlope, 2 * from - 2 * to + startSlope + endSlope);

    private static float Spacing(Vector2 from, Vector2 to) => MathF.Sqrt(Vector2.Distance(from, to));
}
