/*
 * Gives the signed distance to a solid made of text, negative inside. The constructor breaks the
 * outline into short straight pieces, measures each point of a square table against all of them
 * and then smooths the table; later calls no longer touch the pieces. Distance combines a blended
 * look-up for the front view with the thickness along z.
 */
using System.Numerics;
using Pelmora.Engine.Values;
using SkiaSharp;
using static System.MathF;

namespace Pelmora.ContentBuilder.Models;

/// <summary>Letters cut out of a board, with soft edges; their middle is the middle of what is to be seen.</summary>
internal sealed class Letters : Shape
{
    private const float StepsPerHeight = 60;
    private const int GridSize = 240;

    private readonly List<(Vector2 From, Vector2 To)> _outline = [];

    /// <summary>Outlines are long, so the way to them is only looked up.</summary>
    private readonly float[] _distances = new float[GridSize * GridSize];
    private readonly float _cell;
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
        // Skia's y runs downwards and the model's upwards, hence the negative height.
        Vector2 Place(SKPoint point) => (new Vector2(point.X, point.Y) - middle) * new Vector2(height, -height);

        using var measure = new SKPathMeasure(path, true, 100);
        do
        {
            // The font has size 1, so lengths count in font heights: a contour 2.5 long gets 150
            // pieces, and even a tiny one gets 3.
            var steps = Math.Max((int)(measure.Length * StepsPerHeight), 3);
            for (var i = 0; i < steps; i++)
                _outline.Add((Place(measure.GetPosition(measure.Length * i / steps)),
                    Place(measure.GetPosition(measure.Length * (i + 1) / steps))));
        }
        while (measure.NextContour());
        var size = new Vector2(path.TightBounds.Width, path.TightBounds.Height) * height;
        Bounds = new(Vector3.Zero, new(size, depth));
        _cell = 1.3f * Max(size.X, size.Y) / GridSize;
        for (var i = 0; i < _distances.Length; i++)
            _distances[i] = ToOutline((new Vector2(i % GridSize, i / GridSize) - new Vector2((GridSize - 1) / 2f)) * _cell);
        // In the middle of strokes the distance has a ridge, which would be seen as a crease.
        for (var pass = 0; pass < 12; pass++)
            Soften();
    }

    public override Bounds Bounds { get; }

    public override float Distance(Vector3 place)
    {
        // The body is shrunk by the rounding and grown again at the end. With depth 0.4, rounding
        // 0.05 and a look-up of -0.2, z = 0.3 gives aside -0.15 and along 0.15, thus a distance of
        // 0.15 - 0.05 = 0.1.
        var aside = LookUp(new(place.X, place.Y)) + _round;
        var along = Abs(place.Z) - _depth / 2 + _round;
        return Min(Max(aside, along), 0) + new Vector2(Max(aside, 0), Max(along, 0)).Length() - _round;
    }

    private void Soften()
    {
        // Neighbours are read from a copy, or values already smoothed would leak into the next
        // ones. The weights add up to 1, so even slopes stay as they are, while a long ridge of -3
        // between two rows of -2 rises to -2.7.
        var before = (float[])_distances.Clone();
        for (var i = GridSize + 1; i < before.Length - GridSize - 1; i++)
            _distances[i] =
                before[i] * 0.4f + (before[i - 1] + before[i + 1] + before[i - GridSize] + before[i + GridSize]) * 0.15f;
    }

    private float LookUp(Vector2 place)
    {
        var at = place / _cell + new Vector2((GridSize - 1) / 2f);
        var near = Vector2.Clamp(at, Vector2.Zero, new(GridSize - 1.001f));
        var (x, y) = ((int)near.X, (int)near.Y);
        var (u, v, i) = (near.X - x, near.Y - y, y * GridSize + x);
        var lower = _distances[i] + (_distances[i + 1] - _distances[i]) * u;
        var upper = _distances[i + GridSize] + (_distances[i + GridSize + 1] - _distances[i + GridSize]) * u;
        // Beyond the table, the way back to its rim is added to the value there, so that distances
        // keep growing.
        return lower + (upper - lower) * v + (at - near).Length() * _cell;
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
            // Each piece crossed on the way to the right flips the answer, so the hole of a
            // letter, with two crossings, counts as outside. Level pieces fail the first test,
            // which keeps the division by line.Y from meeting zero.
            if (from.Y > place.Y != to.Y > place.Y && place.X < from.X + (place.Y - from.Y) / line.Y * line.X)
                isInside = !isInside;
        }

        return isInside ? -Sqrt(nearest) : Sqrt(nearest);
    }
}
