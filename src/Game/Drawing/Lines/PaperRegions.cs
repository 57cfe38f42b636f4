namespace Pelmora.Drawing.Lines;

/// <summary>
/// Finds the regions of a page that nobody has drawn for colouring, such as a photo in lines. Specks belong to what is around
/// them.
/// </summary>
internal sealed class PaperRegions
{
    private const int Width = 800;
    private const int Height = 600;
    private const int InkAlpha = 50;
    private const int SmallestRegion = 60;

    private readonly bool[] _isInk = new bool[Width * Height];
    private readonly int[] _region = new int[Width * Height];
    private readonly int[] _found = new int[Width * Height];
    private int _count;

    private PaperRegions(Texture ink)
    {
        FindInk(ink.GetPixels(), ink.Width, ink.Height);
        for (var i = 0; i < _region.Length; i++)
        {
            if (_region[i] == 0 && !_isInk[i])
                Take(i);
        }

        // Under the lines they meet, so that paint leaves no white seam.
        var count = 0;
        for (var i = 0; i < _region.Length; i++)
        {
            if (_region[i] != 0)
                _found[count++] = i;
        }

        Grow(count, overInk: true);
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

    private void FindInk(byte[] pixels, int width, int height)
    {
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
                _isInk[y * Height / height * Width + x * Width / width] |= pixels[(y * width + x) * 4 + 3] > InkAlpha;
        }
    }

    /// <summary>Makes a region of all paper that hangs together with a place.</summary>
    private void Take(int start)
    {
        (_found[0], _region[start]) = (start, ++_count);
        var count = Grow(1, overInk: false);
        if (count >= SmallestRegion)
            return;
        _count--;
        for (var i = 0; i < count; i++)
            (_region[_found[i]], _isInk[_found[i]]) = (0, true);
    }

    /// <summary>Lets the regions of what was found grow side by side.</summary>
    /// <returns>how much is found now</returns>
    private int Grow(int count, bool overInk)
    {
        for (var next = 0; next < count; next++)
        {
            var cell = _found[next];
            var x = cell % Width;
            Visit(cell - 1, x > 0, _region[cell]);
            Visit(cell + 1, x < Width - 1, _region[cell]);
            Visit(cell - Width, cell >= Width, _region[cell]);
            Visit(cell + Width, cell < _region.Length - Width, _region[cell]);
        }

        return count;

        void Visit(int cell, bool isOnPage, int number)
        {
            if (!isOnPage || _region[cell] != 0 || !overInk && _isInk[cell])
                return;
            _region[cell] = number;
            _found[count++] = cell;
        }
    }
}
