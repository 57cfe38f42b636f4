using System.IO.Enumeration;
using System.Xml.Linq;
using Pelmora.ContentBuilder.Coloring;
using Pelmora.ContentBuilder.Pictures;
using SkiaSharp;

namespace Pelmora.ContentBuilder;

/// <summary>Many pictures on one, with their names, for whoever makes content.</summary>
public static class ContactSheet
{
    private const int Gap = 12;
    private const int NameHeight = 22;
    private const float UnitsPerPackPixel = 25;

    private static readonly SKColor[] Pastels =
        [.. new[] { "#FFFFFF", "#E3F5FF", "#FFD9E4", "#FFF3C2", "#D9F5CF", "#E8DCFF", "#FFE2C7", "#D2F4EE", "#F7E3F7" }.Select(SKColor.Parse)];

    /// <param name="wanted">patterns such as "stickers/*" for what the content makes, or "pack:*bear*", "pack:flat/*bear*" and, as line art, "pack:lines/*bear*"</param>
    /// <returns>how many pictures there were</returns>
    public static int Make(string contentFolder, string path, IReadOnlyList<string> wanted)
    {
        var pictures = wanted.SelectMany(pattern => pattern.StartsWith("pack:", StringComparison.Ordinal)
            ? FromPack(contentFolder, pattern["pack:".Length..])
            : FromContent(contentFolder, pattern)).ToArray();
        if (pictures.Length == 0)
            return 0;

        var columns = Math.Min(12, (int)MathF.Ceiling(MathF.Sqrt(pictures.Length * 1.3f)));
        var rows = (pictures.Length + columns - 1) / columns;
        var cell = Math.Clamp(1900 / columns, 200, 800);
        var cellHeight = Math.Min(cell, cell * pictures.Max(picture => picture.Picture.Height) / pictures.Max(picture => picture.Picture.Width));
        using var sheet = new SKBitmap(columns * (cell + Gap) + Gap, rows * (cellHeight + NameHeight + Gap) + Gap);
        using var canvas = new SKCanvas(sheet);
        canvas.Clear(SKColor.Parse("#CFEFFB"));
        using var font = new SKFont(SKTypeface.FromFile(Packs.Find("@fontsource/fredoka/files/fredoka-latin-500-normal.woff")), 15);
        using var ink = new SKPaint { Color = SKColor.Parse("#4B2A55"), IsAntialias = true };
        for (var i = 0; i < pictures.Length; i++)
        {
            using var picture = pictures[i].Picture;
            var (left, top) = (Gap + i % columns * (cell + Gap), Gap + i / columns * (cellHeight + NameHeight + Gap));
            var scale = MathF.Min(1, MathF.Min((float)cell / picture.Width, (float)cellHeight / picture.Height));
            using var fitting = Scaling.Shrink(picture, Math.Max(1, (int)(picture.Width * scale)), Math.Max(1, (int)(picture.Height * scale)));
            canvas.DrawBitmap(fitting, left + (cell - fitting.Width) / 2, top + (cellHeight - fitting.Height) / 2, SKSamplingOptions.Default);
            canvas.DrawText(pictures[i].Name, left + cell / 2, top + cellHeight + 16, SKTextAlign.Center, font, ink);
        }

        using var file = File.Create(path);
        sheet.Encode(file, SKEncodedImageFormat.Png, 100);
        return pictures.Length;
    }

    private static IEnumerable<(string Name, SKBitmap Picture)> FromPack(string contentFolder, string pattern)
    {
        var folder = Path.GetDirectoryName(pattern)!;
        var source = new Source(contentFolder, "", "", "", new Dictionary<string, string>());
        return Packs.PictureNames(flat: folder.Length > 0)
            .Where(name => FileSystemName.MatchesSimpleExpression(Path.GetFileName(pattern), name))
            .Select(name =>
            {
                var text = source.ReadText($"pack:{(folder.Length > 0 ? "flat/" : "")}{name}");
                if (folder == "lines")
                    return (name, DrawLines(FlatPicture.Read(XElement.Parse(text), UnitsPerPackPixel), withNumbers: !pattern.Contains('*')));
                using var drawing = SvgDrawing.Read(source, text, isPack: true);
                return (name, drawing.Draw(512, 512));
            });
    }

    private static SKBitmap DrawLines(IReadOnlyList<InkShape> drawing, bool withNumbers)
    {
        var bounds = InkShape.BoundsOf(drawing);
        var scale = 800 / MathF.Max(bounds.Width, bounds.Height);
        var bitmap = new SKBitmap(820, 820);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.White);
        var shapes = drawing
            .Select((shape, i) => (shape with { Number = shape.Number > 0 ? shape.Number : i + 1 })
                .Moved(SKMatrix.CreateScaleTranslation(scale, scale, 410 - bounds.MidX * scale, 410 - bounds.MidY * scale)))
            .ToArray();
        Pen.Draw(canvas, shapes);
        if (!withNumbers)
            return bitmap;

        using var font = new SKFont(SKTypeface.Default, 30);
        using var red = new SKPaint { Color = SKColors.Red, IsAntialias = true };
        foreach (var shape in shapes.Where(shape => shape.Fill != InkFill.Glint))
            canvas.DrawText($"{shape.Number}", shape.Path.Points[0], SKTextAlign.Center, font, red);
        return bitmap;
    }

    private static IEnumerable<(string Name, SKBitmap Picture)> FromContent(string contentFolder, string pattern)
    {
        var folder = new ContentFolder(contentFolder, Builders.All);
        folder.Read();
        return folder.Sources
            .Where(source => FileSystemName.MatchesSimpleExpression(pattern, $"{Path.GetDirectoryName(source.Path)}/{source.Name}"))
            .SelectMany(source => source.Ending switch
            {
                ".page.xml" => [DrawPage(source)],
                ".shape.xml" => [(source.Name, DrawLines(new PageReader(source).Read(), withNumbers: !pattern.Contains('*')))],
                _ => DrawPictures(source, contentFolder),
            });
    }

    private static IEnumerable<(string Name, SKBitmap Picture)> DrawPictures(Source source, string contentFolder) =>
        BuildCache.Get(source, Builders.For(source), contentFolder).Load()
            .Where(asset => asset.Kind == "picture" && asset.Bytes.Span[0] != '<')
            .Select(asset => (asset.Name, SKBitmap.Decode(asset.Bytes.Span)));

    /// <summary>Coloured as a child might, so that the regions show; red rings mark those that are too small.</summary>
    private static (string Name, SKBitmap Picture) DrawPage(Source source)
    {
        using var page = new LineArt(new PageReader(source).Read());
        var picture = page.Page.Copy();
        using var paint = new SKBitmap(LineArt.Width, LineArt.Height);
        paint.Pixels = [.. Enumerable.Range(0, LineArt.Width * LineArt.Height).Select(i => Pastels[page.Regions[i % LineArt.Width, i / LineArt.Width] % Pastels.Length])];
        using var canvas = new SKCanvas(picture);
        using var under = new SKPaint { BlendMode = SKBlendMode.Multiply };
        canvas.DrawBitmap(paint, 0, 0, SKSamplingOptions.Default, under);
        using var red = new SKPaint { Color = SKColors.Red, Style = SKPaintStyle.Stroke, StrokeWidth = 12, IsAntialias = true };
        foreach (var region in page.TooSmall)
            canvas.DrawCircle(region.X, region.Y, 45, red);
        return ($"{source.Name}: {page.Regions.Regions.Count}", picture);
    }
}
