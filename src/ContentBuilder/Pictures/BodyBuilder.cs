using System.Globalization;
using System.Text;
using System.Xml.Linq;
using Pelmora.Engine.Content;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Pictures;

/// <summary>
/// Makes the soft bodies of buttons and panels out of entries such as
/// <c>&lt;Body name="LeafButton" from="pebble" color="Leaf" size="166" /&gt;</c>. An image shows the face in its rectangle; rim
/// and shadow hang over. The settings:
/// <list type="bullet">
/// <item>from: "pebble", "round" for round corners, "bubble" for these with a tail, "badge"; corner: the radius</item>
/// <item>color: a toy colour; pressed="true": with the face sunk in; bare="true": only the face</item>
/// <item>size: of the face, in interface units; detail: pixels for one of them</item>
/// <item>border: lets the game stretch the middle and keep the corners, so that one picture serves many sizes</item>
/// </list>
/// </summary>
public sealed class BodyBuilder : IBuilder
{
    /// <summary>All measures of a body are those of a button of this size, or in proportion.</summary>
    private const float ButtonSize = 166;
    private const float Rim = 10;
    private const float Lip = 14;
    private const float ShadowDrop = 17;
    private const float ShadowBlur = 14;

    /// <summary>Panels do not get thicker than this, however large they are.</summary>
    private const float ThickestPanel = 1.5f;

    public IReadOnlyList<string> Endings => [".body"];
    public IReadOnlyList<string> Settings => ["color", "size", "corner", "pressed", "bare", "detail", "border"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        var color = ToyColor.Find(source.Setting("color", "Cream"))
            ?? throw source.Wrong($"'{source.Setting("color")}' is no toy colour; there are {string.Join(' ', ToyColor.Names)}");
        var size = Numbers(source, "size", ButtonSize);
        var (width, height) = (size[0], size[^1]);
        var thickness = MathF.Min(width, height) / ButtonSize;
        var corner = Numbers(source, "corner", MathF.Min(width, height) * 0.33f)[0];
        using var face = source.Setting("from") switch
        {
            "pebble" => ToyShapes.Pebble(width, height),
            "round" => ToyShapes.Round(width, height, corner),
            "bubble" => ToyShapes.Bubble(width, height, corner),
            "badge" => ToyShapes.Badge(width),
            _ => throw source.Wrong($"'{source.Setting("from")}' is no shape; there are pebble round bubble badge"),
        };
        if (source.Setting("from") is "round" or "bubble")
            thickness = MathF.Min(thickness, ThickestPanel);

        var depth = source.Setting("bare") == "true" ? 0 : thickness;
        var body = new ToyBody(face, color, source.Setting("pressed") == "true")
        {
            Light = Rim * thickness,
            Rim = Rim * depth,
            Lip = Lip * depth,
            ShadowDrop = ShadowDrop * depth,
            ShadowBlur = ShadowBlur * depth,
        };
        var margins = body.MarginsAround(width, height);
        var detail = Numbers(source, "detail", 1.5f)[0];
        var (fullWidth, fullHeight) = (width + margins.Left + margins.Right, height + margins.Top + margins.Bottom);
        using var bitmap = new SKBitmap(
            (int)MathF.Ceiling(fullWidth * detail), (int)MathF.Ceiling(fullHeight * detail),
            SKColorType.Rgba8888, SKAlphaType.Premul);
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear();
            canvas.Scale(bitmap.Width / fullWidth, bitmap.Height / fullHeight);
            canvas.Translate(margins.Left, margins.Top);
            body.Draw(canvas);
        }

        var texture = source.ExactPicture(bitmap, "/texture");
        var picture = new XElement("Picture",
            new XAttribute("texture", texture.Name),
            new XAttribute("size", Join(fullWidth, fullHeight)),
            new XAttribute("overhang", Join(margins.Left, margins.Bottom, margins.Right, margins.Top)));
        if (Numbers(source, "border", 0) is [> 0, ..] border)
        {
            // What hangs over belongs to the corners.
            picture.Add(new XAttribute("border", Join(
                border[0] + margins.Left, border[^1] + margins.Bottom, border[0] + margins.Right, border[^1] + margins.Top)));
        }

        return [texture, source.Asset("picture", Encoding.UTF8.GetBytes(picture.ToString()))];
    }

    private static float[] Numbers(Source source, string setting, float otherwise)
    {
        if (source.Setting(setting) is not { Length: > 0 } text)
            return [otherwise];
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var numbers = words.Select(word => float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out var number)
            ? number
            : -1).ToArray();
        return numbers is [> 0] or [> 0, > 0] ? numbers : throw source.Wrong($"'{text}' is no {setting}");
    }

    private static string Join(params ReadOnlySpan<float> numbers)
    {
        var words = new string[numbers.Length];
        for (var i = 0; i < words.Length; i++)
            words[i] = numbers[i].ToString("0.##", CultureInfo.InvariantCulture);
        return string.Join(' ', words);
    }
}
