using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Texts;

/// <summary>Puts a text into a mesh: first all shadows, then all outlines, then the letters, so that none covers its neighbour.</summary>
internal sealed class LetterMesh
{
    // Room for the soft edge of letters that are drawn very small.
    private const float EdgeRoom = 3;

    private readonly List<(Layer Layer, Texture Texture, int Page)> _pages = [];

    public static LetterMesh Current => App.Current.Get<LetterMesh>();

    /// <summary>What letters are drawn with when nobody brings a material.</summary>
    public Material Material { get; } = new("Letters");

    public void Fill(GraphicMesh mesh, TextBlock text, TextLayout layout, Color color, Material material)
    {
        _pages.Clear();
        if (text.ShadowColor.A > 0)
            AddLetters(Layer.Shadow, text.ShadowOffset, text.OutlineWidth, text.ShadowSoftness);
        if (text.OutlineWidth > 0)
            AddLetters(Layer.Outline, default, text.OutlineWidth, 0);
        AddLetters(Layer.Face, default, 0, 0);

        void AddLetters(Layer layer, Vector2 shift, float edge, float softness)
        {
            foreach (var placed in layout.Placed)
            {
                var letter = layout.Letters[placed.Letter];
                var face = text.ColorOf(letter, color);
                var own = layer switch { Layer.Shadow => text.ShadowColor, Layer.Outline => text.OutlineColor, _ => face };
                var paint = (layer == Layer.Face ? own : own with { A = own.A * face.A }).ToVertex();
                var place = placed.Place + shift;
                if (letter.Picture >= 0 && layer == Layer.Face)
                    AddPicture(mesh, text.Pictures[letter.Picture], letter, place, layout.Size, color.A);

                var size = layout.Size * letter.Style.Scale;
                var toTexels = GlyphAtlas.Em / size;
                var extra = new Vector4(Math.Min(edge * toTexels, GlyphAtlas.Reach - 1), softness * toTexels, layer == Layer.Face ? 1 : 0, 0);
                foreach (var glyph in layout.Glyphs.Slice(letter.FirstGlyph, letter.GlyphCount))
                {
                    if (GlyphAtlas.Current.PictureOf(glyph.Face, glyph.Id) is { } picture)
                        AddGlyph(mesh, picture, place + glyph.Offset * layout.Size, size, paint, extra, PageOf(mesh, layer, picture.Texture, material));
                    place.X += glyph.Advance * layout.Size;
                }
            }
        }
    }

    private static void AddGlyph(GraphicMesh mesh, GlyphPicture picture, Vector2 pen, float size, uint color, Vector4 extra, int page)
    {
        // Letters without outline do not need all of the room around them, and what is not drawn costs nothing.
        var spare = Math.Max(GlyphAtlas.Reach - extra.X - extra.Y - EdgeRoom, 0);
        var uv = Smaller(picture.Uv, spare / GlyphAtlas.PageSize);
        var place = Smaller(picture.Place, spare / GlyphAtlas.Em);
        mesh.AddQuad(new(pen.X + place.X * size, pen.Y + place.Y * size, place.Width * size, place.Height * size), uv, color, page);
        for (var corner = mesh.VertexCount - 4; corner < mesh.VertexCount; corner++)
            mesh[corner] = mesh[corner] with { Uv1 = extra };
    }

    private void AddPicture(GraphicMesh mesh, (Picture, Color) tinted, in Letter letter, Vector2 place, float size, float alpha)
    {
        const float middleOfCapitals = 0.35f;
        var (picture, color) = tinted;
        var room = new Vector2(letter.Advance * size, letter.Style.Scale * size);
        var drawn = picture.Size * (room.Y / Math.Max(picture.Size.X, picture.Size.Y));
        var center = place + new Vector2(room.X / 2, middleOfCapitals * room.Y);
        var tint = (color with { A = color.A * alpha }).ToVertex();
        mesh.AddQuad(Rect.Around(center, drawn), picture.Uv, tint, PageOf(mesh, Layer.Face, picture.Texture, Drawing.Material.Flat));
    }

    private int PageOf(GraphicMesh mesh, Layer layer, Texture texture, Material material)
    {
        foreach (var page in _pages)
        {
            if (page.Layer == layer && page.Texture == texture)
                return page.Page;
        }

        _pages.Add((layer, texture, mesh.AddPage(texture, material)));
        return _pages[^1].Page;
    }

    private static Rect Smaller(Rect rect, float by) => new(rect.X + by, rect.Y + by, rect.Width - 2 * by, rect.Height - 2 * by);

    private enum Layer
    {
        Shadow,
        Outline,
        Face,
    }
}
