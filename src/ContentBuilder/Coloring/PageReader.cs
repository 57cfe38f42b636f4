using System.Globalization;
using System.Xml.Linq;
using Pelmora.ContentBuilder.Pictures;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Coloring;

/// <summary>
/// Reads the shapes of a colouring page, from back to front. It is an SVG drawing of 1600 x 1200 in which other pictures can be
/// placed by name: those of the pack (<c>teddy-bear</c>) and our own from coloring/shapes (<c>Cloud</c>).
/// <code><![CDATA[
/// <Page>
///   <Place shape="Cloud" at="300 200" size="260" />
///   <Place shape="teddy-bear" at="800 640" size="900" turn="-8" flip="true" without="2 5" />
///   <path d="M0 1000 Q800 900 1600 1000 V1200 H0 Z" />
/// </Page>
/// ]]></code>
/// "without" leaves out shapes of a pack picture, by the numbers that a preview of "pack:lines/teddy-bear" shows.
/// Shapes are filled white; a dark colour means solid ink, "none" a mere line, and white without a stroke a glint.
/// </summary>
public sealed class PageReader(Source source)
{
    private const float PackSize = 32;

    public IReadOnlyList<InkShape> Read() => [.. Read(source.ReadXml(), SKMatrix.Identity)];

    /// <summary>Our own drawings.</summary>
    public static IReadOnlyList<InkShape> ReadOwn(XElement svg) => [.. ShapeReader.ReadAll(svg, fill: "#fff").Select(shape => new InkShape(shape.Path, shape switch
    {
        { Color.Alpha: 0 } => InkFill.None,
        { Color.Red: < 128 } => InkFill.Ink,
        _ when (string?)shape.Element.Attribute("stroke") == "none" => InkFill.Glint,
        _ => InkFill.White,
    }))];

    private IEnumerable<InkShape> Read(XElement parent, SKMatrix place)
    {
        foreach (var element in parent.Elements())
        {
            InkShape[] shapes;
            try
            {
                shapes = element.Name.LocalName switch
                {
                    "Place" => [.. ReadPlace(element)],
                    "g" => [.. Read(element, ShapeReader.ReadTransform(element))],
                    _ when ShapeReader.ReadPath(element) != null => [.. ReadOwn(new XElement("svg", element))],
                    _ => throw source.Wrong($"'{element.Name.LocalName}' is nothing that a page can hold", element),
                };
            }
            catch (FormatException exception)
            {
                throw source.Wrong(exception.Message, element);
            }

            foreach (var shape in shapes)
                yield return shape.Moved(place);
        }
    }

    private IEnumerable<InkShape> ReadPlace(XElement element)
    {
        string Text(string name) => (string?)element.Attribute(name) ?? "";
        float[] Numbers(string name, float otherwise) => Text(name).Length > 0 ? ShapeReader.Numbers(Text(name)) : [otherwise];

        var size = Numbers("size", 400);
        var name = Text("shape");
        if (name.Length == 0)
            throw source.Wrong("a place needs a 'shape'", element);
        var isOwn = char.IsUpper(name[0]);
        var drawing = XElement.Parse(source.ReadText(isOwn ? $"/coloring/shapes/{name}.shape.svg" : $"pack:flat/{name}", element));
        var shapes = isOwn ? ReadOwn(drawing) : FlatPicture.Read(drawing, size[0] / PackSize, [.. Numbers("without", 0).Select(number => (int)number)]);
        if (shapes.Count == 0)
            throw source.Wrong($"nothing is left of '{name}'", element);

        var bounds = InkShape.BoundsOf(shapes);
        var (scaleX, scaleY) = size is [var width, var height]
            ? (width / bounds.Width, height / bounds.Height)
            : (size[0] / MathF.Max(bounds.Width, bounds.Height), size[0] / MathF.Max(bounds.Width, bounds.Height));
        if (Text("at") is not { Length: > 0 } at || ShapeReader.Numbers(at) is not [var x, var y])
            throw source.Wrong("a place needs 'at', as in at=\"800 600\"", element);
        var matrix = SKMatrix.CreateTranslation(-bounds.MidX, -bounds.MidY)
            .PostConcat(SKMatrix.CreateScale(Text("flip") == "true" ? -scaleX : scaleX, scaleY))
            .PostConcat(SKMatrix.CreateRotationDegrees(Numbers("turn", 0)[0]))
            .PostConcat(SKMatrix.CreateTranslation(x, y));
        return shapes.Select(shape => shape.Moved(matrix));
    }
}
