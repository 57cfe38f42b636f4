/*
 * Draws a letter as a balloon, as a card with a hole in its shape, and as a small coloured tile.
 * Each method makes a square sheet centred on 0, draws on it from back to front and hands it to
 * the caller, who must dispose it. Shapes come from LetterForm.Fatten, already scaled, whereas
 * plates are measured in letter units and scale the canvas themselves.
 */
using Pelmora.ContentBuilder.Pictures;
using Pelmora.ContentBuilder.ShapeToys;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Alphabet;

/// <summary>The three pictures of a character, each of its whole square.</summary>
internal static class LetterPictures
{
    private const float LargeScale = 0.48f;
    private const float TileScale = 0.24f;
    /// <summary>
    /// In letter units, taken off the pen's whole width, so 11 of rim show on either side of the
    /// body.
    /// </summary>
    private const float RimWidth = 22;

    /// <summary>Not quite white, so that its shine has room.</summary>
    private static readonly ToyColor White = new(SKColor.Parse("#E6E6E6"), SKColor.Parse("#E6E6E6"), SKColor.Parse("#A090B2"));
    private static readonly ToyColor Stencil = new(SKColor.Parse("#C4E8FF"), SKColor.Parse("#9AD0FA"), SKColor.Parse("#6FA9E0"));

    /// <summary>White, to be tinted or sprayed.</summary>
    public static Sheet Balloon(LetterForm form)
    {
        var sheet = Square(LargeScale);
        DrawBalloon(sheet, form, White, LargeScale);
        return sheet;
    }

    /// <summary>A stencil, whose hole the balloon fills.</summary>
    public static Sheet Card(LetterForm form)
    {
        var sheet = Square(LargeScale);
        DrawPlate(sheet, Stencil, LargeScale, half: 470, corner: 110, lip: 16);
        // The pen is 4 thinner than the balloon's, so the balloon overlaps the edge of the hole by
        // 2 letter units all round and leaves no gap.
        using var hole = form.Fatten(LetterForm.PenWidth - 4, LargeScale);
        // DstOut erases what lies under the path, so the plate must be drawn first.
        using var knife = new SKPaint { BlendMode = SKBlendMode.DstOut, IsAntialias = true };
        sheet.Canvas.DrawPath(hole, knife);
        return sheet;
    }

    public static Sheet Tile(LetterForm form, ToyColor color)
    {
        var sheet = Square(TileScale);
        DrawPlate(sheet, ToyColor.Find("Cream")!, TileScale, half: 420, corner: 170, lip: 44);
        // The letter shrinks to 0.24 * 0.8 = 0.192, which leaves a margin of plate around it.
        DrawBalloon(sheet, form, color, TileScale * 0.8f);
        return sheet;
    }

    private static Sheet Square(float scale)
    {
        // Large pictures reach from -240 to 240, tiles from -120 to 120. Rounding keeps the edges
        // on whole numbers if a scale changes.
        var half = MathF.Round(LetterForm.Size * scale / 2);
        return new(new(-half, -half, half, half), 0);
    }

    private static void DrawBalloon(Sheet sheet, LetterForm form, ToyColor color, float scale)
    {
        using var rim = form.Fatten(LetterForm.PenWidth, scale);
        using var body = form.Fatten(LetterForm.PenWidth - RimWidth, scale);
        sheet.Fill(rim, color.Lip);
        using var puffed = Vinyl.DrawWithoutShadow(new(body, color, []));
        sheet.Draw(puffed);
    }

    /// <param name="lip">how much of its thickness shows below it</param>
    private static void DrawPlate(Sheet sheet, ToyColor color, float scale, float half, float corner, float lip)
    {
        // Undoes the scaling at the end, since the hole or balloon drawn next is already scaled.
        using var kept = new SKAutoCanvasRestore(sheet.Canvas);
        sheet.Canvas.Scale(scale);
        using var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, lip / 3.5f);
        using var shadow = new SKPaint { Color = ToyColor.Plum.WithAlpha(70), MaskFilter = blur };
        using var edge = new SKPaint { Color = color.Lip, IsAntialias = true };
        using var tones =
            SKShader.CreateLinearGradient(new(0, half), new(0, -half), [color.Top, color.Bottom], SKShaderTileMode.Clamp);
        using var face = new SKPaint { Shader = tones, IsAntialias = true };
        // Shadow, edge and face are one shape, sunk less each time. For the tile, the shadow's
        // lower edge lies at 420 + 44 * 1.2 = 472.8, still within the 500 of the square before it
        // blurs.
        foreach (var (paint, sunk) in new[] { (shadow, lip * 1.2f), (edge, lip), (face, 0) })
            sheet.Canvas.DrawRoundRect(-half, -half - sunk, 2 * half, 2 * half, corner, corner, paint);
    }
}
