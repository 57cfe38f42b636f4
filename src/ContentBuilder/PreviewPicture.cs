/*
 * Gives bitmaps for the names that match a pattern, so that they can be looked at side by side.
 * Find sends a pattern that starts with "pack:" to the picture packs and any other to the content
 * folder. Pack pictures come as SVG text and are drawn as they are or as line art; content is
 * treated by the ending of its source, either drawn here or taken from the build cache. Both ways
 * share DrawLines. The sequences are lazy: a picture is drawn when the caller reaches it, and
 * nothing here disposes the bitmaps handed out.
 */
using System.IO.Enumeration;
using System.Xml.Linq;
using Pelmora.ContentBuilder.Coloring;
using Pelmora.ContentBuilder.Pictures;
using Pelmora.ContentBuilder.Videos;
using SkiaSharp;

namespace Pelmora.ContentBuilder;

/// <summary>A picture that an author wants to see before it is in the game.</summary>
public sealed record PreviewPicture(string Name, SKBitmap Bitmap)
{
    private const int PackSize = 512;
    private const float LineUnitsPerPixel = 25;
    private const int LinesSize = 820;

    /// <summary>
    /// DrawPage takes a region's number modulo the nine entries, so region 10 has the same colour
    /// as region 1. They are light, since they are multiplied with the page and its lines have to
    /// stay visible.
    /// </summary>
    private static readonly SKColor[] Pastels =
    [
        SKColors.White, new(0xFFE3F5FF), new(0xFFFFD9E4), new(0xFFFFF3C2), new(0xFFD9F5CF), new(0xFFE8DCFF), new(0xFFFFE2C7),
        new(0xFFD2F4EE), new(0xFFF7E3F7),
    ];

    /// <param name="pattern">
    /// "drawing/stickers/*" for what the content makes, "pack:*bear*" for the packs, "pack:flat/*bear*" for their flat pictures,
    /// and "pack:lines/*bear*" for these as line art; a single one shows the numbers of its shapes
    /// </param>
    public static IEnumerable<PreviewPicture> Find(string contentFolder, string pattern) =>
        pattern.StartsWith("pack:", StringComparison.Ordinal)
            ? FindInPacks(contentFolder, pattern["pack:".Length..])
            : FindInContent(contentFolder, pattern);

    private static IEnumerable<PreviewPicture> FindInPacks(string contentFolder, string pattern)
    {
        var folder = Path.GetDirectoryName(pattern)!;
        var source = new Source(contentFolder, "", "", "", new Dictionary<string, string>());
        foreach (var name in Packs.PictureNames(flat: folder.Length > 0))
        {
            // Only the part after the folder is compared, and upper and lower case count as the
            // same.
            if (!FileSystemName.MatchesSimpleExpression(Path.GetFileName(pattern), name))
                continue;
            // Line art is made from the flat pictures too, so "lines" also reads from "flat/".
            var svg = source.ReadText($"pack:{(folder.Length > 0 ? "flat/" : "")}{name}");
            yield return new(name, folder == "lines"
                ? DrawLines(FlatPicture.Read(XElement.Parse(svg), LineUnitsPerPixel), pattern)
                : Draw(source, svg));
        }
    }

    private static SKBitmap Draw(Source source, string svg)
    {
        using var drawing = SvgDrawing.Read(source, svg, isPack: true);
        return drawing.Draw(PackSize, PackSize);
    }

    private static SKBitmap DrawLines(IReadOnlyList<InkShape> drawing, string pattern)
    {
        var bounds = InkShape.BoundsOf(drawing);
        // The longer side fills the picture except for one pen width at either edge, and the
        // shorter keeps its proportion. The matrix then brings the middle of the drawing to zero
        // before scaling, so that it ends at 410, 410.
        var scale = (LinesSize - 2 * Pen.Width) / MathF.Max(bounds.Width, bounds.Height);
        var place = SKMatrix.CreateTranslation(-bounds.MidX, -bounds.MidY)
            .PostConcat(SKMatrix.CreateScaleTranslation(scale, scale, LinesSize / 2, LinesSize / 2));
        // The shapes are scaled instead of the canvas, so the size of the drawing does not scale
        // the pen's lines with it.
        var shapes = drawing.Select(shape => shape.Moved(place)).ToArray();
        var bitmap = new SKBitmap(LinesSize, LinesSize);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.White);
        Pen.Draw(canvas, shapes);
        if (pattern.Contains('*'))
            return bitmap;

