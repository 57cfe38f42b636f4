using SkiaSharp;

namespace Pelmora.ContentBuilder.Pictures;

/// <summary>
/// The soft body that buttons, panels and frames share, drawn from back to front: shadow, white rim, lip, face, light.
/// </summary>
public sealed record ToyBody(SKPath Face, ToyColor Color, bool IsPressed)
{
    private const float PressedShare = 0.75f;

    public float Rim { get; init; }

    /// <summary>How far the body reaches down below the face.</summary>
    public float Lip { get; init; }
    public float ShadowDrop { get; init; }
    public float ShadowBlur { get; init; }

    /// <summary>The width of the pale line inside the edge, as that of the rim it goes with.</summary>
    public float Light { get; init; }

    /// <summary>How far everything reaches beyond a face of this size: left, top, right, bottom.</summary>
    public SKRect MarginsAround(float width, float height)
    {
        // More of a blur cannot be seen.
        var soft = ShadowBlur * 2.5f;
        var face = Face.Bounds;
        return new(
            Rim + soft - face.Left, Rim + MathF.Max(0, soft - ShadowDrop) - face.Top,
            Rim + soft + face.Right - width, Rim + Lip + ShadowDrop + soft + face.Bottom - height);
    }

    public void Draw(SKCanvas canvas)
    {
        var sunk = IsPressed ? Lip * PressedShare : 0;
        using var face = Moved(Face, sunk);
        using var body = Swept(face, Lip - sunk);
        var area = face.Bounds;
        if (Rim > 0)
            DrawRim(canvas, body);
        if (Lip > sunk)
        {
            // A hair smaller than the face, or its colour would frame the face like a pen.
            using var lip = new SKPath();
            body.Transform(
                SKMatrix.CreateScale(1 - 1.6f / area.Width, 1 - 1.6f / body.Bounds.Height, area.MidX, body.Bounds.Bottom), lip);
            Fill(canvas, lip, SKShader.CreateColor(Color.Lip));
        }

        Fill(canvas, face, SKShader.CreateLinearGradient(
            new(0, area.Top), new(0, area.Bottom), [Color.Top, Color.Bottom], SKShaderTileMode.Clamp));

        canvas.Save();
        canvas.ClipPath(face, SKClipOperation.Intersect, true);
        // The light comes from the upper left and is gone at 60 % of the width.
        var light = SKMatrix.CreateScaleTranslation(
            area.Width * 0.62f, area.Height * 0.62f, area.Left + area.Width * 0.34f, area.Top + area.Height * 0.08f);
        Fill(canvas, face, SKShader.CreateRadialGradient(
            new(0, 0), 1, [SKColors.White.WithAlpha(128), SKColors.White.WithAlpha(0)], null, SKShaderTileMode.Clamp, light));
        var line = Light * 0.36f;
        using (var edge = Moved(face, line / 2))
        using (var pale = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = line * 2,
            Color = SKColors.White.WithAlpha(97) })
            canvas.DrawPath(edge, pale);
        canvas.Restore();
    }

    private void DrawRim(SKCanvas canvas, SKPath body)
    {
        using var rim = Grown(body, Rim);
        using (var shadow = new SKPaint { IsAntialias = true, Color = ToyColor.Plum.WithAlpha(87) })
        using (var shape = Moved(rim, ShadowDrop))
        {
            shadow.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, ShadowBlur);
            canvas.DrawPath(shape, shadow);
        }

        Fill(canvas, rim, SKShader.CreateLinearGradient(
            new(0, rim.Bounds.Top), new(0, rim.Bounds.Bottom),
            [SKColors.White, SKColor.Parse("#FFF0DA")], SKShaderTileMode.Clamp));
    }

    private static void Fill(SKCanvas canvas, SKPath shape, SKShader shader)
    {
        using (shader)
        using (var paint = new SKPaint { IsAntialias = true, Shader = shader })
            canvas.DrawPath(shape, paint);
    }

    private static SKPath Moved(SKPath shape, float down)
    {
        var moved = new SKPath();
        shape.Transform(SKMatrix.CreateTranslation(0, down), moved);
        return moved;
    }

    /// <summary>All that a shape touches on its way down.</summary>
    private static SKPath Swept(SKPath shape, float down)
    {
        const int Steps = 6;
        var swept = new SKPath(shape);
        for (var i = 1; i <= Steps; i++)
        {
            using var next = Moved(shape, down * i / Steps);
            var joined = swept.Op(next, SKPathOp.Union);
            swept.Dispose();
            swept = joined;
        }

        return swept;
    }

    private static SKPath Grown(SKPath shape, float by)
    {
        using var pen = new SKPaint { Style = SKPaintStyle.StrokeAndFill, StrokeWidth = by * 2, StrokeJoin = SKStrokeJoin.Round };
        return pen.GetFillPath(shape);
    }
}
