using System.Runtime.InteropServices;

namespace Pelmora.Creations.PhotoPages;

/// <summary>
/// Finds the regions of a photo, so that lines which fade here and there can be closed: water that rises over the edges stands
/// in many pools, and those of like colour between which the border is faint become one.
/// </summary>
internal sealed class PhotoRegions
{
    /// <summary>What is less parts nothing: a faint edge does so only where the contrast is great.</summary>
    private const float LeastBorder = 22;

    /// <summary>
    /// In pixels, without those next to a border. With half of that, a region needs a border twice as strong: what is small or
    /// thin has lines of its own.
    /// </summary>
    private const int UsualInside = 2500;

    /// <summary>How far, in pixels, a line may lie beside a border.</summary>
    private const int LineBeside = 4;

    /// <summary>The faintest borders go first, and those that are left are measured again.</summary>
    private const int Rounds = 14;

    /// <summary>Shadows part less than hues.</summary>
    private const int WeightOfHue = 1530;
    private const int WeightOfLight = 100;

    /// <summary>Colours that are darker are mostly the grain of the camera.</summary>
    private const int Dark = 20;

    private readonly byte[] _edges;
    private readonly int _width;
    private readonly int[] _regions;

    /// <summary>The region with which each has become one, or itself.</summary>
    private readonly List<int> _joined = [0];
    private readonly List<int> _sizes = [0];

    /// <summary>The sum of all pixels of each.</summary>
    private readonly List<Vector3> _colors = [default];

    /// <param name="edges">how strong the edge is on which each pixel lies</param>
    /// <param name="photo">r, g, b, a bytes</param>
    public PhotoRegions(byte[] edges, byte[] photo, int width)
    {
        (_edges, _width, _regions) = (edges, width, new int[edges.Length]);
        Flood(photo);
        for (var round = 1; round <= Rounds; round++)
            Join(LeastBorder * round / Rounds);
        var insides = new int[_joined.Count];
        var none = new bool[edges.Length];
        for (var pixel = 0; pixel < edges.Length; pixel++)
            insides[_regions[pixel]] += MeasureBorder(pixel, none) == 0 ? 1 : 0;
        Join(LeastBorder, insides);
    }

    /// <summary>
    /// Tells how much lies on the other side of a border near a pixel: more than half of 255 next to one, and nothing where ink
    /// parts the two sides already.
    /// </summary>
    public byte MeasureBorder(int pixel, bool[] isInk)
    {
        var (y, x) = Math.DivRem(pixel, _width);
        var (others, all, across) = (0, 0, Vector2.Zero);
        for (var row = Math.Max(y - 2, 0); row <= y + 2 && row * _width < _edges.Length; row++)
        {
            for (var column = Math.Max(x - 2, 0); column <= Math.Min(x + 2, _width - 1); column++, all++)
            {
                if (_regions[row * _width + column] == _regions[pixel])
                    continue;
                others++;
                across += new Vector2(column - x, row - y);
            }
        }

        if (others == 0)
            return 0;
        across = Vector2.Normalize(across + new Vector2(0.01f));
        // Near its end, a line and what goes on from there lie beside each other.
        var along = new Vector2(-across.Y, across.X) * LineBeside;
        if (IsInkBeside(new(x, y)) && IsInkBeside(new Vector2(x, y) + along) && IsInkBeside(new Vector2(x, y) - along))
            return 0;
        return (byte)Math.Min(byte.MaxValue, 2 * byte.MaxValue * others / all);

        bool IsInkBeside(Vector2 place)
        {
            for (var step = -LineBeside; step <= LineBeside; step++)
            {
                var next = place + across * step;
                var (column, row) = ((int)MathF.Round(next.X), (int)MathF.Round(next.Y));
                if (column >= 0 && column < _width && row >= 0 && row * _width < _edges.Length && isInk[row * _width + column])
                    return true;
            }

            return false;
        }
    }

    private void Flood(byte[] photo)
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
                _colors.Add(default);
            }

            var region = _regions[pixel] = lowest < 0 ? _joined.Count - 1 : _regions[lowest];
            _sizes[region]++;
            _colors[region] += new Vector3(photo[pixel * 4], photo[pixel * 4 + 1], photo[pixel * 4 + 2]);
        }
    }

    private void Join(float least, int[]? insides = null)
    {
        var borders = MeasureBorders().Select(border => (border.Key, Strength:
            MathF.Pow(border.Value.Sum / 100f / border.Value.Length, 4) * Compare(border.Key.One, border.Key.Other)));
        foreach (var ((one, other), strength) in borders.OrderBy(border => border.Strength))
        {
            var (first, second) = (Find(one), Find(other));
            var inside = insides == null ? UsualInside : Math.Min(insides[first], insides[second]);
            if (first == second || strength * Math.Min(inside, UsualInside) >= least * UsualInside)
                continue;
            _joined[second] = first;
            _sizes[first] += _sizes[second];
            if (insides != null)
                insides[first] += insides[second];
            _colors[first] += _colors[second];
        }

        for (var pixel = 0; pixel < _regions.Length; pixel++)
            _regions[pixel] = Find(_regions[pixel]);
    }

    private Dictionary<(int One, int Other), (int Sum, int Length)> MeasureBorders()
    {
        var borders = new Dictionary<(int, int), (int Sum, int Length)>();
        for (var pixel = 0; pixel < _edges.Length; pixel++)
        {
            if ((pixel + 1) % _width > 0)
                Measure(pixel, pixel + 1);
            if (pixel + _width < _edges.Length)
                Measure(pixel, pixel + _width);
        }

        return borders;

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

    /// <summary>The contrast between the colours of two regions.</summary>
    private float Compare(int one, int other)
    {
        var (color, otherColor) = (ColorOf(one), ColorOf(other));
        var (light, otherLight) = (Vector3.Dot(color, Vector3.One), Vector3.Dot(otherColor, Vector3.One));
        var hues = Vector3.Abs(color / light - otherColor / otherLight);
        return WeightOfHue * Math.Max(hues.X, Math.Max(hues.Y, hues.Z))
            + WeightOfLight * Math.Abs(light - otherLight) / Math.Max(light, otherLight);

        Vector3 ColorOf(int region) => _colors[region] / _sizes[region] + new Vector3(Dark);
    }

    private int Find(int region)
    {
        while (_joined[region] != region)
            region = _joined[region] = _joined[_joined[region]];
        return region;
    }
}
