using System.Xml.Linq;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Coloring;

/// <summary>
/// Reads the shapes of a colouring page, from back to front. It is a drawing of 1600 x 1200 made of SVG's plain shapes and these:
/// <code><![CDATA[
/// <Page>
///   <Curve through="0 1000 800 900! 1600 1000" open="true" />      a soft line, with a corner where there is a "!"
///   <Tube through="100 100 200 150" width="90 60" />               a thick one: an arm, a tail, a trunk
///   <Join> <Curve .../> <Tube .../> </Join>                        shapes that share one outline
///   <Within> <Curve .../> <rect .../> </Within>                    the first shape, and of the others what lies in it
///   <Mirror at="800"> ... </Mirror>                                shapes, and their mirror image
///   <Waves at="900" length="200" height="50" />                    across the page, and all below; a height below 0 makes icing
///   <Ring count="8" at="800 600"> ... </Ring>                      shapes all around a middle
///   <Row count="5" by="100 0"> ... </Row>                          shapes again and again
///   <Place shape="Cloud" at="300 200" size="260" />                a drawing of coloring/shapes, or with a small letter of the pack
///   <Place shape="teddy-bear" at="800 640" size="900" turn="-8" flip="true" without="2 5" />
///   <Place shape="PetHead" at="800 300" scale="1.2" />             with its own 0 0 there, where size puts its middle
/// </Page>
/// ]]></code>
/// "without" leaves out shapes, by the numbers that a preview of "pack:lines/teddy-bear" or "coloring/shapes/PetHead" shows.
/// What is drawn is white paper with a line around it; fill="none" is a mere line, "ink" solid and "glint" white without a line.
/// </summary>
public sealed class PageReader(Source source)
{
    private const float PackSize = 32;

    /// <summary>The drawings that the present one is placed in, which it cannot hold itself.</summary>
    private readonly Stack<string> _placing = new();

    public IReadOnlyList<InkShape> Read() => ReadInside(source.ReadXml());

    public InkShape[] ReadInside(XElement parent) => [.. parent.Elements().SelectMany(ReadShape)];

    private InkShape[] ReadShape(XElement element)
    {
        try
        {
            var shapes = element.Name.LocalName switch
            {
                "Place" => ReadPlace(element),
                "g" => ReadInside(element),
                "Join" => Join(ReadInside(element)),
                "Within" => KeepWithin(ReadInside(element)),
                "Mirror" => Repeat(element, 2,
                    i => i == 0 ? SKMatrix.Identity : SKMatrix.CreateScale(-1, 1, Numbers(element, "at", 800)[0], 0)),
                "Ring" => ReadRing(element),
                "Row" => ReadRow(element),
                "Curve" =>
                [new(new SmoothLine(Text(element, "through"), Text(element, "open") != "true").Draw(), FillOf(element))],
                "Tube" =>
                [new(new SmoothLine(Text(element, "through"), isClosed: false)
                    .Thicken(Numbers(element, "width", 60)), FillOf(element))],
                "Waves" => [new(DrawWaves(element), FillOf(element))],
                _ when ShapeReader.ReadPath(element) is { } path => [new InkShape(path, FillOf(element))],
                _ => throw source.Wrong($"'{element.Name.LocalName}' is nothing that a page can hold", element),
            };
            var place = ShapeReader.ReadTransform(element);
            return place.IsIdentity ? shapes : [.. shapes.Select(shape => shape.Moved(place))];
        }
        catch (FormatException exception)
        {
            throw source.Wrong(exception.Message, element);
        }
    }

    private static string Text(XElement element, string name) => (string?)element.Attribute(name) ?? "";

    private static float[] Numbers(XElement element, string name, params float[] otherwise) =>
        Text(element, name) is { Length: > 0 } text ? ShapeReader.Numbers(text) : otherwise;

    private static InkFill FillOf(XElement element) => Text(element, "fill") switch
    {
        "" => Text(element, "open") == "true" ? InkFill.None : InkFill.White,
        "none" => InkFill.None,
        "ink" => InkFill.Ink,
        "glint" => InkFill.Glint,
        var other => throw new FormatException($"a shape is filled with none, ink or glint, not '{other}'"),
    };

    /// <summary>Lines and eyes stay as they are, above the shape.</summary>
    private static InkShape[] Join(InkShape[] shapes)
    {
        var paper = shapes.Where(shape => shape.Fill == InkFill.White).Select(shape => shape.Path).ToArray();
        return paper.Length == 0 ? shapes : [new(paper.Aggregate((all, one) => Combine(all, one, SKPathOp.Union)), InkFill.White),
            .. shapes.Where(shape => shape.Fill != InkFill.White)];
    }

