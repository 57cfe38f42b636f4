namespace Pelmora.Drawing.Lines;

/// <summary>
/// Finds the regions of a page that nobody has drawn for colouring, such as a photo in lines: water rises in the paper, which is
/// deepest far from the lines. Where two lakes meet in a gap of a line, they stay apart if both are much wider than the gap.
/// </summary>
internal sealed class PaperRegions
{
    private const int Width = 800;
    private const int Height = 600;
    private const int InkAlpha = 8;

    // In pixels. What is smaller belongs to what is around it: the first between lines, the second where a line has a gap.
    private const int SmallestRegion = 60;
    private const int SmallestBesideGap = 600;

    /// <summary>
    /// The square of the depth in a gap may be so many times the depth of the lakes: a stripe of 15 pixels ends at a gap of 6,
    /// and nothing at one of more than 13.
    /// </summary>
    private const int MostSquaredGap = 4;

    // Depths are in thirds of a pixel.
    private const int Step = 3;
    private const int DiagonalStep = 4;
    private const sbyte Deepest = 96;

    /// <summary>How far each place is from the nearest ink; in ink, how far from the nearest paper, below zero.</summary>
    private readonly sbyte[] _depths = new sbyte[Width * Height];

    /// <summary>The deepest place in the lake of each, or one on the way there.</summary>
    private readonly int[] _lakes = new int[Width * Height];
    private readonly int[] _sizes = new int[Width * Height];

    private PaperRegions(Texture ink)
    {
        FindInk(ink.GetPixels(), ink.Width, ink.Height);
        for (var place = 0; place < _depths.Length; place++)
            Measure(place, -1);
        for (var place = _depths.Length - 1; place >= 0; place--)
            Measure(place, 1);
        // Ink comes last, and goes to the regions that it parts, so that paint leaves no white seam.
        for (var depth = Deepest; depth >= -Deepest; depth--)
        {
            for (var place = Array.IndexOf(_depths, depth); place >= 0; place = Array.IndexOf(_depths, depth, place + 1))
                Flood(place);
        }
    }

    /// <summary>Each region in a flat colour of its own.</summary>
    /// <param name="ink">the lines, on nothing</param>
    public static Texture Draw(Texture ink)
    {
        var regions = new PaperRegions(ink);
        var numbers = new Dictionary<int, int>();
        var pixels = new byte[Width * Height * 4];
        for (var i = 0; i < Width * Height; i++)
        {
            // Neighbours are found one after the other, and have colours that no rounding mixes up.
            var lake = regions.FindLake(i);
            numbers.TryAdd(lake, numbers.Count % 512);
            var number = numbers[lake];
            (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 2], pixels[i * 4 + 3]) =
                ((byte)(number % 8 * 36), (byte)(number / 8 % 8 * 36), (byte)(number / 64 * 36), byte.MaxValue);
        }

        var texture = Texture.FromPixels(Width, Height, pixels);
        // Colours that are mixed belong to no region, and would be a white seam in a gap.
        texture.Filter = Filter.Pixels;
        return texture;
    }

    /// <summary>Finds a neighbour; beyond the edge of the page, it is the nearest place on it.</summary>
    private static int Beside(int place, int right, int up) =>
        Math.Clamp(place / Width + up, 0, Height - 1) * Width + Math.Clamp(place % Width + right, 0, Width - 1);

    private void FindInk(byte[] pixels, int width, int height)
    {
        _depths.AsSpan().Fill(Deepest);
        // A page from a small window has fewer pixels than there are places, and its lines must not get holes.
        var (columns, rows) = (Math.Max(width, Width), Math.Max(height, Height));
        for (var y = 0; y < rows; y++)
        {
            for (var x = 0; x < columns; x++)
            {
                if (pixels[(y * height / rows * width + x * width / columns) * 4 + 3] > InkAlpha)
                    _depths[y * Height / rows * Width + x * Width / columns] = -Deepest;
            }
        }
    }

    /// <summary>Learns the depth of a place from the neighbours on one side, which know theirs.</summary>
    private void Measure(int place, int side)
    {
        int depth = _depths[place];
        Learn(side, 0, Step);
        Learn(-1, side, DiagonalStep);
        Learn(0, side, Step);
        Learn(1, side, DiagonalStep);
        _depths[place] = (sbyte)depth;

        void Learn(int right, int up, int step)
        {
            int next = _depths[Beside(place, right, up)];
            depth = depth > 0 ? Math.Min(depth, Math.Max(next, 0) + step) : Math.Max(depth, Math.Min(next, 0) - step);
        }
    }

    private void Flood(int place)
    {
        (_lakes[place], _sizes[place]) = (place, 1);
        ReadOnlySpan<int> neighbours = [Beside(place, -1, 0), Beside(place, 1, 0), Beside(place, 0, -1), Beside(place, 0, 1)];
        var deepest = place;
        foreach (var next in neighbours)
            deepest = _depths[next] > _depths[deepest] ? next : deepest;
        // The others meet that lake here, so that the border goes straight through a gap.
        Join(place, deepest);
        foreach (var next in neighbours)
            Join(place, next);
    }

    /// <summary>Makes one lake of those that meet at a place, unless there is a border.</summary>
    private void Join(int place, int next)
    {
        if (_sizes[next] == 0)
            return;
        var (lake, other) = (FindLake(place), FindLake(next));
        if (_depths[lake] < _depths[other])
            (lake, other) = (other, lake);
        var (depth, size) = (_depths[place], Math.Min(_sizes[lake], _sizes[other]));
        var isBorder = depth < 0
            ? size >= SmallestRegion
            : size >= SmallestBesideGap && depth * depth <= MostSquaredGap * _depths[other];
        if (lake == other || isBorder)
            return;
        _lakes[other] = lake;
        _sizes[lake] += _sizes[other];
    }

    private int FindLake(int place)
    {
        while (_lakes[place] != place)
            place = _lakes[place] = _lakes[_lakes[place]];
        return place;
    }
}
