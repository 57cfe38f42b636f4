using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// A picture that is a part of another one, or needs more than its pixels say. It is written as
/// <c>&lt;Picture texture="Sheet" area="0 0 64 64" border="8 8 8 8" /&gt;</c>, where only the texture is a must.
/// </summary>
internal sealed class PictureSettings
{
    public string Texture { get; set; } = "";

    /// <summary>
    /// Instead of a texture: a sheet that many pictures share, which may come with less detail than the one that was measured.
    /// </summary>
    public string Atlas { get; set; } = "";

    /// <summary>The size of the sheet on which the area was measured.</summary>
    public Vector2? Sheet { get; set; }

    /// <summary>In pixels from the lower left.</summary>
    public Rect? Area { get; set; }
    public Vector2? Size { get; set; }
    public Vector2 Pivot { get; set; } = new(0.5f);
    public Vector4 Border { get; set; }
    public Vector4 Overhang { get; set; }
    public float PixelsPerUnit { get; set; } = 100;
    public Wrap? Wrap { get; set; }
    public Filter? Filter { get; set; }

    /// <summary>None when the file holds pixels.</summary>
    public static PictureSettings? Of(AssetFile file) =>
        file.Bytes.Span is [(byte)'<', ..] ? ContentRecord.Read<PictureSettings>(file) : null;

    public Picture ToPicture()
    {
        var texture = (Atlas.Length > 0 ? Atlases.Current.Find(Atlas) : Assets.Current.Find<Texture>(Texture))
            ?? throw new InvalidDataException($"no texture '{Atlas}{Texture}'");
        texture.Wrap = Wrap ?? texture.Wrap;
        texture.Filter = Filter ?? texture.Filter;

        var whole = new Vector2(texture.Width, texture.Height);
        var area = Area ?? Rect.Between(Vector2.Zero, whole);
        var sheet = Sheet ?? whole;
        return new()
        {
            Texture = texture,
            Uv = Rect.Between(area.Min / sheet, area.Max / sheet),
            Size = Size ?? area.Size,
            Pivot = Pivot,
            Border = Border,
            Overhang = Overhang,
            PixelsPerUnit = PixelsPerUnit,
        };
    }

    /// <summary>The part as a texture of its own, for whoever wants no picture but pixels.</summary>
    public Texture CutOut()
    {
        var picture = ToPicture();
        var (texture, uv) = (picture.Texture, picture.Uv);
        int Pixels(float share, int all) => (int)MathF.Round(share * all);
        var (left, bottom) = (Pixels(uv.X, texture.Width), Pixels(uv.Y, texture.Height));
        var (width, height) = (Pixels(uv.Width, texture.Width), Pixels(uv.Height, texture.Height));
        if ((width, height) == (texture.Width, texture.Height))
            return texture;
        var source = texture.Pixels;
        var pixels = new byte[width * height * 4];
        for (var row = 0; row < height; row++)
            source.AsSpan(((bottom + row) * texture.Width + left) * 4, width * 4).CopyTo(pixels.AsSpan(row * width * 4));
        return Drawing.Texture.FromPixels(width, height, pixels);
    }
}
