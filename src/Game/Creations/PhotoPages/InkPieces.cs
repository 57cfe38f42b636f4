namespace Pelmora.Creations.PhotoPages;

/// <summary>Takes the ink of a page apart into pieces that hang together, one after another.</summary>
/// <param name="isInk">for each pixel; what was found is taken away</param>
internal sealed class InkPieces(bool[] isInk, int width)
{
    private readonly int[] _found = new int[isInk.Length];
    private int _next;

    /// <param name="piece">its pixels, the topmost or lowest row first, until the next one is asked for</param>
    public bool TakeNext(out ReadOnlySpan<int> piece)
    {
        while (_next < isInk.Length && !isInk[_next])
            _next++;
        var count = 0;
        if (_next < isInk.Length)
            Take(_next, ref count);
        for (var i = 0; i < count; i++)
        {
            var (row, column) = Math.DivRem(_found[i], width);
            for (var y = Math.Max(row - 1, 0); y <= row + 1 && y * width < isInk.Length; y++)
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
        if (!isInk[pixel])
            return;
        isInk[pixel] = false;
        _found[count++] = pixel;
    }
}
