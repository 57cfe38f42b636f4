using Pelmora.Engine.Content;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Pictures;

/// <summary>
/// Makes the stickers that children place: <c>&lt;Sticker name="Sticker_Fox" from="pack:fox" /&gt;</c> becomes "Sticker_Fox" and,
/// for its button, the small "Sticker_Fox_Icon". A file "Sticker_Fox.sticker.svg" is a <see cref="Collage"/> that becomes the
/// same.
/// </summary>
public sealed class StickerBuilder : IBuilder
{
    private const string CollageEnding = ".sticker.svg";
    private const int DrawnSize = 768;
    private const int Size = 384;
    private const int IconSize = 176;

    public IReadOnlyList<string> Endings => [".sticker", CollageEnding];

    public IEnumerable<AssetFile> Build(Source source)
    {
        using var sticker = source.Path.EndsWith(CollageEnding, StringComparison.Ordinal)
            ? FromCollage(source)
            : FromPack(source);
        using var picture = Scaling.Shrink(sticker, Size, Size);
        using var icon = Scaling.Shrink(sticker, IconSize, IconSize);
        return [source.Picture(picture), source.Picture(icon, "_Icon")];
    }

    private static SKBitmap FromPack(Source source)
    {
        using var drawing = SvgDrawing.Read(source, source.ReadText(source.Setting("from")), isPack: true);
        return Sticker.Make(drawing, DrawnSize, DrawnSize);
    }

    private static SKBitmap FromCollage(Source source)
    {
        using var collage = Collage.Draw(source);
        return Sticker.Make(collage, DrawnSize, DrawnSize);
    }
}