        using var font = new SKFont(SKTypeface.Default, 30);
        using var red = new SKPaint { Color = SKColors.Red, IsAntialias = true };
        for (var i = 0; i < shapes.Length; i++)
        {
            // A shape without a number of its own shows its position, counted from 1. Glints get
            // no label but still count: if the second of three such shapes is a glint, the labels
            // are 1 and 3.
            var number = shapes[i].Number > 0 ? shapes[i].Number : i + 1;
            if (shapes[i].Fill != InkFill.Glint)
                canvas.DrawText($"{number}", shapes[i].Path.Points[0], SKTextAlign.Center, font, red);
        }

        return bitmap;
    }

    private static IEnumerable<PreviewPicture> FindInContent(string contentFolder, string pattern)
    {
        var folder = new ContentFolder(contentFolder, Builders.All);
        folder.Read();
        // The pattern is held against folder and name without the ending:
        // "drawing/stickers/Bear.svg" is found as "drawing/stickers/Bear". A source at the top has
        // no slash, so LastIndexOf gives -1 and the name stands alone.
        return folder.Sources
            .Where(source =>
                FileSystemName.MatchesSimpleExpression(pattern, source.Path[..(source.Path.LastIndexOf('/') + 1)] + source.Name))
            .SelectMany(source => source.Ending switch
            {
                ".page.xml" => [DrawPage(source)],
                ".shape.xml" => [new(source.Name, DrawLines(new PageReader(source).Read(), pattern))],
                ".film" => FilmBuilder.Preview(BuildCache.Get(source, Builders.For(source))),
                _ => Build(source),
            });
    }

    /// <summary>
    /// A picture whose first byte is '&lt;' is markup, not an encoded bitmap, and is left out
    /// because SKBitmap cannot decode it.
    /// </summary>
    private static IEnumerable<PreviewPicture> Build(Source source) =>
        BuildCache.Get(source, Builders.For(source)).Load()
            .Where(asset => asset.Kind == "picture" && asset.Bytes.Span[0] != '<')
            .Select(asset => new PreviewPicture(asset.Name, SKBitmap.Decode(asset.Bytes.Span)));

    /// <summary>Coloured as a child might, so that the regions show; red rings mark those that are too small.</summary>
    private static PreviewPicture DrawPage(Source source)
    {
        using var page = new LineArt(new PageReader(source).Read());
        // The copy outlives the page, which is disposed when this method ends.
        var picture = page.Page.Copy();
        using var paint = new SKBitmap(LineArt.Width, LineArt.Height);
        var colors = new SKColor[LineArt.Width * LineArt.Height];
        // Pixels lie row by row: the remainder of i by the width is x, and the quotient is y.
        for (var i = 0; i < colors.Length; i++)
            colors[i] = Pastels[page.Regions[i % LineArt.Width, i / LineArt.Width] % Pastels.Length];
        paint.Pixels = colors;
        using var canvas = new SKCanvas(picture);
        using var under = new SKPaint { BlendMode = SKBlendMode.Multiply };
        canvas.DrawBitmap(paint, 0, 0, SKSamplingOptions.Default, under);
        using var red = new SKPaint { Color = SKColors.Red, Style = SKPaintStyle.Stroke, StrokeWidth = 12, IsAntialias = true };
        foreach (var region in page.TooSmall)
            canvas.DrawCircle(region.X, region.Y, 45, red);
        return new($"{source.Name}: {page.Regions.Regions.Count}", picture);
    }
}
