namespace Pelmora.Drawing.Painting;

/// <summary>
/// Finds what a bucket fills: all that hangs together with a point in the colour of its region, and a rim around it, so that
/// nothing stays white along the lines. The region itself then cuts the rim off.
/// </summary>
public sealed class RegionFill
{
    private const int Width = 600;
    private const int Height = 450;

    /// <summary>Of 255; regions differ by more, even after a picture was scaled.</summary>
    private const int Tolerance = 20;

    private readonly uint[] _regions = new uint[Width * Height];
    private readonly bool[] _isFilled = new bool[Width * Height];
    private readonly byte[] _pixels = new byte[Width * Height * 4];
    private readonly int[] _toVisit = new int[Width * Height];
    private readonly List<int> _rim = [];

    public RegionFill(RegionMap map, Vector2 pageSize)
    {
        for (var y = 0; y < Height; y++)
        {
            for (var x = 0; x < Width; x++)
            {
                var point = (new Vector2(x + 0.5f, y + 0.5f) / new Vector2(Width, Height) - new Vector2(0.5f)) * pageSize;
                _regions[y * Width + x] = map.At(point)!.Value.ToVertex();
            }
        }

        _pixels.AsSpan().Fill(255);
    }

    /// <summary>Opaque where the last fill has been.</summary>
    public Texture Texture { get; } = MakeTexture();

    /// <summary>The part of the page that the last fill lies in; shares, like all places here.</summary>
    internal PageArea Area { get; private set; }

    public void Fill(Vector2 place, Color region)
    {
        Array.Clear(_isFilled);
        _rim.Clear();
        var wanted = region.ToVertex();
        var seed = Math.Clamp((int)(place.Y * Height), 0, Height - 1) * Width + Math.Clamp((int)(place.X * Width), 0, Width - 1);
        _isFilled[seed] = true;
        _toVisit[0] = seed;
        for (var (next, count) = (0, 1); next < count; next++)
        {
            var cell = _toVisit[next];
            if (!IsLike(_regions[cell], wanted))
            {
                _rim.Add(cell);
                continue;
            }

            var (cellY, cellX) = Math.DivRem(cell, Width);
            for (var y = Math.Max(cellY - 1, 0); y <= Math.Min(cellY + 1, Height - 1); y++)
            {
                for (var x = Math.Max(cellX - 1, 0); x <= Math.Min(cellX + 1, Width - 1); x++)
                {
                    ref var isFilled = ref _isFilled[y * Width + x];
                    if (!isFilled)
                        _toVisit[count++] = y * Width + x;
                    isFilled = true;
                }
            }
        }

        foreach (var cell in _rim)
            Pad(cell);
        Area = PageArea.Nothing;
        for (var i = 0; i < _isFilled.Length; i++)
        {
            _pixels[i * 4 + 3] = _isFilled[i] ? (byte)255 : (byte)0;
            if (_isFilled[i])
                Area = Area.With(new Vector2(i % Width, i / Width)).With(new Vector2(i % Width + 1, i / Width + 1));
        }

        Area = new(Area.Min / new Vector2(Width, Height), Area.Max / new Vector2(Width, Height));
        Texture.SetPixels(_pixels);
    }

    private static Texture MakeTexture()
    {
        var texture = Texture.Create(Width, Height);
        texture.HasSmallCopies = false;
        return texture;
    }

    /// <summary>The grid is coarse, so the rim also takes what is to the left of it and below.</summary>
    private void Pad(int cell)
    {
        var (cellY, cellX) = Math.DivRem(cell, Width);
        for (var y = Math.Max(cellY - 1, 0); y <= cellY; y++)
        {
            for (var x = Math.Max(cellX - 1, 0); x <= cellX; x++)
                _isFilled[y * Width + x] = true;
        }
    }

    private static bool IsLike(uint one, uint other) =>
        Differ(one, other) <= Tolerance && Differ(one >> 8, other >> 8) <= Tolerance
        && Differ(one >> 16, other >> 16) <= Tolerance;

    private static int Differ(uint one, uint other) => Math.Abs((int)(one & 255) - (int)(other & 255));
}
