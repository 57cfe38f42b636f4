using System.Globalization;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Coloring;

/// <summary>A soft line through points, such as "0 0 100 -50! 200 0"; it bends in all of them but those with a "!".</summary>
public sealed class SmoothLine
{
    private readonly record struct Knot(SKPoint Place, bool IsCorner);

    private readonly Knot[] _knots;
    private readonly bool _isClosed;

    public SmoothLine(string points, bool isClosed)
    {
        var words = points.Split([' ', ',', '\n', '\t', '\r'], StringSplitOptions.RemoveEmptyEntries);
        if (words.Length < 4 || words.Length % 2 > 0)
            throw new FormatException($"'{points}' are no points");
        _knots = [.. words.Chunk(2)
            .Select(pair => new Knot(new(Number(pair[0]), Number(pair[1].TrimEnd('!'))), pair[1].EndsWith('!')))];
        _isClosed = isClosed;
    }

    public SKPath Draw()
    {
        using var path = new SKPathBuilder();
        path.MoveTo(_knots[0].Place);
        for (var i = 0; i < (_isClosed ? _knots.Length : _knots.Length - 1); i++)
        {
            var (start, end) = (_knots[i].Place, KnotAt(i + 1).Place);
            var chord = end - start;
            var (leaving, arriving) = (DirectionAt(i), DirectionAt(i + 1));
            // Where a corner leaves the direction open, the line runs in the arc that its other end begins.
            var (first, last) = (leaving ?? Mirror(arriving ?? chord, chord), arriving ?? Mirror(leaving ?? chord, chord));
            path.CubicTo(start + Handle(first, chord), end - Handle(last, chord), end);
        }

        if (_isClosed)
            path.Close();
        return path.Detach();
    }

    /// <summary>
    /// The outline of a line so thick: an arm, a tail or a trunk. The widths follow each other from its start to its end.
    /// </summary>
    public SKPath Thicken(IReadOnlyList<float> widths)
    {
        const float StepUnits = 2;
        using var line = Draw();
        using var measure = new SKPathMeasure(line, false, 8);
        var stepCount = Math.Max(2, (int)(measure.Length / StepUnits));
        using var path = new SKPathBuilder();
        var (left, right) = (new List<SKPoint>(), new List<SKPoint>());
        for (var i = 0; i <= stepCount; i++)
        {
            measure.GetPositionAndTangent(measure.Length * i / stepCount, out var place, out var tangent);
            var along = (widths.Count - 1f) * i / stepCount;
            var before = Math.Min((int)along, widths.Count - 1);
            var radius = float.Lerp(widths[before], widths[Math.Min(before + 1, widths.Count - 1)], along - before) / 2;
            left.Add(new(place.X + tangent.Y * radius, place.Y - tangent.X * radius));
            right.Add(new(place.X - tangent.Y * radius, place.Y + tangent.X * radius));
            if (i == 0 || i == stepCount)
                path.AddCircle(place.X, place.Y, radius);
        }

        right.Reverse();
        using var sides = new SKPathBuilder();
        sides.AddPoly([.. left, .. right], true);
        using var ends = path.Detach();
        using var middle = sides.Detach();
        using var whole = middle.Simplify() ?? new SKPath(middle);
        return whole.Op(ends, SKPathOp.Union) ?? new SKPath(middle);
    }

    private static float Number(string word) =>
        float.TryParse(word, CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new FormatException($"'{word}' is no number");

    private Knot KnotAt(int index) => _knots[(index + _knots.Length) % _knots.Length];

    /// <summary>None at a corner and at an open end. The nearer neighbour says more, as it does on a circle.</summary>
    private SKPoint? DirectionAt(int index)
    {
        var knot = KnotAt(index);
        if (knot.IsCorner || !_isClosed && (index == 0 || index == _knots.Length - 1))
            return null;
        var (before, after) = (knot.Place - KnotAt(index - 1).Place, KnotAt(index + 1).Place - knot.Place);
        var (near, far) = (MathF.Max(before.Length, 1e-3f), MathF.Max(after.Length, 1e-3f));
        return new(before.X / near * far + after.X / far * near, before.Y / near * far + after.Y / far * near);
    }

    private static SKPoint Mirror(SKPoint direction, SKPoint chord)
    {
        var share = 2 * (direction.X * chord.X + direction.Y * chord.Y) / MathF.Max(chord.LengthSquared, 1e-6f);
        return new(chord.X * share - direction.X, chord.Y * share - direction.Y);
    }

    /// <summary>As long as it takes for an arc of a circle.</summary>
    private static SKPoint Handle(SKPoint direction, SKPoint chord)
    {
        var lengths = MathF.Max(direction.Length * chord.Length, 1e-6f);
        var cosine = Math.Clamp((direction.X * chord.X + direction.Y * chord.Y) / lengths, -0.5f, 1);
        var length = chord.Length / (1.5f * (1 + cosine)) / MathF.Max(direction.Length, 1e-6f);
        return new(direction.X * length, direction.Y * length);
    }
}
