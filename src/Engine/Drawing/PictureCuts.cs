using System.Numerics;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>A rectangle that shows a part of a picture.</summary>
internal readonly record struct PicturePiece(Rect Place, Rect Uv);

/// <summary>Cuts a picture into the pieces that fill an area.</summary>
internal static class PictureCuts
{
    /// <param name="unit">How large a pixel of the picture is in the area.</param>
    public static void Tile(Picture picture, Rect area, float unit, List<PicturePiece> pieces)
    {
        var size = Vector2.Max(picture.Size * unit, new Vector2(1e-3f));
        for (var y = 0f; y < area.Height; y += size.Y)
        {
            for (var x = 0f; x < area.Width; x += size.X)
            {
                var share = Vector2.Min((area.Size - new Vector2(x, y)) / size, Vector2.One);
                pieces.Add(new(
                    new(area.X + x, area.Y + y, size.X * share.X, size.Y * share.Y),
                    new(picture.Uv.X, picture.Uv.Y, picture.Uv.Width * share.X, picture.Uv.Height * share.Y)));
            }
        }
    }

    /// <summary>Corners as they are, edges stretched one way, the middle both ways.</summary>
    public static void Slice(Picture picture, Rect area, float unit, List<PicturePiece> pieces, bool hasMiddle = true)
    {
        var border = picture.Border * unit;
        // An area that is too small for the corners shrinks them.
        border *= Math.Min(1,
            Math.Min(area.Width / Math.Max(border.X + border.Z, 1e-6f), area.Height / Math.Max(border.Y + border.W, 1e-6f)));
        var share = picture.Uv.Size / Vector2.Max(picture.Size, Vector2.One);
        ReadOnlySpan<float> x = [area.X, area.X + border.X, area.Max.X - border.Z, area.Max.X];
        ReadOnlySpan<float> y = [area.Y, area.Y + border.Y, area.Max.Y - border.W, area.Max.Y];
        ReadOnlySpan<float> u =
            [
                picture.Uv.X, picture.Uv.X + picture.Border.X * share.X, picture.Uv.Max.X - picture.Border.Z * share.X,
                picture.Uv.Max.X,
            ];
        ReadOnlySpan<float> v =
            [
                picture.Uv.Y, picture.Uv.Y + picture.Border.Y * share.Y, picture.Uv.Max.Y - picture.Border.W * share.Y,
                picture.Uv.Max.Y,
            ];
        for (var i = 0; i < 9; i++)
        {
            var (row, column) = (i / 3, i % 3);
            var place = Rect.Between(new(x[column], y[row]), new(x[column + 1], y[row + 1]));
            if (place is { Width: > 0, Height: > 0 } && (hasMiddle || i != 4))
                pieces.Add(new(place, Rect.Between(new(u[column], v[row]), new(u[column + 1], v[row + 1]))));
        }
    }
}
