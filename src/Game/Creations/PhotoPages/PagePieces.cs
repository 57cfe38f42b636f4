namespace Pelmora.Creations.PhotoPages;

/// <summary>Takes the ink or the paper of a page apart into pieces that hang together, one after another.</summary>
/// <param name="isMeant">for each pixel; what was found is taken away</param>
internal sealed class PagePieces(bool[] isMeant, int width)
{
    // Of 255, on a page: what is lighter is paper, and what is less opaque was rubbed out.
    private const byte PalestInk = 235;
    private const byte FaintestInk = 110;

    /// <summary>Of a whole line, each pixel squared: the grain of a camera in dim light is faint, and an eye is black.</summary>
    private const int LeastInk = 160000;

    /// <summary>In pixels. Of faint lines, such specks are all that is seen.</summary>
    private const int LargestSpeck = 45;

    /// <summary>Other small things are eyes if they are black, and else the shadow of a cheek.</summary>
    private const int LargestScar = 350;
    private const int PalestDot = 20;

    /// <summary>In pixels. Nobody can colour such, and an eye is better black.</summary>
    private const int LargestHole = 40;

    /// <summary>In pixels of a page. The rubber leaves such.</summary>
    private const int LargestCrumb = 360;

    private readonly int[] _found = new int[isMeant.Length];
    private int _next;

    /// <summary>Takes the grain of the camera out of the lines of a photo.</summary>
    /// <param name="lines">
    /// r, g, b, a bytes: red tells where lines are, green, how much ink there is, seen or not, and blue, how black it is
    /// </param>
    /// <returns>whether any line is left that is seen</returns>
    public static bool Tidy(byte[] lines, int width)
    {
        var pixels = Enumerable.Range(0, lines.Length / 4);
        var pieces = new PagePieces([.. pixels.Select(pixel => lines[pixel * 4 + 1] > 0)], width);
        while (pieces.TakeNext(out var piece))
        {
            var sum = 0L;
            foreach (var pixel in piece)
                sum += lines[pixel * 4 + 1] * lines[pixel * 4 + 1];
            for (var i = 0; i < piece.Length && sum < LeastInk; i++)
                lines[piece[i] * 4] = lines[piece[i] * 4 + 1] = 0;
        }

        var isAnyLine = false;
        var seen = new PagePieces([.. pixels.Select(pixel => lines[pixel * 4] > FaintOutlines.EdgeOfLine)], width);
        while (seen.TakeNext(out var piece))
        {
            var black = 0;
            foreach (var pixel in piece)
                black += lines[pixel * 4 + 2];
            var isLine = piece.Length > LargestScar || black > PalestDot * Math.Max(piece.Length, LargestSpeck);
            isAnyLine |= isLine;
            for (var i = 0; i < piece.Length && !isLine; i++)
                lines[piece[i] * 4] = 0;
        }

        var blanks = new PagePieces([.. pixels.Select(pixel => lines[pixel * 4] <= FaintOutlines.EdgeOfLine)], width);
        while (blanks.TakeNext(out var piece))
        {
            for (var i = 0; i < piece.Length && piece.Length <= LargestHole; i++)
                lines[piece[i] * 4] = FaintOutlines.MiddleOfLine;
        }

        return isAnyLine;
    }

    /// <summary>Makes a picture of what the rubber has left, as large as its lines.</summary>
    /// <param name="page">ink on white paper, with holes where it was rubbed out</param>
    /// <returns>none when only crumbs are left</returns>
    public static Picture? CutOut(Texture page)
    {
        var (pixels, width) = (page.GetPixels(), page.Width);
        var isBlank = new bool[pixels.Length / 4];
        for (var i = 0; i < isBlank.Length; i++)
            isBlank[i] = pixels[i * 4] > PalestInk || IsHole(i);
        if (FindLines([.. isBlank.Select(blank => !blank)], width) is not { } part)
            return null;
        for (var i = 0; i < isBlank.Length; i++)
        {
            if (IsHole(i))
                pixels[i * 4 + 3] = 0;
        }

        return new()
        {
            Texture = Texture.FromPixels(width, page.Height, pixels),
            Uv = part,
            Size = part.Size * new Vector2(width, page.Height),
        };

        bool IsHole(int pixel) => pixels[pixel * 4 + 3] < FaintestInk;
    }

    /// <summary>Around all that is no crumb, in shares of the size.</summary>
    private static Rect? FindLines(bool[] isInk, int width)
    {
        var (size, pieces) = (new Vector2(width, isInk.Length / width), new PagePieces(isInk, width));
        var (min, max) = (size, Vector2.Zero);
        while (pieces.TakeNext(out var piece))
        {
            for (var i = 0; i < piece.Length && piece.Length > LargestCrumb; i++)
            {
                var corner = new Vector2(piece[i] % width, piece[i] / width);
                (min, max) = (Vector2.Min(min, corner), Vector2.Max(max, corner + Vector2.One));
            }
        }

        return max == Vector2.Zero ? null : Rect.Between(min / size, max / size);
    }

    /// <param name="piece">its pixels, the topmost or lowest row first, until the next one is asked for</param>
    public bool TakeNext(out ReadOnlySpan<int> piece)
    {
        while (_next < isMeant.Length && !isMeant[_next])
            _next++;
        var count = 0;
        if (_next < isMeant.Length)
            Take(_next, ref count);
        for (var i = 0; i < count; i++)
        {
            var (row, column) = Math.DivRem(_found[i], width);
            for (var y = Math.Max(row - 1, 0); y <= row + 1 && y * width < isMeant.Length; y++)
            {
                for (var x = Math.Max(column - 1, 0); x <= Math.Min(column + 1, width - 1); x++)
                    Take(y * width + x, ref count);
            }
        }

        piece = _found.AsSpan(0, count);
        return count > 0;
    }

    private void Take(int pixel, ref int count)
    {
        if (!isMeant[pixel])
            return;
        isMeant[pixel] = false;
        _found[count++] = pixel;
    }
}
