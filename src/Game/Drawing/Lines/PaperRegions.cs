namespace Pelmora.Drawing.Lines;

/// <summary>
/// Finds the regions of a page that nobody has drawn for colouring, such as a photo in lines. Small gaps in a line do not join
/// what lies on both sides of it, and specks belong to what is around them.
/// </summary>
internal sealed class PaperRegions
{
    private const int Width = 800;
    private const int Height = 600;
    private const int InkAlpha = 110;
    private const int SmallestRegion = 60;

    /// <summary>What is smaller and hangs together with another region is only a corner of that.</summary>
    private const int LargestCorner = 400;

    /// <summary>Half the widest gap that is still closed; what is narrower than that gets its turn afterwards.</summary>
    private static readonly int[] GapsToClose = [8, 4, 2, 0];

    private readonly byte[] _toInk = new byte[Width * Height];
    private readonly int[] _region = new int[Width * Height];
    private readonly int[] _found = new int[Width * Height];
    private int _count;

    private PaperRegions(Texture ink)
    {
        MeasureWayToInk(ink.GetPixels(), ink.Width, ink.Height);
        foreach (var gap in GapsToClose)
        {
            for (var i = 0; i < _region.Length; i++)
            {
                if (IsFree(i, gap))
                    Take(i, gap);
            }

            Grow(gap, overInk: false);
        }

        // Under the lines they meet, so that paint leaves no white seam.
        Grow(Width, overInk: true);
    }

    /// <summary>Each region in a flat colour of its own.</summary>
    /// <param name="ink">the lines, on nothing</param>
    public static Texture Draw(Texture ink)
    {
        var regions = new PaperRegions(ink)._region;
        var pixels = new byte[regions.Length * 4];
        for (var i = 0; i < regions.Length; i++)
        {
            // Neighbours were found one after the other, and have colours that no rounding mixes up.
            var number = regions[i] % 512;
            (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 2], pixels[i * 4 + 3]) =
                ((byte)(number % 8 * 36), (byte)(number / 8 % 8 * 36), (byte)(number / 64 * 36), byte.MaxValue);
        }

        return Texture.FromPixels(Width, Height, pixels);
    }

    private bool IsFree(int cell, int gap) => _region[cell] == 0 && _toInk[cell] > gap;

    private void MeasureWayToInk(byte[] pixels, int width, int height)
    {
        _toInk.AsSpan().Fill(byte.MaxValue);
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
            {
                if (pixels[(y * width + x) * 4 + 3] > InkAlpha)
                    _toInk[y * Height / height * Width + x * Width / width] = 0;
            }
        }

        for (var i = 0; i < _toInk.Length; i++)
            Shorten(i, -1);
        for (var i = _toInk.Length - 1; i >= 0; i--)
            Shorten(i, 1);
    }

    private void Shorten(int cell, int step)
    {
        var (y, x) = Math.DivRem(cell, Width);
        var nearest = byte.MaxValue - 1;
        if (x + step is >= 0 and < Width)
            nearest = Math.Min(nearest, _toInk[cell + step]);
        if (y + step is >= 0 and < Height)
        {
            for (var side = Math.Max(x - 1, 0); side <= Math.Min(x + 1, Width - 1); side++)
                nearest = Math.Min(nearest, _toInk[(y + step) * Width + side]);
        }

        _toInk[cell] = (byte)Math.Min(_toInk[cell], nearest + 1);
    }

    /// <summary>Makes a region of all that hangs together with a place and is far enough from the lines.</summary>
    private void Take(int start, int gap)
    {
        var number = ++_count;
        (_found[0], _region[start]) = (start, number);
        var (count, hasNeighbour) = (1, false);
        for (var next = 0; next < count; next++)
        {
            var cell = _found[next];
            var x = cell % Width;
            Visit(cell - 1, x > 0);
            Visit(cell + 1, x < Width - 1);
            Visit(cell - Width, cell >= Width);
            Visit(cell + Width, cell < _region.Length - Width);
        }

        void Visit(int cell, bool isOnPage)
        {
            if (!isOnPage)
                return;
            hasNeighbour |= _toInk[cell] > 0 && _region[cell] != 0 && _region[cell] != number;
            if (!IsFree(cell, gap))
                return;
            _region[cell] = number;
            _found[count++] = cell;
        }

        if (count >= (hasNeighbour ? LargestCorner : SmallestRegion))
            return;
        // What is left of it is found again with the next gap, or goes to a neighbour.
        _count--;
        for (var i = 0; i < count; i++)
            (_region[_found[i]], _toInk[_found[i]]) = (0, (byte)Math.Min(_toInk[_found[i]], gap));
    }

    /// <summary>Lets all regions grow side by side.</summary>
    private void Grow(int steps, bool overInk)
    {
        var count = 0;
        for (var i = 0; i < _region.Length; i++)
        {
            if (_region[i] != 0)
                _found[count++] = i;
        }

        var next = 0;
        for (; steps > 0 && next < count; steps--)
        {
            for (var end = count; next < end; next++)
            {
                var cell = _found[next];
                var x = cell % Width;
                Visit(cell - 1, x > 0, _region[cell]);
                Visit(cell + 1, x < Width - 1, _region[cell]);
                Visit(cell - Width, cell >= Width, _region[cell]);
                Visit(cell + Width, cell < _region.Length - Width, _region[cell]);
            }
        }

        void Visit(int cell, bool isOnPage, int number)
        {
            if (!isOnPage || _region[cell] != 0 || !overInk && _toInk[cell] == 0)
                return;
            _region[cell] = number;
            _found[count++] = cell;
        }
    }
}
