namespace Pelmora.Creations.PhotoPages;

/// <summary>
/// Finds what a rubber leaves behind of the things that a child has rubbed out: crumbs, stumps, and lines that no longer go
/// around anything. They would only be in the way of paint.
/// </summary>
/// <param name="pixels">r, g, b, a bytes of ink on white paper, with holes where it was rubbed out</param>
internal sealed class PageDust(byte[] pixels, int width)
{
    /// <summary>As a share of the page.</summary>
    private const float LargestSpeck = 0.0001f;

    /// <summary>What the rubber has touched may be larger, and still be only the stump of a line.</summary>
    private const float LargestStump = 0.0003f;

    /// <summary>As shares of what it was, and of the largest piece on the page. More may be what the child wants.</summary>
    private const float MostLeftOfScrap = 0.6f;
    private const float LargestScrap = 0.3f;
    private const byte PalestInk = 235;
    private const byte FaintestInk = 20;

    private readonly int _count = pixels.Length / 4;

    /// <summary>
    /// Removes what is too small to be anything. Only once the child is done can be told whether more is dust.
    /// </summary>
    public void RemoveCrumbs() => Wipe(FindPieces().Where(IsCrumb));

    /// <param name="photo">before anything was rubbed out</param>
    public void Remove(Texture photo)
    {
        var pieces = FindPieces();
        var largest = pieces.Select(piece => piece.Length).DefaultIfEmpty().Max();
        var isRim = FindRims();
        var sizesBefore = new PageDust(photo.GetPixels(), photo.Width).MeasurePieces();
        Wipe(pieces.Where(piece => IsCrumb(piece) || IsScrap(piece)));

        bool IsScrap(int[] piece) => piece.Length <= LargestScrap * largest && Array.Exists(piece, IsBesideHole)
            && !Array.Exists(piece, pixel => isRim[pixel])
            && (float)piece.Length / _count <= MostLeftOfScrap * piece.Max(SizeBefore);

        float SizeBefore(int pixel)
        {
            var (row, column) = Math.DivRem(pixel, width);
            return sizesBefore[row * photo.Height / (_count / width) * photo.Width + column * photo.Width / width];
        }
    }

    /// <summary>Makes holes of all the paper that no line goes around.</summary>
    public void CutAwayPaper()
    {
        var papers = FindPapers();
        while (papers.TakeNext(out var paper))
        {
            if (!IsOutside(paper))
                continue;
            foreach (var pixel in paper)
                pixels[pixel * 4 + 3] = 0;
        }
    }

    private List<int[]> FindPieces()
    {
        var pieces = new List<int[]>();
        var ink = new InkPieces(Mark(IsInk), width);
        while (ink.TakeNext(out var piece))
            pieces.Add(piece.ToArray());
        return pieces;
    }

    private void Wipe(IEnumerable<int[]> pieces)
    {
        foreach (var pixel in pieces.SelectMany(piece => piece))
            pixels.AsSpan(pixel * 4, 3).Fill(byte.MaxValue);
    }

    private bool IsCrumb(int[] piece) => piece.Length <= LargestSpeck * _count
        || piece.Length <= LargestStump * _count && Array.Exists(piece, IsBesideHole);

    /// <summary>Marks a pixel of each line that goes around some paper.</summary>
    private bool[] FindRims()
    {
        var isRim = new bool[_count];
        var papers = FindPapers();
        while (papers.TakeNext(out var paper))
        {
            if (paper.Length > LargestSpeck * _count && !IsOutside(paper))
                isRim[paper[0] - width] = true;
        }

        return isRim;
    }

    /// <summary>For each pixel the size of the piece that it belongs to, as a share of the page.</summary>
    private float[] MeasurePieces()
    {
        var sizes = new float[_count];
        var ink = new InkPieces(Mark(IsInk), width);
        while (ink.TakeNext(out var piece))
        {
            foreach (var pixel in piece)
                sizes[pixel] = (float)piece.Length / _count;
        }

        return sizes;
    }

    private InkPieces FindPapers() => new(Mark(pixel => !IsInk(pixel) && !IsHole(pixel)), width);

    private bool IsOutside(ReadOnlySpan<int> paper)
    {
        foreach (var pixel in paper)
        {
            if (IsAtEdge(pixel) || IsBesideHole(pixel))
                return true;
        }

        return false;
    }

    private bool[] Mark(Func<int, bool> isMeant) => [.. Enumerable.Range(0, _count).Select(isMeant)];
    private bool IsInk(int pixel) => pixels[pixel * 4] <= PalestInk && !IsHole(pixel);
    private bool IsHole(int pixel) => pixels[pixel * 4 + 3] < FaintestInk;

    private bool IsAtEdge(int pixel) =>
        pixel < width || pixel >= _count - width || pixel % width == 0 || pixel % width == width - 1;

    private bool IsBesideHole(int pixel) =>
        !IsAtEdge(pixel) && (IsHole(pixel - 1) || IsHole(pixel + 1) || IsHole(pixel - width) || IsHole(pixel + width));
}
