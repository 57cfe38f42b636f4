/*
 * Paints a cover from back to front: a board with paper on it, the front with its spine, then the
 * pebble and the picture. Draw scales a canvas of twice the size, so that the helpers work in the
 * coordinates of the finished 440 by 540 picture, and shrinks the result for smooth edges. The
 * order of the helpers matters, as each covers part of what came before.
 */
using Pelmora.ContentBuilder.Pictures;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Coloring;

/// <summary>
/// A colouring book as it stands on its shelf: in a toy colour, with a picture in a white pebble. It has no words, so it speaks
/// every language.
/// </summary>
internal static class BookCover
{
    private const int Width = 440;
    private const int Height = 540;
    private const int Detail = 2;
    private const float Corner = 34;
    private const float Spine = 44;
    private const float PictureSize = 244;

    private static readonly SKRect Front = new(6, 6, 408, 498);
    /// <summary>
    /// Centred on what the spine leaves of the front: that runs from 50 to 408, with its middle at
    /// 229, and both have their middle 252 from the top.
    /// </summary>
    private static readonly SKRect Pebble = new(71, 88, 387, 416);
    private static readonly SKColor Paper = SKColor.Parse("#FFF6E3");

    public static SKBitmap Draw(ToyColor color, SvgDrawing picture)
    {
        using var cover = new SKBitmap(Width * Detail, Height * Detail, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(cover);
        canvas.Clear();
        canvas.Scale(Detail);
        DrawBack(canvas, color);
        DrawFront(canvas, color);
        DrawPicture(canvas, color, picture);
        return Scaling.Shrink(cover, Width, Height);
    }

    private static void DrawBack(SKCanvas canvas, ToyColor color)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = color.Lip };
        // Reaches 26 units beyond the front at the right and 36 at the bottom; that edge is what
        // stays visible.
        canvas.DrawRoundRect(new(Front.Left, Front.Top + 16, Width - 6, Height - 6), Corner, Corner, paint);
        paint.Color = Paper;
        canvas.DrawRoundRect(new(Front.Left + 14, Front.Top + 24, Width - 17, Height - 19), Corner - 12, Corner - 12, paint);
        // The edges of its pages.
        (paint.Style, paint.StrokeWidth, paint.Color) = (SKPaintStyle.Stroke, 1.5f, SKColor.Parse("#E3C9A0"));
        // Gives three lines, at 504, 510 and 516.
        for (var y = Front.Bottom + 6; y < Height - 22; y += 6)
            canvas.DrawLine(Front.Left + 40, y, Width - 40, y, paint);
    }

    private static void DrawFront(SKCanvas canvas, ToyColor color)
    {
        using var paint = new SKPaint { IsAntialias = true };
        paint.Shader = SKShader.CreateLinearGradient(new(0, Front.Top), new(0, Front.Bottom),
            [color.Top, color.Bottom], SKShaderTileMode.Clamp);
        canvas.Save();
        // The gradients and the spine are plain rectangles; this clip gives them their round
        // corners.
        canvas.ClipRoundRect(new(Front, Corner), SKClipOperation.Intersect, true);
        canvas.DrawRect(Front, paint);
        paint.Shader = SKShader.CreateRadialGradient(
            new(Front.Left + 150, Front.Top + 40), 330,
            [SKColors.White.WithAlpha(110), SKColors.White.WithAlpha(0)], SKShaderTileMode.Clamp);
        canvas.DrawRect(Front, paint);
        // As long as a shader is set, the paint takes its colours from it and not from Color.
        paint.Shader = null;
        paint.Color = color.Lip.WithAlpha(95);
        canvas.DrawRect(new(Front.Left, Front.Top, Front.Left + Spine, Front.Bottom), paint);
        paint.Color = SKColors.White.WithAlpha(120);
        canvas.DrawRect(new(Front.Left + Spine, Front.Top, Front.Left + Spine + 5, Front.Bottom), paint);
        canvas.Restore();
    }

    private static void DrawPicture(SKCanvas canvas, ToyColor color, SvgDrawing picture)
    {
        using var pebble = ToyShapes.Pebble(Pebble.Width, Pebble.Height);
        pebble.Transform(SKMatrix.CreateTranslation(Pebble.Left, Pebble.Top));
        using var paint =
            new SKPaint { IsAntialias = true, Color = color.Lip.WithAlpha(90), ImageFilter = SKImageFilter.CreateBlur(5, 5) };
        // The shadow is the same pebble, blurred and 7 units lower. Restore takes back just the
        // shift, so the filter must be cleared before the sharp pebble is drawn.
        canvas.Save();
        canvas.Translate(0, 7);
        canvas.DrawPath(pebble, paint);
        canvas.Restore();
        paint.ImageFilter = null;
        paint.Color = SKColors.White.WithAlpha(242);
        canvas.DrawPath(pebble, paint);

        // The picture covers 244 units, which are 488 pixels at double detail, so 512 need not be
        // enlarged.
        const int Drawn = 512;
        using var drawn = picture.Draw(Drawn, Drawn);
        var margin = (Pebble.Width - PictureSize) / 2;
        var place = SKRect.Create(Pebble.Left + margin, Pebble.MidY - PictureSize / 2, PictureSize, PictureSize);
        canvas.DrawBitmap(drawn, place, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }
}
