using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface.Layouts;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Interface;

public enum ImageShape
{
    /// <summary>The corners keep their size when the picture has a border.</summary>
    Stretched,
    Tiled,

    /// <summary>The corners and edges of a picture with a border; its middle stays open.</summary>
    Frame,
}

/// <summary>Shows a picture in its rectangle, or a plain colour when it has none.</summary>
public sealed class Image : Graphic, IPreferred
{
    private readonly List<PicturePiece> _pieces = [];
    private Picture? _picture;
    private ImageShape _shape;
    private bool _keepsAspect;
    private float _fillAmount = 1;
    private FillWay _fillWay;
    private Side _fillFrom;
    private bool _fillsClockwise = true;

    public Picture? Picture
    {
        get => _picture;
        set => Change(ref _picture, value);
    }

    public ImageShape Shape
    {
        get => _shape;
        set => Change(ref _shape, value);
    }

    /// <summary>Makes the picture as large as fits, in the middle, instead of stretching it.</summary>
    public bool KeepsAspect
    {
        get => _keepsAspect;
        set => Change(ref _keepsAspect, value);
    }

    /// <summary>The share of the image that shows, 0 to 1.</summary>
    public float FillAmount
    {
        get => _fillAmount;
        set => Change(ref _fillAmount, Math.Clamp(value, 0, 1));
    }

    public FillWay FillWay
    {
        get => _fillWay;
        set => Change(ref _fillWay, value);
    }

    /// <summary>The edge at which it begins to fill.</summary>
    public Side FillFrom
    {
        get => _fillFrom;
        set => Change(ref _fillFrom, value);
    }

    public bool FillsClockwise
    {
        get => _fillsClockwise;
        set => Change(ref _fillsClockwise, value);
    }

    public float PreferredWidth => _picture == null ? 0 : InnerSize(_picture).X;
    public float PreferredHeight => _picture == null ? 0 : InnerSize(_picture).Y;

    /// <summary>Lets through what is drawn next as far as the picture is opaque; false when that cannot be done softly.</summary>
    internal bool TryMask(DrawList list, SoftMask mask)
    {
        if (_picture is not { Border: var border } || border != default || _shape != ImageShape.Stretched || _fillAmount < 1
            || Node.Find<GraphicModifier>() != null)
            return false;
        var (place, uv) = (PlaceOf(_picture, Node.UseBox().Rect), _picture.Uv);
        mask.Texture = _picture.Texture;
        mask.Area = new(uv.X, uv.Y, uv.Max.X, uv.Max.Y);
        mask.Place = Node.WorldToLocal
            * Matrix4x4.CreateTranslation(-place.X, -place.Y, 0)
            * Matrix4x4.CreateScale(uv.Width / place.Width, uv.Height / place.Height, 1)
            * Matrix4x4.CreateTranslation(uv.X, uv.Y, 0);
        return list.PushSoftMask(mask);
    }

    protected override void Populate(GraphicMesh mesh)
    {
        mesh.AddPage(_picture?.Texture ?? Texture.White, Material ?? Material.Flat);
        if (_fillAmount <= 0)
            return;

        var place = PlaceOf(_picture, Node.Box!.Rect);
        _pieces.Clear();
        if (_picture == null)
            _pieces.Add(new(place, new(0, 0, 1, 1)));
        else if (_shape == ImageShape.Tiled)
            PictureCuts.Tile(_picture, place, 1, _pieces);
        else if (_picture.Border != default)
            PictureCuts.Slice(_picture, place, 1, _pieces, hasMiddle: _shape != ImageShape.Frame);
        else
            _pieces.Add(new(place, _picture.Uv));

        var color = Color.ToVertex();
        var filling = new Filling(_fillAmount, _fillWay, _fillFrom, _fillsClockwise);
        foreach (var piece in _pieces)
        {
            if (_fillAmount >= 1)
                mesh.AddQuad(piece.Place, piece.Uv, color);
            else
                filling.Add(mesh, place, piece.Place, piece.Uv, color);
        }
    }

    /// <summary>Without what hangs over.</summary>
    private static Vector2 InnerSize(Picture picture) =>
        picture.Size - new Vector2(picture.Overhang.X + picture.Overhang.Z, picture.Overhang.Y + picture.Overhang.W);

    private Rect PlaceOf(Picture? picture, Rect place)
    {
        if (picture == null || InnerSize(picture) is not { X: > 0, Y: > 0 } size)
            return place;
        var scale = place.Size / size;
        if (_keepsAspect)
        {
            scale = new(Math.Min(scale.X, scale.Y));
            place = Rect.Around(place.Center, size * scale);
        }
        else if (picture.Border != default)
        {
            // Corners keep their size, and what hangs over keeps it with them.
            var corners = picture.Border - picture.Overhang;
            scale =
                new(Math.Min(1, Math.Min(place.Width / Math.Max(corners.X + corners.Z, 1),
                    place.Height / Math.Max(corners.Y + corners.W, 1))));
        }

        return Rect.Between(
            place.Min - new Vector2(picture.Overhang.X, picture.Overhang.Y) * scale,
            place.Max + new Vector2(picture.Overhang.Z, picture.Overhang.W) * scale);
    }
}
