using System.Globalization;
using Pelmora.ContentBuilder.Models;
using Pelmora.ContentBuilder.Pictures;
using Pelmora.Engine.Content;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Portraits;

/// <summary>
/// Takes pictures of toy models for flat screens: <c>&lt;Portrait name="TreeIcon" from="/models/Tree.clay" size="256" /&gt;</c>.
/// The settings: size of the square picture, which the toy fills; turn and tilt, in degrees; sticker="true" for a white edge.
/// </summary>
public sealed class PortraitBuilder : IBuilder
{
    private static readonly ModelBuilder Models = new();

    public IReadOnlyList<string> Endings => [".portrait"];
    public IReadOnlyList<string> Settings => ["size", "turn", "tilt", "sticker"];

    public bool OneByOne => true;

    public IEnumerable<AssetFile> Build(Source source)
    {
        var size = (int)Number(source, "size", 256);
        var assets = source.ReadBuilt(source.Setting("from"), Models);
        var name = Path.GetFileNameWithoutExtension(source.Setting("from"));
        using var photo = PortraitStudio.Take(assets, name, Number(source, "turn", 0), Number(source, "tilt", 10));
        using var picture = source.Setting("sticker") == "true" ? Sticker.Make(photo, size * 2, size * 2) : Fit(photo, size * 2);
        using var small = Scaling.Shrink(picture, size, size);
        return [source.Asset("picture", PictureBuilder.Encode(small))];
    }

    /// <summary>The photo without its empty edges, in the middle of a square.</summary>
    private static SKBitmap Fit(SKBitmap photo, int size)
    {
        var shape = Sticker.BoundsOf(photo);
        var scale = size / MathF.Max(shape.Width, shape.Height);
        var picture = new SKBitmap(size, size, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(picture);
        canvas.Clear();
        var (width, height) = (shape.Width * scale, shape.Height * scale);
        canvas.DrawBitmap(photo, shape, SKRect.Create((size - width) / 2, (size - height) / 2, width, height), Scaling.Crisp);
        return picture;
    }

    private static float Number(Source source, string setting, float otherwise)
    {
        var text = source.Setting(setting);
        if (text.Length == 0)
            return otherwise;
        var isNumber = float.TryParse(text, CultureInfo.InvariantCulture, out var number);
        return isNumber ? number : throw source.Wrong($"'{text}' is no {setting}");
    }
}
