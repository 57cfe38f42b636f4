using System.IO.Enumeration;
using Pelmora.ContentBuilder.Pictures;
using SkiaSharp;

namespace Pelmora.ContentBuilder;

/// <summary>Many pictures on one, with their names, for whoever makes content.</summary>
public static class ContactSheet
{
    private const int Cell = 240;
    private const int Gap = 12;
    private const int NameHeight = 22;

    /// <param name="wanted">patterns such as "stickers/*" for what the content makes, or "pack:*bear*" and "pack:flat/*bear*"</param>
    /// <returns>how many pictures there were</returns>
    public static int Make(string contentFolder, string path, IReadOnlyList<string> wanted)
    {
        var pictures = wanted.SelectMany(pattern => pattern.StartsWith("pack:", StringComparison.Ordinal)
            ? FromPack(contentFolder, pattern["pack:".Length..])
            : FromContent(contentFolder, pattern)).ToArray();
        if (pictures.Length == 0)
            return 0;

        var columns = Math.Min(pictures.Length, Math.Clamp((int)MathF.Ceiling(MathF.Sqrt(pictures.Length * 1.6f)), 4, 12));
        var rows = (pictures.Length + columns - 1) / columns;
        using var sheet = new SKBitmap(columns * (Cell + Gap) + Gap, rows * (Cell + NameHeight + Gap) + Gap);
        using var canvas = new SKCanvas(sheet);
        canvas.Clear(SKColor.Parse("#CFEFFB"));
        using var font = new SKFont(SKTypeface.FromFile(Packs.Find("@fontsource/fredoka/files/fredoka-latin-500-normal.woff")), 15);
        using var ink = new SKPaint { Color = SKColor.Parse("#4B2A55"), IsAntialias = true };
        for (var i = 0; i < pictures.Length; i++)
        {
            using var picture = pictures[i].Picture;
            var (left, top) = (Gap + i % columns * (Cell + Gap), Gap + i / columns * (Cell + NameHeight + Gap));
            var scale = MathF.Min(1, MathF.Min((float)Cell / picture.Width, (float)Cell / picture.Height));
            using var fitting = Scaling.Shrink(picture, Math.Max(1, (int)(picture.Width * scale)), Math.Max(1, (int)(picture.Height * scale)));
            canvas.DrawBitmap(fitting, left + (Cell - fitting.Width) / 2, top + (Cell - fitting.Height) / 2, SKSamplingOptions.Default);
            canvas.DrawText(pictures[i].Name, left + Cell / 2, top + Cell + 16, SKTextAlign.Center, font, ink);
        }

        using var file = File.Create(path);
        sheet.Encode(file, SKEncodedImageFormat.Png, 100);
        return pictures.Length;
    }

    private static IEnumerable<(string Name, SKBitmap Picture)> FromPack(string contentFolder, string pattern)
    {
        var isFlat = pattern.StartsWith("flat/", StringComparison.Ordinal);
        var source = new Source(contentFolder, "", "", "", new Dictionary<string, string>());
        return Packs.PictureNames(isFlat)
            .Where(name => FileSystemName.MatchesSimpleExpression(isFlat ? pattern["flat/".Length..] : pattern, name))
            .Select(name =>
            {
                using var drawing = SvgDrawing.Read(source, source.ReadText($"pack:{(isFlat ? "flat/" : "")}{name}"), isPack: true);
                return (name, drawing.Draw(512, 512));
            });
    }

    private static IEnumerable<(string Name, SKBitmap Picture)> FromContent(string contentFolder, string pattern)
    {
        var folder = new ContentFolder(contentFolder, Builders.All);
        folder.Read();
        return folder.Sources
            .Where(source => FileSystemName.MatchesSimpleExpression(pattern, $"{Path.GetDirectoryName(source.Path)}/{source.Name}"))
            .SelectMany(source => BuildCache.Get(source, Builders.For(source), contentFolder).Load())
            .Where(asset => asset.Kind == "picture" && asset.Bytes.Span[0] != '<')
            .Select(asset => (asset.Name, SKBitmap.Decode(asset.Bytes.Span)));
    }
}
