using SkiaSharp;

namespace Pelmora.ContentBuilder.Pictures;

/// <summary>The outlines of buttons and panels, with the upper left corner at 0.</summary>
public static class ToyShapes
{
    /// <summary>Half way between a circle and a square.</summary>
    public static SKPath Pebble(float width, float height)
    {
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
        using var round = Round(width, height, corner);
        using var tail = new SKPathBuilder();
        var left = corner * 0.9f;
        tail.MoveTo(left, height - corner * 0.5f);
        tail.CubicTo(left, height + corner * 0.2f, left - corner * 0.1f, height + corner * 0.5f, left - corner * 0.35f, height + corner * 0.72f);
        tail.CubicTo(left + corner * 0.3f, height + corner * 0.68f, left + corner * 0.85f, height + corner * 0.4f, left + corner * 1.05f, height - corner * 0.1f);
        tail.Close();
        using var drop = tail.Detach();
        using var bubble = round.Op(drop, SKPathOp.Union);
        using var soft = new SKPaint { PathEffect = SKPathEffect.CreateCorner(corner * 0.3f) };
        return soft.GetFillPath(bubble);
    }

    /// <summary>A round seal with a wavy edge.</summary>
    public static SKPath Badge(float size)
    {
        const int Waves = 12;
        const float Depth = 0.045f;
        return Closed(Waves * 16, angle =>
        {
            var reach = size / 2 * (1 - Depth + Depth * MathF.Cos(angle * Waves));
            return new(size / 2 + MathF.Cos(angle) * reach, size / 2 + MathF.Sin(angle) * reach);
        });
    }

    private static SKPath Closed(int corners, Func<float, SKPoint> cornerAt)
    {
        using var shape = new SKPathBuilder();
        shape.AddPoly([.. Enumerable.Range(0, corners).Select(i => cornerAt(i * MathF.Tau / corners))]);
        return shape.Detach();
    }
}
