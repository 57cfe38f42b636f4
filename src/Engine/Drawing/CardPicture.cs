using SkiaSharp;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// A picture as the card takes it: the colours premultiplied, and beside it the smaller copies that keep it calm when it is
/// drawn small, each half as large as the one before. Any thread may make it. Its pixels are not the collector's, which would
/// keep them long after the card has taken them.
/// </summary>
internal sealed unsafe class CardPicture : IDisposable
{
    private readonly List<SKBitmap> _copies = [];

    private CardPicture(SKBitmap whole)
    {
        _copies.Add(whole);
        for (var larger = whole; larger.Width > 1 || larger.Height > 1; larger = _copies[^1])
        {
            _copies.Add(new(InfoOf(Math.Max(1, larger.Width / 2), Math.Max(1, larger.Height / 2))));
            larger.ScalePixels(_copies[^1], new SKSamplingOptions(SKFilterMode.Linear));
        }
    }

    /// <summary>The largest is the first.</summary>
    public IReadOnlyList<SKBitmap> Copies => _copies;

    public static CardPicture Of(ReadOnlySpan<byte> rgba, int width, int height)
    {
        var whole = new SKBitmap(InfoOf(width, height));
        fixed (byte* from = rgba)
        {
            using var source = new SKPixmap(whole.Info.WithAlphaType(SKAlphaType.Unpremul), (nint)from);
            source.ReadPixels(whole.Info, whole.GetPixels(), width * 4);
        }

        return new(whole);
    }

    /// <summary>None when the file is damaged.</summary>
    public static CardPicture? Decode(ReadOnlySpan<byte> file, int width, int height)
    {
        if (PackedPicture.IsOne(file))
            return PackedPicture.Read(file) is { } pixels ? Of(pixels, width, height) : null;
        var whole = new SKBitmap(InfoOf(width, height));
        if (PictureFiles.Decode(file, whole.GetPixelSpan(), SKAlphaType.Premul))
            return new(whole);
        whole.Dispose();
        return null;
    }

    public void Dispose() => _copies.ForEach(copy => copy.Dispose());

    private static SKImageInfo InfoOf(int width, int height) => new(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
}
