/*
 * Makes the pictures with which a drawing appears as if by hand. Draw lays down the lines of
 * chosen parts, and Color puts wax on chosen regions. Both work out a way for the pen and hand it
 * to Add, which makes the picture, paints the order in which its pixels appear, and gives the way
 * back for a pen to follow. Each call adds one layer with its timing.
 */
using System.Xml.Linq;
using Pelmora.ContentBuilder.Coloring;
using Pelmora.Engine.Animation;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Videos;

/// <summary>A drawing in the manner of the colouring pages, which is drawn and coloured stroke by stroke.</summary>
internal sealed class Sketch
{
    private const float StepLength = 6;
    private const float SlantDegrees = -32;

    private static readonly SKRect Sheet = SKRect.Create(LineArt.Width, LineArt.Height);

    /// <summary>Each knows which element of the drawing it belongs to, from 1.</summary>
    private readonly InkShape[] _shapes;
    /// <summary>
    /// Kept apart from the lines, so that colour lies under them in whatever order Draw and Color
    /// are called.
    /// </summary>
    private readonly List<(Artwork Picture, Timing When)> _paints = [];
    private readonly List<(Artwork Picture, Timing When)> _lines = [];
    /// <summary>
    /// Made by the first Color from all shapes and then kept. SpotsOf and MaskOf can only run after
    /// that.
    /// </summary>
    private RegionMap? _regions;

    public Sketch(Source source, string file)
    {
        var reader = new PageReader(source);
        // Each element is read alone in a group, so that all the shapes it yields get its number:
        // three shapes from the second element are all number 2.
        _shapes = [.. XElement.Parse(source.ReadText(file)).Elements()
            .SelectMany((part, i) => reader.ReadInside(new XElement("g", part)).Select(shape => shape with { Number = i + 1 }))];
    }

    /// <summary>From back to front.</summary>
    public IEnumerable<(Artwork Picture, Timing When)> Layers => _paints.Concat(_lines);

    /// <summary>
    /// Draws the lines of some elements, but for what later ones hide; gives the way of the pen, in sizes from the middle.
    /// </summary>
    /// <param name="parts">their numbers; none for all</param>
    public SKPoint[] Draw(int[] parts, SKColor ink, float width, Timing when)
    {
        if (Array.FindIndex(parts, part => !Array.Exists(_shapes, shape => shape.Number == part)) is >= 0 and var wrong)
            throw new FormatException($"the drawing has no part {parts[wrong]}");
        // The index is the place among all shapes, which IsHidden needs. The number will not do,
        // as several shapes can share it.
        var chosen = _shapes.Index().Where(shape => parts.Length == 0 || parts.Contains(shape.Item.Number)).ToArray();
        var way = chosen.Where(shape => shape.Item.Fill != InkFill.Glint)
            .SelectMany(shape => Walk(shape.Item.Path).Where(point => Sheet.Contains(point) && !IsHidden(point, shape.Index)))
            .ToArray();
        // A pen that follows the way needs at least one point to stand at.
        if (way.Length == 0)
            throw new FormatException("nothing of these parts can be seen");

        var area = SKRect.Intersect(Sheet, SKRect.Inflate(InkShape.BoundsOf(chosen.Select(shape => shape.Item)), width, width));
        // The pen only goes round an eye, and all of it is to be there then.
        var hasEyes = Array.Exists(chosen, shape => shape.Item.Fill == InkFill.Ink);
        return Add(_lines, area, way, width + (hasEyes ? 24 : 4), when, canvas =>
        {
            using var line = new SKPaint { Color = ink, IsAntialias = true, IsStroke = true, StrokeWidth = width,
                StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round };
            using var solid = new SKPaint { IsAntialias = true };
            using var eraser = new SKPaint { IsAntialias = true, BlendMode = SKBlendMode.DstOut };
            // All shapes are gone through, not only the chosen ones, because a white one wipes out
            // what lies under it even when it is not drawn itself. The wiped places are clear
            // rather than white, so colour in the layers below still shows.
            foreach (var shape in _shapes)
            {
                if (shape.Fill == InkFill.White)
                    canvas.DrawPath(shape.Path, eraser);
                solid.Color = shape.Fill == InkFill.Glint ? SKColors.White : ink;
                if (parts.Length == 0 || parts.Contains(shape.Number))
                    canvas.DrawPath(shape.Path, shape.Fill is InkFill.Ink or InkFill.Glint ? solid : line);
            }
        });
    }

