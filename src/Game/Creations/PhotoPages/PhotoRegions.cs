using System.Runtime.InteropServices;

namespace Pelmora.Creations.PhotoPages;

/// <summary>
/// Finds the regions of a photo, so that lines which fade here and there can be closed: water that rises over the edges stands
/// in many pools, and those between which most of the border is faint become one.
/// </summary>
internal sealed class PhotoRegions
{
    /// <summary>What is mostly stronger divides two regions. From half on, an edge has a line anyway.</summary>
    private const int FaintestBorder = 102;

    /// <summary>In pixels. What is smaller only has the lines that are seen.</summary>
    private const int SmallestRegion = 200;

    /// <summary>The faintest borders go first, and those that are left are measured again.</summary>
    private const int Rounds = 8;

    private readonly byte[] _edges;
    private readonly int _width;
    private readonly int[] _regions;

    /// <summary>The region with which each has become one, or itself.</summary>
    private readonly List<int> _joined = [0];
    private readonly List<int> _sizes = [0];

    /// <param name="edges">how strong the edge is on which each pixel lies</param>
    public PhotoRegions(byte[] edges, int width)
    {
        (_edges, _width, _regions) = (edges, width, new int[edges.Length]);
        Flood();
        for (var round = 1; round <= Rounds; round++)
            JoinAcross(FaintestBorder * round / Rounds, isLast: round == Rounds);
    }

    /// <summary>Whether the region ends between a pixel and the next one, or the one in the next row.</summary>
    public bool IsBorder(int pixel) =>
        pixel + _width < _edges.Length && (pixel + 1) % _width > 0
        && (_regions[pixel] != _regions[pixel + 1] || _regions[pixel] != _regions[pixel + _width]);

    private void Flood()
    {
        var order = Enumerable.Range(0, _edges.Length).ToArray();
        Array.Sort((byte[])_edges.Clone(), order);
        foreach (var pixel in order)
        {
            var (y, x) = Math.DivRem(pixel, _width);
            var lowest = -1;
            for (var row = Math.Max(y - 1, 0); row <= y + 1 && row * _width < _edges.Length; row++)
            {
                for (var next = row * _width + Math.Max(x - 1, 0); next <= row * _width + Math.Min(x + 1, _width - 1); next++)
                {
                    if (_regions[next] > 0 && (lowest < 0 || _edges[next] < _edges[lowest]))
                        lowest = next;
                }
            }

            if (lowest < 0)
            {
                _joined.Add(_joined.Count);
                _sizes.Add(0);
            }

            _regions[pixel] = lowest < 0 ? _joined.Count - 1 : _regions[lowest];
            _sizes[_regions[pixel]]++;
        }
    }

    private void JoinAcross(int faintest, bool isLast)
    {
        var borders = new Dictionary<(int, int), (int Sum, int Length)>();
        for (var pixel = 0; pixel < _edges.Length; pixel++)
        {
            if (!IsBorder(pixel))
                continue;
            Measure(pixel, pixel + 1);
            Measure(pixel, pixel + _width);
        }

        foreach (var ((one, other), border) in borders.OrderBy(border => border.Value.Sum / (float)border.Value.Length))
        {
            var (first, second) = (Find(one), Find(other));
            if (first == second || border.Sum >= faintest * border.Length
                && !(isLast && Math.Min(_sizes[first], _sizes[second]) < SmallestRegion))
                continue;
            _joined[second] = first;
            _sizes[first] += _sizes[second];
        }

        for (var pixel = 0; pixel < _regions.Length; pixel++)
            _regions[pixel] = Find(_regions[pixel]);

        void Measure(int pixel, int next)
        {
            var (one, other) = (_regions[pixel], _regions[next]);
            if (one == other)
                return;
            ref var border = ref CollectionsMarshal.GetValueRefOrAddDefault(
                borders, (Math.Min(one, other), Math.Max(one, other)), out _);
            border = (border.Sum + Math.Max(_edges[pixel], _edges[next]), border.Length + 1);
        }
    }

    private int Find(int region)
    {
        while (_joined[region] != region)
            region = _joined[region] = _joined[_joined[region]];
        return region;
    }
}
