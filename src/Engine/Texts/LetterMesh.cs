/*
 * Goes through a finished layout once for each layer that shows and adds a quad to a GraphicMesh
 * for each glyph or inline picture. Fill runs the layers, AddGlyph and AddPicture make the quads,
 * and PageOf gives each pair of layer and texture its own page of the mesh. The list of pages is
 * kept between these calls but belongs to one mesh, so Fill empties it first. Fill only adds to
 * the mesh; a caller that reuses one restarts it before, as SpaceText does.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Texts;

/// <summary>
/// Puts a text into a mesh: first all shadows, then all outlines, then the letters, so that none covers its neighbour.
/// </summary>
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
        // The shadow gets the width of the outline too, so it is the shadow of the outlined
        // letter.
        if (text.ShadowColor.A > 0)
            AddLayer(Layer.Shadow, text.OutlineWidth, text.ShadowSoftness);
        if (text.OutlineWidth > 0)
            AddLayer(Layer.Outline, text.OutlineWidth, 0);
        AddLayer(Layer.Face, 0, 0);

        void AddLayer(Layer layer, float edge, float softness)
        {
            foreach (var placed in layout.Placed)
            {
                var letter = layout.Letters[placed.Letter];
                var pen = placed.Place + (layer == Layer.Shadow ? text.ShadowOffset : default);
                if (letter.Picture >= 0 && layer == Layer.Face)
                    AddPicture(mesh, text.Pictures[letter.Picture], letter, pen, layout.Size, color.A);

                // Only the glyph's picture needs the style's scale here. Offsets and advances
                // already hold it from the Shaper, so they are multiplied by the layout's size
                // alone.
                var size = layout.Size * letter.Style.Scale;
                var texels = GlyphAtlas.Em / size;
                // Widths are turned into texels of the atlas: at size 0.5, an edge of 0.05 is a
                // tenth of Em. The edge stays below Reach, as a glyph's picture knows no distance
                // beyond that.
                var extra =
                    new Vector4(Math.Min(edge * texels, GlyphAtlas.Reach - 1), softness * texels, layer == Layer.Face ? 1 : 0, 0);
                var paint = ColorOf(layer, text, text.ColorOf(letter, color)).ToVertex();
                foreach (var glyph in layout.Glyphs.Slice(letter.FirstGlyph, letter.GlyphCount))
                {
                    // A glyph without a picture draws nothing, but the pen still moves on by its
                    // advance.
                    if (GlyphAtlas.Current.PictureOf(glyph.Face, glyph.Id) is { } picture)
                        AddGlyph(mesh, picture, pen + glyph.Offset * layout.Size, size, paint, extra,
                            PageOf(mesh, layer, picture.Texture, material));
                    pen.X += glyph.Advance * layout.Size;
                }
            }
        }
    }

    /// <summary>Outline and shadow fade with the letter.</summary>
    private static Color ColorOf(Layer layer, TextBlock text, Color face) => layer switch
    {
        Layer.Shadow => text.ShadowColor with { A = text.ShadowColor.A * face.A },
        Layer.Outline => text.OutlineColor with { A = text.OutlineColor.A * face.A },
        _ => face,
    };

    private static void AddGlyph(GraphicMesh mesh, GlyphPicture picture, Vector2 pen, float size,
        uint color, Vector4 extra, int page)
    {
        // Letters without outline do not need all of the room around them, and what is not drawn costs nothing.
        var spare = Math.Max(GlyphAtlas.Reach - extra.X - extra.Y - EdgeRoom, 0);
        // The same number of texels is cut from both rectangles, once as a share of the page and
        // once as a share of Em. If only one shrank, the glyph would be stretched.
        var uv = Smaller(picture.Uv, spare / GlyphAtlas.PageSize);
        var place = Smaller(picture.Place, spare / GlyphAtlas.Em);
        mesh.AddQuad(new(pen.X + place.X * size, pen.Y + place.Y * size, place.Width * size, place.Height * size), uv, color,
            page);
        // The quad just added is the last four vertices, so this must directly follow AddQuad.
        for (var corner = mesh.VertexCount - 4; corner < mesh.VertexCount; corner++)
            mesh[corner] = mesh[corner] with { Uv1 = extra };
    }

    private void AddPicture(GraphicMesh mesh, (Picture, Color) tinted, in Letter letter, Vector2 place, float size, float alpha)
    {
        const float middleOfCapitals = 0.35f;
        var (picture, color) = tinted;
        var room = new Vector2(letter.Advance * size, letter.Style.Scale * size);
        // The longer side becomes as long as the letter size: at size 20, a picture of 64 by 32 is
        // drawn as 20 by 10, in the middle of a room 22 wide.
        var drawn = picture.Size * (room.Y / Math.Max(picture.Size.X, picture.Size.Y));
        var center = place + new Vector2(room.X / 2, middleOfCapitals * room.Y);
        // Only the alpha of the whole text counts here; a colour tag around the picture does not
        // change it.
        var tint = (color with { A = color.A * alpha }).ToVertex();
        mesh.AddQuad(Rect.Around(center, drawn), picture.Uv, tint,
            PageOf(mesh, Layer.Face, picture.Texture, Drawing.Material.Flat));
    }

    private int PageOf(GraphicMesh mesh, Layer layer, Texture texture, Material material)
    {
        // The layer is part of the key because one atlas texture serves all layers, and their
        // quads must not end up in the same page.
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
