using System.Numerics;
using Pelmora.Engine.Values;
using SkiaSharp;
using static System.MathF;

namespace Pelmora.ContentBuilder.Models;

/// <summary>Letters cut out of a board, with soft edges; their middle is the middle of what is to be seen.</summary>
internal sealed class Letters : Shape
{
    private const float StepsPerHeight = 60;

    private readonly List<(Vector2 From, Vector2 To)> _outline = [];
    private readonly float _depth;
    private readonly float _round;

    /// <param name="height">of the font, from line to line</param>
    public Letters(string text, SKTypeface typeface, float height, float depth, float round)
    {
        (_depth, _round) = (depth, round);
        using var font = new SKFont(typeface, 1);
        using var drawn = font.GetTextPath(text);
        // Fonts draw strokes over each other; only the common outline counts.
        using var path = drawn.Simplify() ?? new SKPath(drawn);
        var middle = new Vector2(path.TightBounds.MidX, path.TightBounds.MidY);
        Vector2 Place(SKPoint point) => (new Vector2(point.X, point.Y) - middle) * new Vector2(height, -height);

        using var measure = new SKPathMeasure(path, true, 100);
        do
        {
            var steps = Math.Max((int)(measure.Length * StepsPerHeight), 3);
            for (var i = 0; i < steps; i++)
                _outline.Add((Place(measure.GetPosition(measure.Length * i / steps)), Place(measure.GetPosition(measure.Length * (i + 1) / steps))));
        }
        while (measure.NextContour());
        var size = new Vector2(path.TightBounds.Width, path.TightBounds.Height) * height;
        Bounds = new(Vector3.Zero, new(size, depth));
    }

    public override Bounds Bounds { get; }

    public override float Distance(Vector3 place)
    {
        var aside = ToOutline(new(place.X, place.Y)) + _round;
        var along = Abs(place.Z) - _depth / 2 + _round;
        return Min(Max(aside, along), 0) + new Vector2(Max(aside, 0), Max(along, 0)).Length() - _round;
    }

    private float ToOutline(Vector2 place)
    {
        var nearest = float.MaxValue;
        var isInside = false;
        foreach (var (from, to) in _outline)
        {
            var line = to - from;
            var fromStart = place - from;
            var foot = line * Math.Clamp(Vector2.Dot(fromStart, line) / Max(line.LengthSquared(), 1e-12f), 0, 1);
            nearest = Min(nearest, (fromStart - foot).LengthSquared());
            if (from.Y > place.Y != to.Y > place.Y && place.X < from.X + (place.Y - from.Y) / line.Y * line.X)
                isInside = !isInside;
        }

        return isInside ? -Sqrt(nearest) : Sqrt(nearest);
    }
}
