namespace Pelmora.Creations.PhotoPages;

/// <summary>
/// What the grain of a camera and a rubber leave on a page: specks that are no lines, and would only be in the way of paint.
/// </summary>
internal static class PageDust
{
    /// <summary>As a share of the page.</summary>
    private const float LargestSpeck = 0.0001f;

    /// <summary>What a rubber has cut off may be larger, and still be only the stump of a line.</summary>
    private const float LargestStump = 0.0003f;
    private const byte PalestInk = 235;
    private const byte FaintestInk = 20;

    /// <param name="pixels">r, g, b, a bytes of ink on white paper, which may have holes</param>
    public static void Remove(byte[] pixels, int width, int height)
    {
        var isSeen = new bool[width * height];
        var found = new int[width * height];
        for (var start = 0; start < isSeen.Length; start++)
        {
            if (isSeen[start] || !IsInk(start))
                continue;
            (isSeen[start], found[0]) = (true, start);
            var (count, largest) = (1, LargestSpeck);
            for (var next = 0; next < count; next++)
            {
                var (row, column) = Math.DivRem(found[next], width);
                for (var y = Math.Max(row - 1, 0); y <= Math.Min(row + 1, height - 1); y++)
                {
                    for (var x = Math.Max(column - 1, 0); x <= Math.Min(column + 1, width - 1); x++)
                    {
                        var pixel = y * width + x;
                        if (pixels[pixel * 4 + 3] < FaintestInk)
                            largest = LargestStump;
                        if (isSeen[pixel] || !IsInk(pixel))
                            continue;
                        isSeen[pixel] = true;
                        found[count++] = pixel;
                    }
                }
            }

            for (var i = 0; i < count && count <= largest * width * height; i++)
                pixels.AsSpan(found[i] * 4, 3).Fill(byte.MaxValue);
        }

        bool IsInk(int pixel) => pixels[pixel * 4] <= PalestInk && pixels[pixel * 4 + 3] >= FaintestInk;
    }
}
