using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.Pictures;

/// <summary>
/// Makes the stickers that children place: <c>&lt;Sticker name="Sticker_Fox" from="pack:fox" /&gt;</c> becomes "Sticker_Fox" and, for
/// its button, the small "Sticker_Fox_Icon".
/// </summary>
public sealed class StickerBuilder : IBuilder
{
    private const int DrawnSize = 768;
    private const int Size = 384;
    private const int IconSize = 176;

    public IReadOnlyList<string> Endings => [".sticker"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        using var drawing = SvgDrawing.Read(source, source.ReadText(source.Setting("from")), isPack: true);
        using var sticker = Sticker.Make(drawing, DrawnSize, DrawnSize);
        using var picture = Scaling.Shrink(sticker, Size, Size);
        using var icon = Scaling.Shrink(sticker, IconSize, IconSize);
        return [source.Picture(picture), source.Picture(icon, "_Icon")];
    }
}