    /// <summary>Scribbles over the regions at some points, one after another; gives the way of the pen.</summary>
    public SKPoint[] Color(SKPoint[] points, SKColor color, Timing when)
    {
        if (points.Length == 0 || !Array.TrueForAll(points, Sheet.Contains))
            throw new FormatException($"colouring needs 'at' and points within {LineArt.Width} {LineArt.Height}");
        if (_regions == null)
        {
            using var page = new LineArt(_shapes);
            _regions = page.Regions;
        }

        // Two points in one region count once, or the pen would scribble over it twice.
        var ids = points.Select(point => _regions[(int)point.X, (int)point.Y]).Distinct().ToArray();
        var spots = SpotsOf(ids);
        // Each spot stands for a square of one step, so the root of their count times the step is
        // the side of a square as large as all the regions. The rows lie a sixth of that apart:
        // 3600 spots give 60.
        var gap = Math.Clamp(MathF.Sqrt(spots.Sum(region => region.Count())) * StepLength / 6, 30, 120);
        SKPoint[] all = [.. spots.SelectMany(region => region)];
        var area = new SKRect(all.Min(spot => spot.X), all.Min(spot => spot.Y), all.Max(spot => spot.X), all.Max(spot => spot.Y));
        area = SKRect.Intersect(Sheet, SKRect.Inflate(area, 2 * StepLength, 2 * StepLength));
        // The rows are one gap apart and the pen reaches 1.2 gaps to each side, so neighbouring
        // strokes overlap.
        return Add(_paints, area, [.. ids.SelectMany(id => Scribble(spots[id], gap))], gap * 1.2f, when, canvas =>
        {
            // The wax first covers the whole area, and the mask then keeps only what lies in the
            // regions.
            PaintWax(canvas, area, color);
            using var mask = MaskOf(ids);
            using var keep = new SKPaint { BlendMode = SKBlendMode.DstIn };
            canvas.DrawBitmap(mask, 0, 0, new SKSamplingOptions(SKFilterMode.Linear), keep);
        });
    }

    private static SKPoint[] Add(List<(Artwork, Timing)> layers, SKRect area, SKPoint[] way, float reach,
        Timing when, Action<SKCanvas> paint)
    {
        var picture = new Artwork(Artwork.Within(Sheet, area), Artwork.Painting(area, paint))
        {
            DrawOrder = Artwork.Painting(area, canvas =>
            {
                canvas.Clear(SKColors.White);
                using var dab = new SKPaint();
                // Where the pen comes by twice, the first time counts.
                for (var i = way.Length - 1; i >= 0; i--)
                {
                    // Dark comes early and light late: of 100 points, the one at 50 gets 127 and
                    // the last 251. Even the last stays below 254, so the white ground is apart
                    // from every dab.
                    var grey = (byte)(i * 254 / way.Length);
                    dab.Color = new(grey, grey, grey);
                    canvas.DrawCircle(way[i], reach, dab);
                }
            }),
        };
        // Stage.LeadPen goes along the way at an even pace, so the layer has to appear evenly too,
        // or pen and line would part.
        layers.Add((picture, when with { Ease = Ease.Linear }));
        return Array.ConvertAll(way, point => Artwork.Within(Sheet, SKRect.Create(point, SKSize.Empty)).Location);
    }

    private static IEnumerable<SKPoint> Walk(SKPath path)
    {
        // Each contour is measured from its own start, and its very end can be left out: a length
        // of 20 gives points at 0, 6, 12 and 18.
        using var measure = new SKPathMeasure(path);
        do
        {
            for (var along = 0f; along < measure.Length; along += StepLength)
                yield return measure.GetPosition(along);
        }
        while (measure.NextContour());
    }

