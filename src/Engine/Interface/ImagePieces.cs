/*
 * Builds the mesh of a picture from tiles or from nine parts around its border. AddTiles and
 * AddNine pair rectangles in the node's space with those in the texture and pass each pair to Add,
 * which draws it in full or has the filling cut it. The filling is measured against the whole
 * rectangle, so one cut runs through all pieces.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Interface;

/// <summary>Cuts a picture into the rectangles that an image is put together from.</summary>
internal readonly struct ImagePieces(GraphicMesh mesh, Rect whole, uint color, Filling filling)
{
    public void Add(Rect place, Rect uv)
    {
        if (place.Width <= 0 || place.Height <= 0)
            return;
        if (filling.Amount >= 1)
            mesh.AddQuad(place, uv, color);
        else
            filling.Add(mesh, whole, place, uv, color);
    }

    public void AddTiles(Picture picture)
    {
        // At least 1 each way, since a step of 0 would never end the loops.
        var size = Vector2.Max(picture.Size, Vector2.One);
        for (var y = 0f; y < whole.Height; y += size.Y)
        {
            for (var x = 0f; x < whole.Width; x += size.X)
            {
                // Cuts the last column and row: at width 250 and tiles of 100, the third gets
                // share 0.5 and half the Uv width.
                var share = Vector2.Min((whole.Size - new Vector2(x, y)) / size, Vector2.One);
                Add(new(whole.X + x, whole.Y + y, size.X * share.X, size.Y * share.Y),
                    new(picture.Uv.X, picture.Uv.Y, picture.Uv.Width * share.X, picture.Uv.Height * share.Y));
            }
        }
    }

    /// <summary>How much smaller the corners must be to fit into a rectangle, without what hangs over it.</summary>
    public static float ShrinkOf(Picture picture, Vector2 size)
    {
        var corners = picture.Border - picture.Overhang;
        return Math.Min(1, Math.Min(size.X / Math.Max(corners.X + corners.Z, 1), size.Y / Math.Max(corners.Y + corners.W, 1)));
    }

    /// <summary>Corners as they are, edges stretched one way, the middle both ways.</summary>
    public void AddNine(Picture picture, bool hasMiddle)
    {
        var border = picture.Border;
        // Borders of 30 and 30 in a width of 40 shrink to 2/3, so both inner lines meet at 20 and
        // Add drops the empty middle column.
        var shrink = Math.Min(1, Math.Min(whole.Width / Math.Max(border.X + border.Z, 1), whole.Height / Math.Max(border.Y + border.W, 1)));
        var texture = picture.Uv.Size / Vector2.Max(picture.Size, Vector2.One);
        ReadOnlySpan<float> x = [whole.X, whole.X + border.X * shrink, whole.Max.X - border.Z * shrink, whole.Max.X];
        ReadOnlySpan<float> y = [whole.Y, whole.Y + border.Y * shrink, whole.Max.Y - border.W * shrink, whole.Max.Y];
        // Uses the border unshrunk, so a smaller corner still shows its whole part of the texture.
        ReadOnlySpan<float> u = [picture.Uv.X, picture.Uv.X + border.X * texture.X, picture.Uv.Max.X - border.Z * texture.X, picture.Uv.Max.X];
        ReadOnlySpan<float> v = [picture.Uv.Y, picture.Uv.Y + border.Y * texture.Y, picture.Uv.Max.Y - border.W * texture.Y, picture.Uv.Max.Y];
        for (var row = 0; row < 3; row++)
        {
            for (var column = 0; column < 3; column++)
            {
                if ((row, column) == (1, 1) && !hasMiddle)
                    continue;
                Add(Rect.Between(new(x[column], y[row]), new(x[column + 1], y[row + 1])),
                    Rect.Between(new(u[column], v[row]), new(u[column + 1], v[row + 1])));
            }
        }
    }
}
