using System.Globalization;
using System.Xml.Linq;
using Pelmora.ContentBuilder.Pictures;
using Pelmora.Engine.Content;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Coloring;

/// <summary>
/// Makes stamps: <c>&lt;Stamp name="Stamp_Fox" from="pack:flat/fox" /&gt;</c>. A stamp is white where it prints, and clear where
/// the lines of the picture are. The setting "without" leaves out shapes by their numbers.
/// </summary>
public sealed class StampBuilder : IBuilder
{
    private const int DrawnSize = 800;
    private const int Size = 256;
    private const float Margin = 0.02f;

    /// <summary>Thick enough to be seen when the stamp is as small as a fingertip.</summary>
    private const float GapWidth = 30;

    public IReadOnlyList<string> Endings => [".stamp"];
    public IReadOnlyList<string> Settings => ["without"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        var svg = XElement.Parse(source.ReadText(source.Setting("from")));
        var without = source.Setting("without").Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(number => int.Parse(number, CultureInfo.InvariantCulture))
            .ToArray();
        var shapes = FlatPicture.Read(svg, DrawnSize / 32f, without);
        var bounds = InkShape.BoundsOf(shapes);
        var scale = DrawnSize * (1 - 2 * Margin) / MathF.Max(bounds.Width, bounds.Height);
        var place = SKMatrix.CreateTranslation(-bounds.MidX, -bounds.MidY)
            .PostConcat(SKMatrix.CreateScale(scale, scale))
            .PostConcat(SKMatrix.CreateTranslation(DrawnSize / 2, DrawnSize / 2));

        using var stamp = new SKBitmap(DrawnSize, DrawnSize, SKColorType.Rgba8888, SKAlphaType.Premul);
        using (var canvas = new SKCanvas(stamp))
        {
            canvas.Clear();
            Cut(canvas, shapes.Select(shape => shape.Moved(place)));
        }

        using var picture = Scaling.Shrink(stamp, Size, Size);
        return [source.ExactPicture(picture)];
    }

    /// <summary>As the pen draws, but with gaps for lines.</summary>
    private static void Cut(SKCanvas canvas, IEnumerable<InkShape> shapes)
    {
        using var gap = new SKPaint
        {
            BlendMode = SKBlendMode.Clear,
            IsAntialias = true,
            StrokeWidth = GapWidth,
            StrokeCap = SKStrokeCap.Round,
            StrokeJoin = SKStrokeJoin.Round,
        };
        using var rubber = new SKPaint { Color = SKColors.White, IsAntialias = true };
        foreach (var shape in shapes)
        {
            if (shape.Fill is InkFill.White or InkFill.Glint)
                canvas.DrawPath(shape.Path, rubber);
            gap.Style = shape.Fill == InkFill.Ink ? SKPaintStyle.Fill : SKPaintStyle.Stroke;
            if (shape.Fill != InkFill.Glint)
                canvas.DrawPath(shape.Path, gap);
        }
    }
}
