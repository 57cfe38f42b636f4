using SkiaSharp;

namespace Pelmora.ContentBuilder.Coloring;

/// <summary>Draws line art: from back to front, each white shape hiding what lies behind it.</summary>
public static class Pen
{
    public const float Width = 11;

    public static readonly SKColor Ink = SKColor.Parse("#3B2350");

    /// <summary>The ink of a line as a shape of its own.</summary>
    public static SKPath Outline(SKPath line)
    {
        using var pen = MakeLinePaint();
        return pen.GetFillPath(line) ?? new SKPath();
    }

    public static void Draw(SKCanvas canvas, IEnumerable<InkShape> shapes)
    {
        using var line = MakeLinePaint();
        using var fill = new SKPaint { IsAntialias = true };
        foreach (var shape in shapes)
        {
            fill.Color = shape.Fill == InkFill.Ink ? Ink : SKColors.White;
            if (shape.Fill != InkFill.None)
                canvas.DrawPath(shape.Path, fill);
            if (shape.Fill is InkFill.White or InkFill.None)
                canvas.DrawPath(shape.Path, line);
        }
    }

    private static SKPaint MakeLinePaint() => new()
    {
        Color = Ink,
        IsAntialias = true,
        Style = SKPaintStyle.Stroke,
        StrokeWidth = Width,
        StrokeCap = SKStrokeCap.Round,
        StrokeJoin = SKStrokeJoin.Round,
    };
}
