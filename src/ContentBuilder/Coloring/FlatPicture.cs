/*
 * Sorts the shapes of a flat picture into paper to colour, solid ink and what is dropped. Read
 * goes through them from the bottom up, measures each and compares it with the parts kept so far,
 * so the order of the shapes decides the result. Sizes are taken in units of the enlarged picture,
 * while the paths stay in the coordinates of the source. At the end DrawSolid enlarges round ink
 * parts as eyes and adds their glints.
 */
using System.Xml.Linq;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Coloring;

/// <summary>Turns a flat, coloured picture of the pack into shapes for the pen, without what nobody could colour.</summary>
public static class FlatPicture
{
    private const float SmallestArea = 1000;
    private const float ThinnestWidth = 24;
    private const float WidestRim = 32;
    private const float LargestEye = 8000;

    /// <summary>The pack draws eyes as dots; friendly ones are larger and have a glint.</summary>
    private const float EyeGrowth = 1.35f;
    private const float GlintShare = 0.2f;

    private sealed record Part(SKPath Path, SKColor Color, InkFill Fill, float Area, float Length, int Number)
    {
        public InkShape ToShape() => new(Path, Fill, Number);
    }

    /// <param name="unitsPerPixel">how much the picture will be enlarged</param>
    /// <param name="without">the numbers of shapes to leave out</param>
    public static IReadOnlyList<InkShape> Read(XElement svg, float unitsPerPixel, params IReadOnlyCollection<int> without)
    {
        var parts = new List<Part>();
        var number = 0;
        foreach (var shape in ShapeReader.ReadAll(svg))
        {
            // Counted before anything is skipped, so leaving one shape out does not change the
            // numbers of the others.
            number++;
            if (shape.Color.Alpha == 0 || without.Contains(number))
                continue;
            var part = Measure(shape.Path, shape.Color, unitsPerPixel, number);
            // A long strip has about twice its length as outline, so this comes close to its
            // width: 100 by 10 gives 2000 / 220, about 9. For a disc it is the radius.
            var width = 2 * part.Area / part.Length;
            // The weights add up to 10, so grey counts as dark below 70 of 255. Pure blue is dark
            // with 255, pure red is not with 765.
            var isDark = shape.Color.Red * 3 + shape.Color.Green * 6 + shape.Color.Blue < 700;
            // Dark and small or thin becomes ink, where a round shape may be twice as large as
            // another. Other small or thin shapes are dropped, and so is one that leaves just a
            // rim of a part below it. A shape in the colour of the white part directly before it
            // is merged into that part, which keeps its number.
            if (isDark && (part.Area < (IsRound(part.Path) ? LargestEye : LargestEye / 2) || width < ThinnestWidth))
                parts.Add(part with { Fill = InkFill.Ink });
            else if (part.Area < SmallestArea || width < ThinnestWidth || parts.Any(other => IsRimOf(other, part)))
                continue;
            else if (parts.Count > 0 && parts[^1] is { Fill: InkFill.White } last && last.Color == part.Color)
                parts[^1] = Measure(last.Path.Op(part.Path, SKPathOp.Union), part.Color, unitsPerPixel, last.Number);
            else
                parts.Add(part);
        }

        return [.. parts.SelectMany(part => part.Fill == InkFill.Ink ? DrawSolid(part) : [part.ToShape()])];
    }

    /// <summary>Whether the one below would show as nothing but a thin rim around the new shape.</summary>
    private static bool IsRimOf(Part below, Part part)
    {
        // The difference in area, spread along the outline, is the mean width of the rim: (100000
        // - 80000) / 1000 gives 20, which is within the limit. The check below allows a twentieth
        // of the new shape to stick out.
        if (below.Fill != InkFill.White || part.Area > below.Area || (below.Area - part.Area) / part.Length > WidestRim)
            return false;
        using var outside = part.Path.Op(below.Path, SKPathOp.Difference);
        return AreaOf(outside) < AreaOf(part.Path) * 0.05f;
    }

    private static IEnumerable<InkShape> DrawSolid(Part part)
    {
        if (!IsRound(part.Path))
            return [part.ToShape()];

        var bounds = part.Path.TightBounds;
        using var glint = new SKPathBuilder();
        // An eye 10 wide and high grows to 13.5 and gets a glint of radius 2.7, a little up and
        // left of its middle.
        var radius = MathF.Min(bounds.Width, bounds.Height) * GlintShare * EyeGrowth;
        glint.AddCircle(bounds.MidX - radius * 0.7f, bounds.MidY - bounds.Height * 0.22f * EyeGrowth, radius);
        var eye = part.ToShape().Moved(SKMatrix.CreateScale(EyeGrowth, EyeGrowth, bounds.MidX, bounds.MidY));
        return [eye, new(glint.Detach(), InkFill.Glint, part.Number)];
    }

    private static bool IsRound(SKPath path)
    {
        var bounds = path.TightBounds;
        var isLong = bounds.Width > bounds.Height * 2.2f || bounds.Height > bounds.Width * 2.2f;
        // An ellipse fills 0.785 of its bounds and passes, a triangle fills half and does not. A
        // square passes too.
        return !isLong && AreaOf(path) > bounds.Width * bounds.Height * 0.74f;
    }

    private static Part Measure(SKPath path, SKColor color, float unitsPerPixel, int number)
    {
        using var measure = new SKPathMeasure(path, false, 8);
        var length = 0f;
        do
            length += measure.Length;
        while (measure.NextContour());
        var area = AreaOf(path) * unitsPerPixel * unitsPerPixel;
        // Outlines of holes count towards the length. The lower limit of 1 keeps the divisions by
        // it from failing on an empty path.
        return new(path, color, InkFill.White, area, MathF.Max(length * unitsPerPixel, 1), number);
    }

    private static float AreaOf(SKPath path)
    {
        // A region consists of whole pixels, so the path is enlarged first and the sum divided by
        // 16 * 16. Its rectangles do not overlap, so adding them up counts nothing twice.
        const int StepsPerPixel = 16;
        using var scaled = new SKPath(path);
        scaled.Transform(SKMatrix.CreateScale(StepsPerPixel, StepsPerPixel));
        using var everywhere = new SKRegion(SKRectI.Ceiling(scaled.Bounds, outwards: true));
        using var region = new SKRegion();
        region.SetPath(scaled, everywhere);
        using var stripes = region.CreateRectIterator();
        var area = 0f;
        while (stripes.Next(out var stripe))
            area += stripe.Width * stripe.Height;
        return area / (StepsPerPixel * StepsPerPixel);
    }
}
