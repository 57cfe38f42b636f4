namespace Pelmora.Drawing.Painting;

/// <summary>The regions of a colouring page, each in a flat colour of its own.</summary>
public sealed class RegionMap(Texture texture, Vector2 pageSize)
{
    private readonly byte[] _pixels = texture.GetPixels();

    public Texture Texture => texture;

    /// <summary>The colour of the region at a point of the page; none beside the page.</summary>
    public Color? At(Vector2 point)
    {
        var share = point / pageSize + new Vector2(0.5f);
        var (x, y) = ((int)MathF.Floor(share.X * texture.Width), (int)MathF.Floor(share.Y * texture.Height));
        return (uint)x < (uint)texture.Width && (uint)y < (uint)texture.Height
            ? Color.FromBytes(_pixels.AsSpan((y * texture.Width + x) * 4, 4))
            : null;
    }
}
