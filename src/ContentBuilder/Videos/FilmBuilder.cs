using System.Globalization;
using System.Xml.Linq;
using Pelmora.ContentBuilder.Pictures;
using Pelmora.Engine.Content;
using Pelmora.Engine.Video;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Videos;

/// <summary>
/// Makes films out of drawings that follow each other:
/// <code>
/// &lt;Film size="960 540" sound="Story.opus"&gt;
///   &lt;Picture drawing="Egg.svg" seconds="2" /&gt;
///   &lt;Picture drawing="Chick.svg" seconds="3" fade="0.5" /&gt;
/// &lt;/Film&gt;
/// </code>
/// A picture fades in over the one before it, within its own time.
/// </summary>
public sealed class FilmBuilder : IBuilder
{
    private const int FramesPerSecond = 15;
    private const int JpegQuality = 88;

    public IReadOnlyList<string> Endings => [".film"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        var film = source.ReadXml();
        if (((string?)film.Attribute("size") ?? "960 540").Split(' ') is not [var width, var height]
            || !int.TryParse(width, CultureInfo.InvariantCulture, out var w) || !int.TryParse(height, CultureInfo.InvariantCulture, out var h)
            || w is < 16 or > 1920 || h is < 16 or > 1080)
            throw source.Wrong("a film's size is its width and height in pixels, at most 1920 1080", film);
        if (!film.Elements("Picture").Any())
            throw source.Wrong("a film needs pictures", film);

        using var output = new MemoryStream();
        var writer = new VideoWriter(output, w, h, FramesPerSecond);
        using var before = new SKBitmap(w, h, SKColorType.Rgba8888, SKAlphaType.Premul);
        before.Erase(SKColors.White);
        foreach (var picture in film.Elements("Picture"))
            Add(source, picture, before, writer);
        writer.Finish(film.Attribute("sound") is { } sound ? source.Read(sound.Value).Span : []);
        return [source.Asset(VideoFile.Kind, output.ToArray())];
    }

    private static void Add(Source source, XElement picture, SKBitmap before, VideoWriter writer)
    {
        var name = (string?)picture.Attribute("drawing") ?? throw source.Wrong("a picture needs a drawing", picture);
        var frameCount = FramesIn(source, picture, "seconds", 2);
        var fadeCount = Math.Min(frameCount - 1, FramesIn(source, picture, "fade", 0));
        using var drawing = SvgDrawing.Read(source, source.ReadText(name));
        using var shown = new SKBitmap(before.Info);
        using var canvas = new SKCanvas(shown);
        using var veil = new SKPaint();
        for (var frame = 0; frame < frameCount; frame++)
        {
            if (frame > fadeCount)
            {
                writer.AddSame();
                continue;
            }

            canvas.DrawBitmap(before, 0, 0, SKSamplingOptions.Default);
            veil.Color = SKColors.White.WithAlpha((byte)(255 * (frame + 1) / (fadeCount + 1)));
            canvas.SaveLayer(veil);
            canvas.Clear(SKColors.White);
            drawing.DrawInto(canvas, new(0, 0, shown.Width, shown.Height));
            canvas.Restore();
            writer.Add(shown.Encode(SKEncodedImageFormat.Jpeg, JpegQuality).Span);
        }

        shown.CopyTo(before);
    }

    private static int FramesIn(Source source, XElement picture, string setting, float otherwise)
    {
        var text = (string?)picture.Attribute(setting);
        if (text == null)
            return (int)(otherwise * FramesPerSecond);
        return float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var seconds) && seconds is >= 0 and <= 600
            ? (int)MathF.Round(seconds * FramesPerSecond)
            : throw source.Wrong($"'{text}' is no time in seconds", picture);
    }
}
