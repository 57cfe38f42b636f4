/*
 * Builds closed outlines as paths that the caller must dispose. Pebble and Badge go once around a
 * full turn and give Closed a point for each angle, while Round and Bubble are put together from
 * ready shapes and curves. Bubble's tail hangs below the height it is given.
 */
using SkiaSharp;

namespace Pelmora.ContentBuilder.Pictures;

/// <summary>The outlines of buttons and panels, with the upper left corner at 0.</summary>
public static class ToyShapes
{
    /// <summary>Half way between a circle and a square.</summary>
    public static SKPath Pebble(float width, float height)
    {
        // With 2 this would be an ellipse, and larger values come nearer to a rectangle. At 45
        // degrees a point lies 0.80 of the half width from the middle, where an ellipse has 0.71.
        const float Roundness = 3.1f;
        return Closed(160, angle =>
        {
            var (y, x) = MathF.SinCos(angle);
            return new(
                (1 + MathF.Sign(x) * MathF.Pow(MathF.Abs(x), 2 / Roundness)) * width / 2,
                (1 + MathF.Sign(y) * MathF.Pow(MathF.Abs(y), 2 / Roundness)) * height / 2);
        });
    }

    public static SKPath Round(float width, float height, float corner)
    {
        using var round = new SKPathBuilder();
        round.AddRoundRect(new(0, 0, width, height), corner, corner);
        return round.Detach();
    }

    /// <summary>Somebody who stands below on the left says it.</summary>
    public static SKPath Bubble(float width, float height, float corner)
    {
        // The tip lies below the body: with the circle around it, the tail reaches about 0.68 of a
        // corner under the height, which a caller must leave room for.
        var (tip, thickness) = (new SKPoint(corner * 0.55f, height + corner * 0.52f), corner * 0.16f);
        using var tail = new SKPathBuilder();
        // The tail starts and ends inside the body, so that the union leaves no seam.
        tail.MoveTo(corner * 0.8f, height - corner * 0.5f);
        tail.CubicTo(corner * 0.85f, height, corner * 0.72f, height + corner * 0.2f, tip.X - thickness * 0.75f,
            tip.Y - thickness * 0.66f);
        tail.LineTo(tip.X + thickness * 0.3f, tip.Y + thickness * 0.95f);
        tail.CubicTo(corner, height + corner * 0.56f, corner * 1.4f, height + corner * 0.4f,
            corner * 1.52f, height - corner * 0.12f);
        tail.Close();
        tail.AddCircle(tip.X, tip.Y, thickness);
        using var drop = tail.Detach();
        using var round = Round(width, height, corner);
        using var whole = drop.Op(round, SKPathOp.Union);
        // Rounds the joined outline, and with it the creases where tail and body meet, which exist
        // only after the union.
        using var soft = new SKPaint { PathEffect = SKPathEffect.CreateCorner(corner * 0.12f) };
        return soft.GetFillPath(whole);
    }

    /// <summary>A round seal with a wavy edge.</summary>
    public static SKPath Badge(float size)
    {
        const int Waves = 12;
        const float Depth = 0.045f;
        return Closed(Waves * 16, angle =>
        {
            // The reach swings between the full radius and 0.91 of it, so the waves cut inwards
            // and stay within the size: for 100, between 50 and 45.5.
            var reach = size / 2 * (1 - Depth + Depth * MathF.Cos(angle * Waves));
            return new(size / 2 + MathF.Cos(angle) * reach, size / 2 + MathF.Sin(angle) * reach);
        });
    }

    /// <summary>
    /// The angles start at the right and stop one step short of a full turn, since the polygon
    /// closes itself.
    /// </summary>
    private static SKPath Closed(int corners, Func<float, SKPoint> cornerAt)
    {
        using var shape = new SKPathBuilder();
        shape.AddPoly([.. Enumerable.Range(0, corners).Select(i => cornerAt(i * MathF.Tau / corners))]);
        return shape.Detach();
    }
}
