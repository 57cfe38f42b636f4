using System.Numerics;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Alphabet;

/// <summary>
/// A character as the way of a very fat pen, on a square of 1000 around 0, with y up. Its picture, its touch area and its guide
/// all follow from the same strokes, so they cannot disagree.
/// </summary>
internal sealed class LetterForm
{
    public const float Size = 1000;
    public const float PenWidth = 204;

    private const float OutlineStep = 30;

    private readonly SKPath _way;

    private LetterForm(SKPath way) => _way = way;

    /// <summary>From the path data of an SVG, in which y goes down; none when it is no such thing.</summary>
    public static LetterForm? Read(string strokes)
    {
        if (SKPath.ParseSvgPathData(strokes) is not { IsEmpty: false } way)
            return null;
        way.Transform(SKMatrix.CreateScale(1, -1));
        return new(way);
    }

    /// <summary>What a pen of this width covers.</summary>
    public SKPath Fatten(float width, float scale = 1)
    {
        using var pen =
            new SKPaint { IsStroke = true, StrokeWidth = width, StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round };
        using var covered = pen.GetFillPath(_way);
        var form = covered.Simplify() ?? new SKPath(covered);
        form.Transform(SKMatrix.CreateScale(scale, scale));
        return form;
    }

    /// <summary>Each stroke as cubic curves of four points.</summary>
    public List<List<Vector2[]>> Strokes()
    {
        var strokes = new List<List<Vector2[]>>();
        using var parts = _way.CreateRawIterator();
        var points = new SKPoint[4];
        for (var verb = parts.Next(points); verb != SKPathVerb.Done; verb = parts.Next(points))
        {
            var at = Array.ConvertAll(points, point => new Vector2(point.X, point.Y));
            if (verb == SKPathVerb.Move)
                strokes.Add([]);
            else if (verb == SKPathVerb.Line)
                strokes[^1].Add([at[0], Vector2.Lerp(at[0], at[1], 1 / 3f), Vector2.Lerp(at[0], at[1], 2 / 3f), at[1]]);
            else if (verb is SKPathVerb.Quad or SKPathVerb.Conic)
                strokes[^1].Add(Bow(at, verb == SKPathVerb.Conic ? parts.ConicWeight() : 1));
            else if (verb == SKPathVerb.Cubic)
                strokes[^1].Add(at);
        }

        return strokes;
    }

    /// <summary>A polygon has one outline only, so each hole is reached through a slit without width.</summary>
    public List<Vector2> Outline()
    {
        using var form = Fatten(PenWidth);
        using var measure = new SKPathMeasure(form, true);
        var outline = Walk(measure);
        while (measure.NextContour())
        {
            var other = Walk(measure);
            var (here, there) = outline.Index().SelectMany(_ => other.Index(), (one, two) => (one, two))
                .MinBy(pair => Vector2.DistanceSquared(pair.one.Item, pair.two.Item));
            outline.InsertRange(here.Index, [here.Item, .. other[there.Index..], .. other[..there.Index], there.Item]);
        }

        return outline;
    }

    private static List<Vector2> Walk(SKPathMeasure contour)
    {
        var steps = Math.Max(3, (int)(contour.Length / OutlineStep));
        return [.. Enumerable.Range(0, steps).Select(step => contour.GetPosition(contour.Length * step / steps))
            .Select(at => new Vector2(at.X, at.Y))];
    }

    /// <summary>The cubic curve that meets an arc at its ends and in its middle.</summary>
    private static Vector2[] Bow(Vector2[] at, float weight)
    {
        var pull = 4 * weight / (3 * (1 + weight));
        return [at[0], Vector2.Lerp(at[0], at[1], pull), Vector2.Lerp(at[2], at[1], pull), at[2]];
    }
}
