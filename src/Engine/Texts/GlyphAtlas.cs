using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Texts;

/// <summary>Where the picture of a glyph is, and where it belongs: around the pen, y up, in shares of the text's size.</summary>
internal sealed record GlyphPicture(Texture Texture, Rect Uv, Rect Place);

/// <summary>
/// Keeps one picture of each glyph that was ever drawn. It holds not colours but the distance to the glyph's edge, and so
/// serves every size, outline and shadow.
/// </summary>
internal sealed class GlyphAtlas
{
    /// <summary>The size at which glyphs are kept, and how far around them the distance is known.</summary>
    public const float Em = 64;
    public const float Reach = 10;

    public const int PageSize = 1024;

    private readonly Dictionary<(FontFace Face, ushort Glyph), GlyphPicture?> _pictures = [];
    private GlyphPage _page = new(PageSize);

    public static GlyphAtlas Current => App.Current.Get<GlyphAtlas>();

    /// <summary>None for what leaves no ink, such as a space.</summary>
    public GlyphPicture? PictureOf(FontFace face, ushort glyph)
    {
        if (!_pictures.TryGetValue((face, glyph), out var picture))
            _pictures[(face, glyph)] = picture = Make(face, glyph);
        return picture;
    }

    private GlyphPicture? Make(FontFace face, ushort glyph)
    {
        using var path = face.OutlineOf(glyph, Em);
        if (path.IsEmpty)
            return null;

        var bounds = path.TightBounds;
        var corner = new Vector2(MathF.Floor(bounds.Left - Reach), MathF.Floor(bounds.Top - Reach));
        var (width, height) =
            ((int)MathF.Ceiling(bounds.Right + Reach - corner.X), (int)MathF.Ceiling(bounds.Bottom + Reach - corner.Y));
        if (width > PageSize || height > PageSize)
            return null;
        if (!_page.TryReserve(width, height, out var place))
        {
            _page = new(PageSize);
            _page.TryReserve(width, height, out place);
        }

        var depths = new float[width * height];
        new GlyphShape(path).FillDepths(corner, width, height, Reach, depths);
        var values = new byte[depths.Length];
        for (var i = 0; i < values.Length; i++)
            values[i] = (byte)((depths[i] / Reach + 1) / 2 * byte.MaxValue + 0.5f);
        _page.Write(place, width, values);
        return new(
            _page,
            new(place.X / (float)PageSize, place.Y / (float)PageSize, width / (float)PageSize, height / (float)PageSize),
            new(corner.X / Em, -(corner.Y + height) / Em, width / Em, height / Em));
    }
}
