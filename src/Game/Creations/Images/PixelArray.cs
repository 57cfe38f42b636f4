using System.Runtime.InteropServices;

namespace Pelmora.Creations.Images;

/// <summary>A picture in memory whose pixels are read and changed one by one. Row 0 is the bottom, as in textures.</summary>
public sealed class PixelArray
{
    /// <summary>A clear picture.</summary>
    public PixelArray(IntVec2 size)
        : this(new Color[size.X, size.Y], size)
    {
    }

    public PixelArray(IntVec2 size, Color fill)
        : this(size)
    {
        for (var x = 0; x < W; x++)
        {
            for (var y = 0; y < H; y++)
                Pixels[x, y] = fill;
        }
    }

    /// <param name="pixels">row after row</param>
    public PixelArray(IReadOnlyList<Color> pixels, IntVec2 size)
        : this(size)
    {
        if (pixels.Count != Size)
            throw new ArgumentException($"{pixels.Count} colours do not fill {W} x {H} pixels.", nameof(pixels));
        for (var i = 0; i < Size; i++)
            Pixels[i % W, i / W] = pixels[i];
    }

    /// <summary>Works on the colours that it is given, and not on a copy.</summary>
    public PixelArray(Color[,] pixels, IntVec2 size) => (Pixels, Dims) = (pixels, size);

    /// <summary>By column and row.</summary>
    public Color[,] Pixels { get; }
    public IntVec2 Dims { get; }
    public int W => Dims.X;
    public int H => Dims.Y;
    public int Size => W * H;

    public static PixelArray Of(Texture texture)
    {
        var bytes = texture.GetPixels();
        var picture = new PixelArray(new IntVec2(texture.Width, texture.Height));
        for (var i = 0; i < picture.Size; i++)
            picture.Pixels[i % picture.W, i / picture.W] = Color.FromBytes(bytes.AsSpan(4 * i, 4));
        return picture;
    }

    public Texture CreateTexture()
    {
        var texture = Texture.FromPixels(W, H, ToBytes());
        texture.HasSmallCopies = false;
        return texture;
    }

    /// <summary>False when there is no texture, or one of another size.</summary>
    public bool FillTexture(Texture? texture)
    {
        if (texture == null || (texture.Width, texture.Height) != (W, H))
            return false;
        texture.SetPixels(ToBytes());
        return true;
    }

    /// <summary>Row after row.</summary>
    public Color[] GetAsArray()
    {
        var pixels = new Color[Size];
        for (var i = 0; i < pixels.Length; i++)
            pixels[i] = Pixels[i % W, i / W];
        return pixels;
    }

    public IntVec2 IndexToPos(int index) => new(index % W, index / W);
    public int PosToIndex(IntVec2 position) => position.Y * W + position.X;

    private ReadOnlySpan<byte> ToBytes()
    {
        var pixels = new uint[Size];
        for (var i = 0; i < pixels.Length; i++)
            pixels[i] = Pixels[i % W, i / W].ToVertex();
        return MemoryMarshal.AsBytes(pixels.AsSpan());
    }
}
