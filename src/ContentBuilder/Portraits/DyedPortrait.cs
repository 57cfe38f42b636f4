using Pelmora.ContentBuilder.Pictures;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Portraits;

/// <summary>
/// Takes a toy apart into two pictures: what is to be dyed, in greys, and the rest, which lies above it. Together they look like
/// the toy in any colour.
/// </summary>
internal sealed class DyedPortrait : IDisposable
{
    /// <summary>The lower picture reaches this far under the upper one, in pixels, so that no gap shows.</summary>
    private const int Overlap = 6;

    public DyedPortrait(PortraitSitting sitting, SKBitmap photo, string[] dyed)
    {
        using var rest = sitting.Take(material => Paint(material, IsDyed(material, dyed) ? Color.Black : null));
        using var share = sitting.Take(material => Paint(material, IsDyed(material, dyed) ? Color.White : Color.Black));
        using var all = sitting.Take(material => Paint(material, Color.White));
        using var gloss = sitting.Take(material => Paint(material, Color.Black));
        (Tint, Rest) = (New(photo), New(photo));
        Split(photo, rest, share, all, gloss);
        Spread(Tint);
    }

    public SKBitmap Tint { get; }
    public SKBitmap Rest { get; }

    public void Dispose()
    {
        Tint.Dispose();
        Rest.Dispose();
    }

    private static bool IsDyed(Material material, string[] dyed) =>
        Array.Exists(dyed, color => material.Name.EndsWith("-" + color, StringComparison.Ordinal));

    private static void Paint(Material material, Color? color)
    {
        if (color is not { } plain)
            return;
        material.Set("_Color", plain);
        material.Set("_LowColor", plain);
    }

    private static SKBitmap New(SKBitmap like) => new(like.Width, like.Height, SKColorType.Rgba8888, SKAlphaType.Premul);

    private void Split(SKBitmap photo, SKBitmap rest, SKBitmap share, SKBitmap all, SKBitmap gloss)
    {
        var full = photo.GetPixelSpan();
        var undyed = rest.GetPixelSpan();
        var part = share.GetPixelSpan();
        var white = all.GetPixelSpan();
        var black = gloss.GetPixelSpan();
        var tint = SpanOf(Tint);
        var upper = SpanOf(Rest);
        for (var i = 0; i < full.Length; i += 4)
        {
            var alpha = full[i + 3];
            var range = white[i + 1] - black[i + 1];
            var covered = range > 0 ? Math.Clamp((float)(part[i + 1] - black[i + 1]) / range, 0, 1) : 0;
            // What shines on a black toy shines on any other, and is white.
            var upperAlpha = (byte)Math.Min(alpha, alpha * (1 - covered) + undyed[i + 1] * covered);
            upper[i + 3] = upperAlpha;
            for (var c = i; c < i + 3; c++)
                upper[c] = Math.Min(undyed[c], upperAlpha);
            // Where two colours meet, the grey is that of the pixels beside.
            if (covered > 0.95f)
                full.Slice(i, 4).CopyTo(tint[i..]);
        }
    }

    private static unsafe Span<byte> SpanOf(SKBitmap bitmap) => new((void*)bitmap.GetPixels(), bitmap.ByteCount);

    /// <summary>Lets the greys grow over their edge, where the rest covers them.</summary>
    private static void Spread(SKBitmap bitmap)
    {
        for (var step = 0; step < Overlap; step++)
        {
            using var before = bitmap.Copy();
            using var canvas = new SKCanvas(bitmap);
            using var below = new SKPaint { BlendMode = SKBlendMode.DstOver };
            foreach (var (x, y) in new[] { (-1, 0), (1, 0), (0, -1), (0, 1) })
                canvas.DrawBitmap(before, x, y, SKSamplingOptions.Default, below);
        }
    }
}
