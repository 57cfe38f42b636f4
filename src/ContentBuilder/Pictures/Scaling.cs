/*
 * Halves a copy of the bitmap with an averaging filter while both sides are at least twice the
 * target, then makes one cubic step to the exact size.
 */
using SkiaSharp;

namespace Pelmora.ContentBuilder.Pictures;

/// <summary>Makes pictures smaller without losing thin lines.</summary>
public static class Scaling
{
    public static readonly SKSamplingOptions Crisp = new(SKCubicResampler.Mitchell);
    private static readonly SKSamplingOptions Average = new(SKFilterMode.Linear);

    public static SKBitmap Shrink(SKBitmap bitmap, int width, int height)
    {
        // Step disposes what it is given, so the copy keeps the caller's bitmap alive.
        var current = bitmap.Copy();
        // A step below half the size would skip pixels.
        while (current.Width >= width * 2 && current.Height >= height * 2)
            current = Step(current, (current.Width + 1) / 2, (current.Height + 1) / 2, Average);
        // 768 to 176 goes by 384 and 192 and needs this last step; 768 to 384 is done after one
        // halving.
        return (current.Width, current.Height) == (width, height) ? current : Step(current, width, height, Crisp);
    }

    private static SKBitmap Step(SKBitmap bitmap, int width, int height, SKSamplingOptions sampling)
    {
        using (bitmap)
            return bitmap.Resize(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul), sampling);
    }
}
