using System.Globalization;
using System.Numerics;
using System.Xml.Linq;
using Pelmora.Engine.Content;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// A picture that is a part of another one, or needs more than its pixels say. It is written as
/// <c>&lt;Picture texture="Atlas" area="0 0 64 64" border="8 8 8 8" overhang="4 4 4 4" pivot="0.5 0" pixelsPerUnit="100" size="64 64" wrap="Repeat"
/// filter="Pixels" /&gt;</c>, where only the texture is a must. The area is in pixels from the lower left. Instead of a texture,
/// <c>atlas="Kit" sheet="2048 1024"</c> names a shared one, which may come with less detail than the sheet that was measured.
/// </summary>
internal sealed record PictureSettings(
    Texture Texture, Rect Uv, Vector2 Size, Vector2 Pivot, Vector4 Border, Vector4 Overhang, float PixelsPerUnit)
{
    /// <summary>None when the file holds pixels.</summary>
    public static PictureSettings? Of(AssetFile file)
    {
        if (file.Bytes.Span is not [(byte)'<', ..])
            return null;
        var settings = XElement.Parse(file.Text);
        string Text(string name) => settings.Attribute(name)?.Value ?? "";
        float[]? Numbers(string name) => Text(name) is { Length: > 0 } text
            ? [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(word => float.Parse(word, CultureInfo.InvariantCulture))]
            : null;
        T Choice<T>(string name) where T : struct, Enum => Text(name) is { Length: > 0 } text ? Enum.Parse<T>(text, true) : default;

        var name = Text("atlas") + Text("texture");
        var texture = (Text("atlas").Length > 0 ? Atlases.Current.Find(name) : Assets.Current.Find<Texture>(name))
            ?? throw new InvalidDataException($"no texture '{name}'");
        if (Text("wrap").Length > 0)
            texture.Wrap = Choice<Wrap>("wrap");
        if (Text("filter").Length > 0)
            texture.Filter = Choice<Filter>("filter");
        var area = Numbers("area") is [var x, var y, var width, var height] ? new Rect(x, y, width, height) : new(0, 0, texture.Width, texture.Height);
        var sheet = Numbers("sheet") is [var sheetWidth, var sheetHeight] ? new Vector2(sheetWidth, sheetHeight) : new(texture.Width, texture.Height);
        return new(
            texture,
            new(area.X / sheet.X, area.Y / sheet.Y, area.Width / sheet.X, area.Height / sheet.Y),
            Numbers("size") is [var wide, var high] ? new(wide, high) : area.Size,
            Numbers("pivot") is [var right, var up] ? new(right, up) : new(0.5f),
            Numbers("border") is [var left, var bottom, var rightBorder, var top] ? new(left, bottom, rightBorder, top) : default,
            Numbers("overhang") is [var outLeft, var outBottom, var outRight, var outTop] ? new(outLeft, outBottom, outRight, outTop) : default,
            Numbers("pixelsPerUnit") is [var pixels] ? pixels : 100);
    }

    public Picture ToPicture() => new()
    {
        Texture = Texture,
        Uv = Uv,
        Size = Size,
        Pivot = Pivot,
        Border = Border,
        Overhang = Overhang,
        PixelsPerUnit = PixelsPerUnit,
    };

    /// <summary>The part as a texture of its own, for whoever wants no picture but pixels.</summary>
    public Texture CutOut()
    {
        int Pixels(float share, int all) => (int)MathF.Round(share * all);
        var (left, bottom) = (Pixels(Uv.X, Texture.Width), Pixels(Uv.Y, Texture.Height));
        var (width, height) = (Pixels(Uv.Width, Texture.Width), Pixels(Uv.Height, Texture.Height));
        if ((width, height) == (Texture.Width, Texture.Height))
            return Texture;
        var source = Texture.GetPixels();
        var pixels = new byte[width * height * 4];
        for (var row = 0; row < height; row++)
            source.AsSpan(((bottom + row) * Texture.Width + left) * 4, width * 4).CopyTo(pixels.AsSpan(row * width * 4));
        return Texture.FromPixels(width, height, pixels);
    }
}
