using Pelmora.ContentBuilder.Pictures;
using SkiaSharp;

namespace Pelmora.ContentBuilder.ShapeToys;

/// <summary>
/// Draws the empty place of a part, in greys: the game shows black as the colour that the child has collected, and white as
/// white. So the place can be told from any colour around it, even its own.
/// </summary>
internal static class Outline
{
    private const float LineWidth = 15;
    private const float EdgeWidth = 5;

    private static readonly SKColor Pale = new(205, 205, 205);

    /// <param name="face">eyes and mouths, which sleep there until the part is filled</param>
    public static Sheet Draw(Source source, SKPath form, IEnumerable<Piece> face)
    {
        var sheet = new Sheet(form.TightBounds, EdgeWidth + 3);
        using var pen = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeJoin = SKStrokeJoin.Round };
        (pen.Color, pen.StrokeWidth) = (SKColors.White, EdgeWidth * 2);
        sheet.Canvas.DrawPath(form, pen);
        sheet.Fill(form, Pale);
        sheet.Canvas.ClipPath(form, antialias: true);
        (pen.Color, pen.StrokeWidth) = (SKColors.Black, LineWidth * 2);
        sheet.Canvas.DrawPath(form, pen);

        using var black = SKColorFilter.CreateBlendMode(SKColors.Black, SKBlendMode.SrcIn);
        using var inOneColor = new SKPaint { ColorFilter = black };
        foreach (var piece in face)
        {
            using var drawing =
                SvgDrawing.Read(source, source.ReadText(piece.Kind == PieceKind.Eye ? "ShapeEyeShut.svg" : "ShapeSmile.svg"));
            sheet.Canvas.SaveLayer(inOneColor);
            sheet.Canvas.Concat(piece.Place.Matrix.PreConcat(SKMatrix.CreateScale(piece.PictureWidth, -piece.PictureWidth)));
            drawing.DrawInto(sheet.Canvas, SKRect.Create(-0.5f, -0.5f, 1, 1));
            sheet.Canvas.Restore();
        }

        return sheet;
    }
}
