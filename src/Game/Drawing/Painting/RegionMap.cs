using System.Runtime.InteropServices;

namespace Pelmora.Drawing.Painting;

/// <summary>The regions of a colouring page, each in a flat colour of its own.</summary>
public sealed class RegionMap
{
    // Only the pixels at which another colour begins are kept, a hundredth of them all.
    private readonly List<int> _starts = [];
    private readonly List<uint> _colors = [];
    private readonly Vector2 _pageSize;

    public RegionMap(Texture texture, Vector2 pageSize)
    {
        (Texture, _pageSize) = (texture, pageSize);
        ReadOnlySpan<uint> pixels = MemoryMarshal.Cast<byte, uint>(texture.GetPixels().AsSpan());
        for (int start = 0, length = 0; length >= 0; start += length)
        {
            _starts.Add(start);
            _colors.Add(pixels[start]);
            length = pixels[start..].IndexOfAnyExcept(pixels[start]);
        }
    }

    public Texture Texture { get; }

    /// <summary>The colour of the region at a point of the page; none beside the page.</summary>
    public Color? At(Vector2 point)
    {
        var share = point / _pageSize + new Vector2(0.5f);
        var (x, y) = ((int)MathF.Floor(share.X * Texture.Width), (int)MathF.Floor(share.Y * Texture.Height));
        if ((uint)x >= (uint)Texture.Width || (uint)y >= (uint)Texture.Height)
            return null;
        var run = _starts.BinarySearch(y * Texture.Width + x);
        return Color.FromVertex(_colors[run < 0 ? ~run - 1 : run]);
    }

    /// <summary>Whether a dab falls into a region, and not only with its outermost edge.</summary>
    public bool Touches(Color region, Vector2 middle, float size)
    {
        var reach = size / 4;
        return At(middle) == region
            || At(middle + new Vector2(reach, 0)) == region || At(middle - new Vector2(reach, 0)) == region
            || At(middle + new Vector2(0, reach)) == region || At(middle - new Vector2(0, reach)) == region;
    }
}
