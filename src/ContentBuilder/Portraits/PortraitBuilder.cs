using System.Globalization;
using Pelmora.ContentBuilder.Models;
using Pelmora.ContentBuilder.Pictures;
using Pelmora.Engine.Content;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Portraits;

/// <summary>
/// Takes pictures of toy models for flat screens: <c>&lt;Portrait name="TreeIcon" from="/models/Tree.clay" size="256" /&gt;</c>.
/// A toy that is never seen otherwise is called "Tree.portrait.clay" and needs no "from". The settings: size of the square
/// picture, which the toy fills; turn and tilt, in degrees; sticker="true" for a white edge; tint="wax band" makes a second
/// picture, "Tree_Tint", of these colours alone, to lie below the other and to be dyed; shadow="true" adds "Tree_Shadow", its
/// mere shape.
/// </summary>
public sealed class PortraitBuilder : IBuilder
{
    private static readonly SKColor Plum = SKColor.Parse("#4B2A55");
    private static readonly ModelBuilder Models = new();

    public IReadOnlyList<string> Endings => [".portrait", ".portrait.clay"];
    public IReadOnlyList<string> Settings => ["size", "turn", "tilt", "sticker", "tint", "shadow"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        var size = (int)Number(source, "size", 256);
        var from = source.Setting("from", Path.GetFileName(source.Path));
        var sitting = new PortraitSitting(
            source.ReadBuilt(from, Models), Path.GetFileNameWithoutExtension(from), Number(source, "turn", 0),
            Number(source, "tilt", 10), PhotoSizeFor(size));
        using var photo = sitting.Take();
        if (source.Setting("tint") is { Length: > 0 } tint)
        {
            using var layers = new DyedPortrait(sitting, photo, tint.Split(' '));
            var frame = Sticker.BoundsOf(photo);
            return [Finish(source, Fit(layers.Rest, frame, size * 2), size),
                Finish(source, Fit(layers.Tint, frame, size * 2), size, "_Tint")];
        }

        var portrait = Finish(source, source.Setting("sticker") == "true"
            ? Sticker.Make(photo, size * 2, size * 2)
            : Fit(photo, Sticker.BoundsOf(photo), size * 2), size);
        return source.Setting("shadow") == "true"
            ? [portrait, Finish(source, Darken(Fit(photo, Sticker.BoundsOf(photo), size * 2)), size, "_Shadow")]
            : [portrait];
    }

    /// <summary>Larger than the picture, since the edges of colours and shadows are not smoothed by the card.</summary>
    internal static int PhotoSizeFor(int size) => size switch
    {
        <= 128 => 256,
        <= 256 => 512,
        <= 512 => 768,
        _ => 1024,
    };

    private static SKBitmap Darken(SKBitmap picture)
    {
        using var canvas = new SKCanvas(picture);
        canvas.DrawColor(Plum, SKBlendMode.SrcIn);
        return picture;
    }

    private static AssetFile Finish(Source source, SKBitmap large, int size, string ending = "")
    {
        using (large)
        {
            using var picture = Scaling.Shrink(large, size, size);
            return source.Picture(picture, ending);
        }
    }

    /// <summary>The photo without its empty edges, in the middle of a square.</summary>
    internal static SKBitmap Fit(SKBitmap photo, SKRect shape, int size)
    {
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