    /// <summary>To and fro at a slant, from the top down.</summary>
    private static IEnumerable<SKPoint> Scribble(IEnumerable<SKPoint> spots, float gap)
    {
        // Turns the slanted rows level, so that a spot's row and the ends of a row can be told by
        // plain y and x.
        var level = SKMatrix.CreateRotationDegrees(-SlantDegrees);
        // Each row gives its left end and then its right one, so the pen goes back to the left on
        // its way to the next row.
        SKPoint[] turns = [.. spots.GroupBy(spot => (int)MathF.Floor(level.MapPoint(spot).Y / gap))
            .OrderBy(row => row.Key)
            .SelectMany(row => new[] { row.MinBy(spot => level.MapPoint(spot).X), row.MaxBy(spot => level.MapPoint(spot).X) })];
        using var way = new SKPathBuilder();
        way.AddPoly(turns, close: false);
        using var path = way.Detach();
        // A single spot makes a way without length, for which Walk gives nothing, so the first
        // turn is put in by hand. Spreading Walk here also ends it before the path is disposed of.
        return [turns[0], .. Walk(path)];
    }

    /// <summary>Lighter at the top, and streaked as a crayon leaves it.</summary>
    private static void PaintWax(SKCanvas canvas, SKRect area, SKColor color)
    {
        canvas.Clear(color);
        using var fade = SKShader.CreateLinearGradient(area.Location, new(area.Left, area.Bottom),
            [SKColors.White.WithAlpha(60), SKColors.White.WithAlpha(0)], SKShaderTileMode.Clamp);
        using var light = new SKPaint { Shader = fade };
        canvas.DrawRect(area, light);
        // The fixed seed gives the same streaks in every build.
        var chance = new Random(1);
        using var streak = new SKPaint { IsAntialias = true, StrokeCap = SKStrokeCap.Round };
        // An area of 300 by 200 gets 40 streaks.
        for (var i = 0; i < area.Width * area.Height / 1500; i++)
        {
            (streak.Color, streak.StrokeWidth) = (SKColors.White.WithAlpha((byte)chance.Next(8, 30)), chance.Next(4, 12));
            // Streaks run to the right and upwards, so they may start up to 60 left of the area
            // and below it. Otherwise those two edges would get fewer.
            var from = new SKPoint(area.Left - 60 + chance.NextSingle() * (area.Width + 60),
                area.Top + chance.NextSingle() * (area.Height + 60));
            canvas.DrawLine(from, from + SKMatrix.CreateRotationDegrees(SlantDegrees + chance.Next(-6, 6))
                .MapPoint(chance.Next(50, 150), 0), streak);
        }
    }

    /// <summary>
    /// Later shapes lie on top, but only a white one covers, which matches the eraser in Draw.
    /// </summary>
    private bool IsHidden(SKPoint point, int ofShape) =>
        _shapes.Skip(ofShape + 1).Any(shape => shape.Fill == InkFill.White && shape.Path.Contains(point.X, point.Y));

    /// <summary>Points all over some regions, a step apart.</summary>
    private ILookup<int, SKPoint> SpotsOf(int[] ids) => (
        from y in Enumerable.Range(0, (int)(LineArt.Height / StepLength))
        from x in Enumerable.Range(0, (int)(LineArt.Width / StepLength))
        let id = _regions![(int)(x * StepLength), (int)(y * StepLength)]
        where ids.Contains(id)
        select (Id: id, Point: new SKPoint(x * StepLength, y * StepLength))).ToLookup(spot => spot.Id, spot => spot.Point);

    private unsafe SKBitmap MaskOf(int[] ids)
    {
        var mask = new SKBitmap(LineArt.Width, LineArt.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        var pixels = (uint*)mask.GetPixels();
        // All bits or none mean opaque white or clear, whatever the order of the channels. The
        // caller disposes of the mask.
        for (var i = 0; i < LineArt.Width * LineArt.Height; i++)
            pixels[i] = ids.Contains(_regions![i % LineArt.Width, i / LineArt.Width]) ? uint.MaxValue : 0;
        return mask;
    }
}
