/*
 * Draws a picture as a mesh of quads that is kept between frames and rebuilt only when needed.
 * Setters that shape the mesh go through Change, which marks it stale; Bounds and Draw call
 * Refresh, which cuts the picture into pieces and lets Build turn each into four corners and two
 * triangles. Corners are relative to the node, whose world matrix is applied on use, so moving the
 * node rebuilds nothing.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

public enum SpriteForm
{
    /// <summary>The whole picture, stretched when a size is set.</summary>
    Simple,

    /// <summary>Keeps the corners that the picture's border marks off, and stretches what lies between.</summary>
    Sliced,

    /// <summary>Repeats the picture from the lower left.</summary>
    Tiled,
}

public enum SpriteMasking
{
    None,
    Inside,
    Outside,
}

/// <summary>A flat picture in the scene.</summary>
public sealed class Sprite : Drawable
{
    private Vertex[] _corners = [];
    private int[] _indices = [];
    private bool _isStale = true;
    private Rect _area;
    private List<PicturePiece>? _pieces;

    public Picture? Picture { get; set => Change(ref field, value); }
    public SpriteForm Form { get; set => Change(ref field, value); }

    /// <summary>In units; 0 is the size of the picture.</summary>
    public Vector2 Size { get; set => Change(ref field, value); }
    public bool FlipX { get; set => Change(ref field, value); }
    public bool FlipY { get; set => Change(ref field, value); }

    /// <summary>Whether it shows where a <see cref="SpriteMask"/> is, or where none is, or regardless of them.</summary>
    public SpriteMasking Masking { get; set; }

    public override Bounds Bounds
    {
        get
        {
            Refresh();
            return new Bounds(new(_area.Center, 0), new(_area.Size, 0)).Transformed(Node.WorldMatrix);
        }
    }

    protected internal override void Draw(DrawList list)
    {
        if (Picture == null)
            return;
        Refresh();
        var color = Color.ToVertex();
        // A new colour does not make the mesh stale, so it is noticed here. The first corner
        // speaks for the rest, as they are only ever coloured together.
        if (_corners.Length > 0 && _corners[0].Color != color)
        {
            for (var i = 0; i < _corners.Length; i++)
                _corners[i].Color = color;
        }

        list.ApplyMasks(this, Masking);
        list.Triangles(Materials.Count > 0 ? Materials[0] : Material.Flat, Picture.Texture, _corners, _indices, Node.WorldMatrix);
        list.EndMasking();
    }

    private void Change<T>(ref T field, T value)
    {
        // Compared before the field is overwritten, and joined with |= so that an equal value does
        // not hide an earlier change.
        _isStale |= !EqualityComparer<T>.Default.Equals(field, value);
        field = value;
    }

    private void Refresh()
    {
        if (!_isStale)
            return;
        _isStale = false;
        if (Picture == null)
        {
            _area = default;
            return;
        }

        var unit = 1 / Picture.PixelsPerUnit;
        // Only when both parts are 0 does the picture decide: 64 x 32 pixels at 32 per unit give 2
        // x 1 units. With its pivot at (0.5, 0.5) the area then runs from (-1, -0.5) to (1, 0.5).
        var size = Size == Vector2.Zero ? Picture.Size * unit : Size;
        _area = new(-Picture.Pivot.X * size.X, -Picture.Pivot.Y * size.Y, size.X, size.Y);
        if (Form == SpriteForm.Simple)
        {
            Build([new(_area, Picture.Uv)]);
            return;
        }

        _pieces ??= [];
        _pieces.Clear();
        if (Form == SpriteForm.Tiled)
            PictureCuts.Tile(Picture, _area, unit, _pieces);
        else
            PictureCuts.Slice(Picture, _area, unit, _pieces);
        Build(CollectionsMarshal.AsSpan(_pieces));
    }

    private void Build(ReadOnlySpan<PicturePiece> pieces)
    {
        // The arrays are kept while the number of pieces stays the same, and filled anew either
        // way.
        if (_corners.Length != pieces.Length * 4)
            (_corners, _indices) = (new Vertex[pieces.Length * 4], new int[pieces.Length * 6]);
        // Flipped around the pivot, which stays where it is.
        var flip = new Vector2(FlipX ? -1 : 1, FlipY ? -1 : 1);
        var color = Color.ToVertex();
        for (var i = 0; i < pieces.Length; i++)
        {
            var (place, uv) = pieces[i];
            var first = i * 4;
            // The corners go lower left, upper left, upper right, lower right, and the indices
            // below rely on that order.
            _corners[first] = new(new(place.Min * flip, 0), uv.Min, color);
            _corners[first + 1] = new(new(new Vector2(place.X, place.Max.Y) * flip, 0), new(uv.X, uv.Max.Y), color);
            _corners[first + 2] = new(new(place.Max * flip, 0), uv.Max, color);
            _corners[first + 3] = new(new(new Vector2(place.Max.X, place.Y) * flip, 0), new(uv.Max.X, uv.Y), color);
            ReadOnlySpan<int> indices = [first, first + 1, first + 2, first, first + 2, first + 3];
            indices.CopyTo(_indices.AsSpan(i * 6));
        }

        // Bounds must follow the flip. An area from 0 to 2 along x becomes 0 to -2, so the ends
        // are sorted again to give -2 to 0. This waits until the pieces are placed, as they are
        // flipped one by one.
        if (flip != Vector2.One)
            _area =
                Rect.Between(Vector2.Min(_area.Min * flip, _area.Max * flip), Vector2.Max(_area.Min * flip, _area.Max * flip));
    }
}