    private static InkShape[] KeepWithin(InkShape[] shapes)
    {
        if (shapes.Length == 0)
            return shapes;
        var frame = shapes[0].Path;
        return [shapes[0], .. shapes.Skip(1).Select(shape => shape.Fill == InkFill.None
            ? new InkShape(Combine(Pen.Outline(shape.Path), frame, SKPathOp.Intersect), InkFill.Ink)
            : shape with { Path = Combine(shape.Path, frame, SKPathOp.Intersect) }).Where(shape => !shape.Path.IsEmpty)];
    }

    private static SKPath Combine(SKPath one, SKPath other, SKPathOp how) =>
        one.Op(other, how) ?? throw new FormatException("these shapes are too tangled to be put together");

    private static SKPath DrawWaves(XElement element)
    {
        const float Margin = 20;
        var (top, length, height) = (Numbers(element, "at", 900)[0], MathF.Max(Numbers(element, "length", 200)[0], 10),
            Numbers(element, "height", 50)[0]);
        using var path = new SKPathBuilder();
        var x = -Margin - Numbers(element, "shift", 0)[0];
        path.MoveTo(x, top);
        for (; x < LineArt.Width + Margin; x += length)
            path.QuadTo(x + length / 2, top - 2 * height, x + length, top);
        path.LineTo(x, LineArt.Height + Margin);
        path.LineTo(-Margin - length, LineArt.Height + Margin);
        path.Close();
        return path.Detach();
    }

    private InkShape[] ReadRing(XElement element)
    {
        var count = (int)Numbers(element, "count", 6)[0];
        var middle = Numbers(element, "at", 0, 0);
        return Repeat(element, count, i => SKMatrix.CreateRotationDegrees(360f * i / count, middle[0], middle[^1]));
    }

    private InkShape[] ReadRow(XElement element)
    {
        var step = Numbers(element, "by", 100, 0);
        return Repeat(element, (int)Numbers(element, "count", 2)[0], i => SKMatrix.CreateTranslation(step[0] * i, step[^1] * i));
    }

    private InkShape[] Repeat(XElement element, int count, Func<int, SKMatrix> placeOf)
    {
        var shapes = ReadInside(element);
        return [.. Enumerable.Range(0, count).SelectMany(i => shapes.Select(shape => shape.Moved(placeOf(i))))];
    }

    private InkShape[] ReadPlace(XElement element)
    {
        if (Text(element, "shape") is not { Length: > 0 } name)
            throw source.Wrong("a place needs a 'shape'", element);
        if (Numbers(element, "at") is not [var x, var y])
            throw source.Wrong("a place needs 'at', as in at=\"800 600\"", element);

        var size = Numbers(element, "size", 400);
        var without = Numbers(element, "without").Select(number => (int)number).ToArray();
        var shapes = char.IsUpper(name[0])
            ? [.. ReadOwn(name, element).Where(shape => !without.Contains(shape.Number))]
            : FlatPicture.Read(XElement.Parse(source.ReadText($"pack:flat/{name}", element)), size[0] / PackSize, without);
        if (shapes.Count == 0)
            throw source.Wrong($"nothing is left of '{name}'", element);

        var bounds = InkShape.BoundsOf(shapes);
        var (middle, scaleX, scaleY) = (Numbers(element, "scale"), size) switch
        {
            ([var scale], _) => (SKPoint.Empty, scale, scale),
            (_, [var width, var height]) => (new SKPoint(bounds.MidX, bounds.MidY), width / bounds.Width, height / bounds.Height),
            _ => (new SKPoint(bounds.MidX, bounds.MidY), size[0] / MathF.Max(bounds.Width, bounds.Height),
                size[0] / MathF.Max(bounds.Width, bounds.Height)),
        };
        var matrix = SKMatrix.CreateTranslation(-middle.X, -middle.Y)
            .PostConcat(SKMatrix.CreateScale(Text(element, "flip") == "true" ? -scaleX : scaleX, scaleY))
            .PostConcat(SKMatrix.CreateRotationDegrees(Numbers(element, "turn", 0)[0]))
            .PostConcat(SKMatrix.CreateTranslation(x, y));
        return [.. shapes.Select(shape => shape.Moved(matrix))];
    }

    private IReadOnlyList<InkShape> ReadOwn(string name, XElement askedBy)
    {
        if (_placing.Contains(name))
            throw source.Wrong($"'{name}' cannot be part of itself", askedBy);
        var drawing = XElement.Parse(source.ReadText($"/coloring/shapes/{name}.shape.xml", askedBy));
        _placing.Push(name);
        var shapes = ReadInside(drawing);
        _placing.Pop();
        return [.. shapes.Select((shape, i) => shape with { Number = i + 1 })];
    }
}
