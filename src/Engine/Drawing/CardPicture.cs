using SkiaSharp;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// A picture as the card takes it: the colours premultiplied, and beside it the smaller copies that keep it calm when it is
/// drawn small, each half as large as the one before. Any thread may make it.
/// </summary>
internal sealed unsafe class CardPicture
{
    private readonly List<(byte[] Pixels, int Width, int Height)> _copies = [];

    public CardPicture(ReadOnlySpan<byte> rgba, int width, int height)
    {
        var pixels = GC.AllocateUninitializedArray<byte>(rgba.Length);
        fixed (byte* from = rgba, to = pixels)
        {
            using var source = new SKPixmap(InfoOf(width, height).WithAlphaType(SKAlphaType.Unpremul), (nint)from);
            source.ReadPixels(InfoOf(width, height), (nint)to, width * 4);
        }

        _copies.Add((pixels, width, height));
        while (width > 1 || height > 1)
        {
            var (larger, largerWidth, largerHeight) = (pixels, width, height);
            (width, height) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
            pixels = GC.AllocateUninitializedArray<byte>(width * height * 4);
            fixed (byte* from = larger, to = pixels)
            {
                using var source = new SKPixmap(InfoOf(largerWidth, largerHeight), (nint)from);
                using var copy = new SKPixmap(InfoOf(width, height), (nint)to);
                source.ScalePixels(copy, new SKSamplingOptions(SKFilterMode.Linear));
            }

            _copies.Add((pixels, width, height));
        }
    }

    /// <summary>The largest is the first.</summary>
    public IReadOnlyList<(byte[] Pixels, int Width, int Height)> Copies => _copies;

    private static SKImageInfo InfoOf(int width, int height) => new(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
}
