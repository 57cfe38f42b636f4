using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Pelmora.Engine.Texts;

/// <summary>The outline of a glyph as short straight lines, and how far from it each pixel of a picture is.</summary>
internal sealed class GlyphShape
{
    private const int CurveSteps = 6;

    private readonly List<(Vector2 From, Vector2 To)> _lines = [];

    public GlyphShape(SKPath path)
    {
        // Parts of a glyph may overlap; only the edge of the whole counts.
        using var whole = path.Simplify() ?? path;
        using var pieces = whole.CreateRawIterator();
        var points = new SKPoint[4];
        var (start, last) = (Vector2.Zero, Vector2.Zero);
        while (pieces.Next(points) is var verb && verb != SKPathVerb.Done)
        {
            var (a, b, c, d) = (ToVector(points[0]), ToVector(points[1]), ToVector(points[2]), ToVector(points[3]));
            switch (verb)
            {
                case SKPathVerb.Move:
                    (start, last) = (a, a);
                    break;
                case SKPathVerb.Line:
                    AddLine(a, last = b);
                    break;
                case SKPathVerb.Quad:
                    AddCurve(a, a + (b - a) * 2 / 3, c + (b - c) * 2 / 3, last = c);
                    break;
                case SKPathVerb.Cubic:
                    AddCurve(a, b, c, last = d);
                    break;
                case SKPathVerb.Close:
                    AddLine(last, last = start);
                    break;
            }
        }
    }

    /// <summary>
    /// Fills a picture, whose corner lies at the given place, with the depth of each pixel's middle inside of the glyph:
    /// negative outside, and never more than the reach away from 0.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void FillDepths(Vector2 corner, int width, int height, float reach, Span<float> depths)
    {
        depths.Fill(reach * reach);
        foreach (var (from, to) in _lines)
        {
            // Only what is near a line can have it as its nearest.
            var min = Vector2.Min(from, to) - corner - new Vector2(reach);
            var max = Vector2.Max(from, to) - corner + new Vector2(reach);
            var along = to - from;
            var perLength = 1 / along.LengthSquared();
            for (var row = Math.Max((int)min.Y, 0); row < Math.Min(max.Y, height); row++)
            {
                for (var column = Math.Max((int)min.X, 0); column < Math.Min(max.X, width); column++)
                {
                    var away = corner + new Vector2(column + 0.5f, row + 0.5f) - from;
                    away -= along * Math.Clamp(Vector2.Dot(away, along) * perLength, 0, 1);
                    ref var depth = ref depths[row * width + column];
                    depth = Math.Min(depth, away.LengthSquared());
                }
            }
        }

        Span<float> crossings = stackalloc float[64];
        for (var row = 0; row < height; row++)
        {
            var edges = crossings[..FindCrossings(corner.Y + row + 0.5f, crossings)];
            edges.Sort();
            var passed = 0;
            for (var column = 0; column < width; column++)
            {
                while (passed < edges.Length && edges[passed] < corner.X + column + 0.5f)
                    passed++;
                ref var depth = ref depths[row * width + column];
                depth = passed % 2 == 1 ? MathF.Sqrt(depth) : -MathF.Sqrt(depth);
            }
        }
    }

    /// <summary>Where a level line enters and leaves the glyph.</summary>
    private int FindCrossings(float y, Span<float> crossings)
    {
        var count = 0;
        foreach (var (from, to) in _lines)
        {
            if (from.Y > y != to.Y > y && count < crossings.Length)
                crossings[count++] = from.X + (y - from.Y) / (to.Y - from.Y) * (to.X - from.X);
        }

        return count;
    }

    private static Vector2 ToVector(SKPoint point) => new(point.X, point.Y);

    private void AddLine(Vector2 from, Vector2 to)
    {
        if (from != to)
            _lines.Add((from, to));
    }

    private void AddCurve(Vector2 from, Vector2 pullFrom, Vector2 pullTo, Vector2 to)
    {
        var last = from;
        for (var i = 1; i <= CurveSteps; i++)
        {
            var (t, u) = (i / (float)CurveSteps, 1 - i / (float)CurveSteps);
            AddLine(last, last = u * u * u * from + 3 * u * u * t * pullFrom + 3 * u * t * t * pullTo + t * t * t * to);
        }
    }
}
