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

    /// <param name="photo">before anything was rubbed out</param>
    public void Remove(Texture photo)
    {
        var pieces = new List<int[]>();
        var ink = new InkPieces(Mark(IsInk), width);
        while (ink.TakeNext(out var piece))
            pieces.Add(piece.ToArray());
        var largest = pieces.Select(piece => piece.Length).DefaultIfEmpty().Max();
        var isRim = FindRims();
        var sizesBefore = new PageDust(photo.GetPixels(), photo.Width).MeasurePieces();
        foreach (var piece in pieces.Where(IsDust))
        {
            foreach (var pixel in piece)
                pixels.AsSpan(pixel * 4, 3).Fill(byte.MaxValue);
        }

        bool IsDust(int[] piece) => piece.Length <= LargestSpeck * _count || Array.Exists(piece, IsBesideHole)
            && (piece.Length <= LargestStump * _count || IsScrap(piece));

        bool IsScrap(int[] piece) => piece.Length <= LargestScrap * largest && !Array.Exists(piece, pixel => isRim[pixel])
            && (float)piece.Length / _count <= MostLeftOfScrap * piece.Max(SizeBefore);

        float SizeBefore(int pixel)
        {
            var (row, column) = Math.DivRem(pixel, width);
            return sizesBefore[row * photo.Height / (_count / width) * photo.Width + column * photo.Width / width];
        }
    }

    /// <summary>Marks a pixel of each line that goes around some paper.</summary>
    private bool[] FindRims()
    {
        var isRim = new bool[_count];
        var papers = new InkPieces(Mark(pixel => !IsInk(pixel) && !IsHole(pixel)), width);
        while (papers.TakeNext(out var paper))
        {
            if (paper.Length > LargestSpeck * _count && !paper.ToArray().Any(pixel => IsAtEdge(pixel) || IsBesideHole(pixel)))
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

    private bool[] Mark(Func<int, bool> isMeant) => [.. Enumerable.Range(0, _count).Select(isMeant)];
    private bool IsInk(int pixel) => pixels[pixel * 4] <= PalestInk && !IsHole(pixel);
    private bool IsHole(int pixel) => pixels[pixel * 4 + 3] < FaintestInk;

    private bool IsAtEdge(int pixel) =>
        pixel < width || pixel >= _count - width || pixel % width == 0 || pixel % width == width - 1;

    private bool IsBesideHole(int pixel) =>
        !IsAtEdge(pixel) && (IsHole(pixel - 1) || IsHole(pixel + 1) || IsHole(pixel - width) || IsHole(pixel + width));
}
