using System.Xml.Linq;
using Pelmora.ContentBuilder.Pictures;
using Pelmora.Engine.Content;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Coloring;

/// <summary>
/// Makes single pictures to colour, white with lines of ink, out of flat ones:
/// <c>&lt;LineArt name="LineArt_Fox" from="pack:flat/fox" /&gt;</c>.
/// </summary>
public sealed class LineArtBuilder : IBuilder
{
    private const int Size = 512;
    private const int Detail = 2;

    /// <summary>On a page they are small, and their lines are still to go with those of a photo.</summary>
    private const float Boldness = 1.4f;
    private const float DrawnSize = Size / Boldness;

    /// <summary>How much larger than in the pack the picture is drawn, where the pen has its own width.</summary>
    private const float UnitsPerPixel = Size / 32f;

    public IReadOnlyList<string> Endings => [".lineart"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        var shapes = FlatPicture.Read(XElement.Parse(source.ReadText(source.Setting("from"))), UnitsPerPixel);
        var bounds = InkShape.BoundsOf(shapes);
        var scale = (DrawnSize - 2 * Pen.Width) / MathF.Max(bounds.Width, bounds.Height);
        var place = SKMatrix.CreateTranslation(-bounds.MidX, -bounds.MidY)
            .PostConcat(SKMatrix.CreateScale(scale, scale))
            .PostConcat(SKMatrix.CreateTranslation(DrawnSize / 2, DrawnSize / 2));
        using var large = new SKBitmap(Size * Detail, Size * Detail, SKColorType.Rgba8888, SKAlphaType.Premul);
        using (var canvas = new SKCanvas(large))
        {
            canvas.Clear();
            canvas.Scale(Detail * Boldness);
            Pen.Draw(canvas, shapes.Select(shape => shape.Moved(place)));
        }

        using var picture = Scaling.Shrink(large, Size, Size);
        return [source.ExactPicture(picture)];
    }
}
