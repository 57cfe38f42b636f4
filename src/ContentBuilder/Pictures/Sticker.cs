/*
 * Fits a subject into a picture of the given size, leaving room for a white edge and a shadow that
 * falls below it. Both public ways in find the bounds of what is not clear and pass them on with a
 * callback that draws in those same coordinates. The private one draws the subject through a
 * matrix, grows its outline into a mask, and lays shadow, white and subject over each other. The
 * caller owns the bitmap that comes back.
 */
using SkiaSharp;

namespace Pelmora.ContentBuilder.Pictures;

/// <summary>A drawing with a white edge and a soft shadow, so that it stands out on any ground.</summary>
public static class Sticker
{
    /// <summary>
    /// The shares are parts of the picture's longer side, so the look stays the same at any size.
    /// </summary>
    private const float EdgeShare = 0.05f;
    // What the edge leaves of a narrow gap would look like a tear, so it is closed.
    private const float GapShare = 0.02f;
    private const float ShadowDropShare = 0.015f;
    private const float ShadowBlurShare = 0.012f;

    private static readonly SKColor Shadow = SKColor.Parse("#4B2A55").WithAlpha(90);

    public static SKBitmap Make(SvgDrawing drawing, int width, int height)
    {
        // Soft drawings are slow to draw, and a small one tells as well where the subject lies.
        var (sketchWidth, sketchHeight) = (Math.Max(width / 3, 1), Math.Max(height / 3, 1));
        using var sketch = drawing.Draw(sketchWidth, sketchHeight);
        // The bounds were measured on the sketch, so they are stretched to the full size in which
        // the callback draws.
        var shape = SKMatrix.CreateScale((float)width / sketchWidth, (float)height / sketchHeight).MapRect(BoundsOf(sketch));
        return Make(shape, width, height, canvas => drawing.DrawInto(canvas, new(0, 0, width, height)));
    }

    public static SKBitmap Make(SKBitmap photo, int width, int height) =>
        Make(BoundsOf(photo), width, height, canvas => canvas.DrawBitmap(photo, 0, 0, Scaling.Crisp));

    private static SKBitmap Make(SKRect shape, int width, int height, Action<SKCanvas> draw)
    {
        var size = Math.Max(width, height);
        var edge = size * EdgeShare;

        // The subject fills what edge and shadow leave of the picture.
        var room = new SKRect(edge, edge, width - edge, height - edge);
        // A negative inflation shrinks the room. At 768 by 768 the edge takes 38.4 on each side,
        // the blur another 18.4, and half the drop 5.8 at top and bottom, which leaves about 654
        // by 643.
        room.Inflate(-size * ShadowBlurShare * 2, -size * (ShadowBlurShare * 2 + ShadowDropShare / 2));
        var scale = MathF.Min(room.Width / shape.Width, room.Height / shape.Height);
        // The steps apply in the order written: the subject's middle goes to the origin, is scaled
        // there, and then goes to the middle of the room, raised by half the drop to balance the
        // shadow below.
        var place = SKMatrix.CreateTranslation(-shape.MidX, -shape.MidY)
            .PostConcat(SKMatrix.CreateScale(scale, scale))
            .PostConcat(SKMatrix.CreateTranslation(room.MidX, room.MidY - size * ShadowDropShare / 2));

        using var subject = new SKBitmap(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using (var canvas = new SKCanvas(subject))
        {
            canvas.Clear();
            canvas.SetMatrix(place);
            draw(canvas);
        }

        // Only coverage is kept here, so the same mask takes the colour of whichever paint draws
        // it below.
        using var back = new SKBitmap(width, height, SKColorType.Alpha8, SKAlphaType.Premul);
        DistanceField.Grow(subject, back, edge, size * GapShare);
        var sticker = new SKBitmap(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using (var canvas = new SKCanvas(sticker))
        {
            canvas.Clear();
            using var blur = SKImageFilter.CreateBlur(size * ShadowBlurShare, size * ShadowBlurShare);
            using var shadow = new SKPaint { Color = Shadow, ImageFilter = blur };
            using var white = new SKPaint { Color = SKColors.White };
            // The order matters: the shadow lies lowest, the white covers all but its lower rim
            // and soft border, and the subject comes last.
            canvas.DrawBitmap(back, 0, size * ShadowDropShare, SKSamplingOptions.Default, shadow);
            canvas.DrawBitmap(back, 0, 0, SKSamplingOptions.Default, white);
            canvas.DrawBitmap(subject, 0, 0, SKSamplingOptions.Default);
        }

        return sticker;
    }

    /// <summary>The part that is not clear.</summary>
    public static SKRect BoundsOf(SKBitmap bitmap)
    {
        var (width, height, rowBytes) = (bitmap.Width, bitmap.Height, bitmap.RowBytes);
        var (left, top, right, bottom) = (width, height, 0, 0);
        var pixels = bitmap.GetPixelSpan();
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
            {
                // Alpha is the fourth byte of a pixel; below 16 it counts as clear, so a faint
                // haze does not widen the bounds.
                if (pixels[y * rowBytes + x * 4 + 3] < 16)
                    continue;
                (left, right) = (Math.Min(left, x), Math.Max(right, x + 1));
                (top, bottom) = (Math.Min(top, y), Math.Max(bottom, y + 1));
            }
        }

        // Right and bottom lie one past the last pixel found. When none is found, the whole
        // picture is returned, so that the scale is not divided by zero.
        return left < right ? new(left, top, right, bottom) : new(0, 0, width, height);
    }
}
