using System.Globalization;
using System.Text;
using System.Xml.Linq;
using Pelmora.Engine.Content;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Pictures;

/// <summary>
/// Makes pictures from our own drawings, from finished PNG files and from the packs. The settings:
/// <list type="bullet">
/// <item>size: pixels of the longer side, or width and height of a box that the drawing is centred in</item>
/// <item>tint: a colour to multiply with; outline="#5B3A8C 8": an edge of that colour and width</item>
/// <item>sticker="true": a white edge and a soft shadow</item>
/// <item>border, pivot, pixelsPerUnit, wrap, filter: how the game places it</item>
/// </list>
/// </summary>
public sealed class PictureBuilder : IBuilder
{
    /// <summary>Pack pictures get ragged white edges when they are drawn smaller than this.</summary>
    private const int SmallestPackDrawing = 512;

    private static readonly string[] Placement = ["border", "pivot", "pixelsPerUnit", "wrap", "filter"];

    public IReadOnlyList<string> Endings => [".svg", ".png", ".jpg", ".picture"];
    public IReadOnlyList<string> Settings => ["size", "tint", "outline", "sticker", .. Placement];

    public IEnumerable<AssetFile> Build(Source source)
    {
        var pixels = source.Ending is ".png" or ".jpg" ? source.Bytes : Draw(source);
        var placement = Placement.Where(setting => source.Setting(setting).Length > 0).ToArray();
        if (placement.Length == 0)
            return [source.Asset("picture", pixels)];

        // The pixels become a texture of their own, and the picture says how they are used.
        var texture = source.Asset("picture", pixels, "/texture");
        var settings = placement.Select(setting => new XAttribute(setting, Placed(source, setting)));
        var picture = new XElement("Picture", new XAttribute("texture", texture.Name), settings);
        return [texture, source.Asset("picture", Encoding.UTF8.GetBytes(picture.ToString()))];
    }

    private static string Placed(Source source, string setting)
    {
        var value = source.Setting(setting);
        return setting == "border" && !value.Contains(' ') ? $"{value} {value} {value} {value}" : value;
    }

    private static ReadOnlyMemory<byte> Draw(Source source)
    {
        var from = source.Setting("from");
        var isPack = from.StartsWith("pack:", StringComparison.Ordinal);
        using var drawing = SvgDrawing.Read(source, from.Length > 0 ? source.ReadText(from) : source.Text, isPack);
        var (width, height) = SizeOf(source, drawing);

        var detail = isPack ? Math.Max(1, SmallestPackDrawing / Math.Max(width, height)) : 1;
        using var large = source.Setting("sticker") == "true"
            ? Sticker.Make(drawing, width * detail, height * detail)
            : drawing.Draw(width * detail, height * detail);
        if (source.Setting("tint") is { Length: > 0 } tint)
            Tint(large, ReadColor(source, tint));
        if (source.Setting("outline") is { Length: > 0 } outline)
            Outline(large, ReadColor(source, outline.Split(' ')[0]), ReadSize(source, outline.Split(' ')[^1])[0] * detail);
        using var picture = Scaling.Shrink(large, width, height);
        return source.Picture(picture).Bytes;
    }

    private static (int Width, int Height) SizeOf(Source source, SvgDrawing drawing)
    {
        var size = source.Setting("size");
        if (size.Length == 0)
            return ((int)MathF.Ceiling(drawing.Width), (int)MathF.Ceiling(drawing.Height));

        var numbers = ReadSize(source, size);
        if (numbers is [var width, var height])
            return (width, height);
        var scale = numbers[0] / MathF.Max(drawing.Width, drawing.Height);
        return (Math.Max(1, (int)MathF.Round(drawing.Width * scale)), Math.Max(1, (int)MathF.Round(drawing.Height * scale)));
    }

    private static int[] ReadSize(Source source, string text)
    {
        var words = text.Split(' ');
        int[] numbers = [.. words.Select(word => int.TryParse(word, CultureInfo.InvariantCulture, out var number) ? number : 0)];
        var isSize = numbers.Length <= 2 && numbers.All(number => number is > 0 and <= 4096);
        return isSize ? numbers : throw source.Wrong($"'{text}' is no size in pixels");
    }

    private static SKColor ReadColor(Source source, string text) =>
        SKColor.TryParse(text, out var color) ? color : throw source.Wrong($"'{text}' is no colour");

    private static void Outline(SKBitmap bitmap, SKColor color, float width)
    {
        using var back = new SKBitmap(bitmap.Width, bitmap.Height, SKColorType.Alpha8, SKAlphaType.Premul);
        DistanceField.Grow(bitmap, back, width);
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint { Color = color, BlendMode = SKBlendMode.DstOver };
        canvas.DrawBitmap(back, 0, 0, SKSamplingOptions.Default, paint);
    }

    private static void Tint(SKBitmap bitmap, SKColor color)
    {
        using var canvas = new SKCanvas(bitmap);
        canvas.DrawColor(color, SKBlendMode.Modulate);
    }
}
