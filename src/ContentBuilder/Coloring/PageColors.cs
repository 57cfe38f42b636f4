using Pelmora.Engine.Values;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Coloring;

/// <summary>Other colours than dark ink on light paper, for pages that are coloured in the dark.</summary>
internal sealed class PageColors(Color ink, Color paper)
{
    /// <summary>None when the folder of the page does not ask for them.</summary>
    public static PageColors? Of(Source source) =>
        source.Setting("ink") is { Length: > 0 } ink ? new(Color.Hex(ink), Color.Hex(source.Setting("paper"))) : null;

    /// <summary>Dyes lines that lie on nothing.</summary>
    public void DyeLines(SKBitmap lines) => Change(lines, pixel => Mix(ColorFor(pixel.Green), pixel.Alpha));

    /// <summary>
    /// Dyes a thumbnail, and lets its lines shine: thin light lines on dark paper fade away when they are shown small.
    /// </summary>
    public void DyePage(SKBitmap page)
    {
        Change(page, pixel => Mix(ColorFor(pixel.Green), 255));
        using var lines = SKImage.FromPixelCopy(page.PeekPixels());
        using var canvas = new SKCanvas(page);
        foreach (var (growth, blur) in new[] { (2, 7f), (1, 0.6f) })
        {
            using var grown = SKImageFilter.CreateDilate(growth, growth);
            using var soft = SKImageFilter.CreateBlur(blur, blur, grown);
            using var paint = new SKPaint { ImageFilter = soft, BlendMode = SKBlendMode.Lighten };
            canvas.DrawImage(lines, 0, 0, SKSamplingOptions.Default, paint);
        }
    }

    /// <summary>Green tells ink from white best.</summary>
    private Color ColorFor(byte green) => Color.Lerp(ink, paper, (green - Pen.Ink.Green) / (255f - Pen.Ink.Green));

    private static SKColor Mix(Color color, byte alpha) =>
        new((byte)(color.R * 255), (byte)(color.G * 255), (byte)(color.B * 255), alpha);

    private static void Change(SKBitmap picture, Func<SKColor, SKColor> change) =>
        picture.Pixels = Array.ConvertAll(picture.Pixels, pixel => change(pixel));
}
