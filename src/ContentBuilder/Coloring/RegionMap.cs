namespace Pelmora.ContentBuilder.Coloring;

/// <summary>A piece of paper between the lines, and its middle.</summary>
public sealed record Region(int Id, int Area, int X, int Y);

/// <summary>
/// Which part of a page each pixel belongs to. Each connected piece of paper is a region, and the regions share what lies
/// under the ink, so that no white gap shows between paint and line.
/// </summary>
public sealed class RegionMap
{
    /// <summary>Specks between crossing lines are no regions; they take the colour of what is next to them.</summary>
    private const int SmallestPiece = 270;
    private const byte HalfInk = 128;

    private readonly int[] _ids;
    private readonly List<Region> _regions = [];

    /// <param name="ink">how dark each pixel is, from 0 for paper to 255</param>
    public RegionMap(ReadOnlySpan<byte> ink, int width, int height)
    {
        (Width, Height) = (width, height);
        _ids = new int[width * height];
        var piece = new List<int>();
        for (var start = 0; start < _ids.Length; start++)
        {
            if (_ids[start] != 0 || ink[start] >= HalfInk)
                continue;
            Fill(ink, start, _regions.Count + 1, piece);
            if (piece.Count < SmallestPiece)
                piece.ForEach(pixel => _ids[pixel] = -1);
            else
            {
                var (x, y) = (Middle(piece, pixel => pixel % width), Middle(piece, pixel => pixel / width));
                _regions.Add(new(_regions.Count + 1, piece.Count, x, y));
            }
        }

        ShareTheRest();
    }

    public int Width { get; }
    public int Height { get; }
    public IReadOnlyList<Region> Regions => _regions;

    /// <summary>The number of the region at a pixel, from 1; 0 on a page without any.</summary>
    public int this[int x, int y] => _ids[y * Width + x];

    private static int Middle(List<int> piece, Func<int, int> place) => (int)Math.Round(piece.Average(place));

    private void Fill(ReadOnlySpan<byte> ink, int start, int id, List<int> piece)
    {
        piece.Clear();
        piece.Add(start);
        _ids[start] = id;
        for (var next = 0; next < piece.Count; next++)
        {
            var pixel = piece[next];
            var x = pixel % Width;
            if (x > 0)
                Visit(ink, pixel - 1);
            if (x < Width - 1)
                Visit(ink, pixel + 1);
            if (pixel >= Width)
                Visit(ink, pixel - Width);
            if (pixel < _ids.Length - Width)
                Visit(ink, pixel + Width);
        }

        void Visit(ReadOnlySpan<byte> ink, int pixel)
        {
            if (_ids[pixel] != 0 || ink[pixel] >= HalfInk)
                return;
            _ids[pixel] = id;
            piece.Add(pixel);
        }
    }

    private bool IsFree(int pixel) => (uint)pixel < _ids.Length && _ids[pixel] <= 0;

    /// <summary>All regions grow at the same pace until they meet.</summary>
    private void ShareTheRest()
    {
        var rim = new Queue<int>();
        for (var pixel = 0; pixel < _ids.Length; pixel++)
        {
            if (_ids[pixel] > 0 && (IsFree(pixel - 1) || IsFree(pixel + 1) || IsFree(pixel - Width) || IsFree(pixel + Width)))
                rim.Enqueue(pixel);
        }

        while (rim.TryDequeue(out var pixel))
        {
            var x = pixel % Width;
            if (x > 0)
                Take(pixel - 1);
            if (x < Width - 1)
                Take(pixel + 1);
            if (pixel >= Width)
                Take(pixel - Width);
            if (pixel < _ids.Length - Width)
                Take(pixel + Width);

            void Take(int neighbour)
            {
                if (_ids[neighbour] > 0)
                    return;
                _ids[neighbour] = _ids[pixel];
                rim.Enqueue(neighbour);
            }
        }
    }
}
