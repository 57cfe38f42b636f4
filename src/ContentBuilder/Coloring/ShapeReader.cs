/*
 * Turns SVG elements into Skia paths. ReadPath gives the bare path of one element, without its
 * transform, which PageReader adds itself through ReadTransform; ReadAll walks a whole drawing and
 * hands transforms and fill down from groups to the shapes inside. Numbers, paths and transforms
 * that cannot be read throw a FormatException, which PageReader turns into an error at the
 * element.
 */
using System.Globalization;
using System.Xml.Linq;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Coloring;

/// <summary>A shape as it stands in a drawing, with its colour; clear when it is not filled.</summary>
public sealed record ColoredShape(SKPath Path, SKColor Color);

/// <summary>Takes the plain shapes out of SVG elements, in drawing order and with their places.</summary>
public static class ShapeReader
{
    /// <summary>None for an element that is no shape.</summary>
    public static SKPath? ReadPath(XElement element)
    {
        float Read(string name) => Number(element, name, 0);
        using var path = new SKPathBuilder();
        switch (element.Name.LocalName)
        {
            case "path":
                var drawn = SKPath.ParseSvgPathData((string?)element.Attribute("d") ?? "")
                    ?? throw new FormatException("its 'd' is no path");
                if ((string?)element.Attribute("fill-rule") == "evenodd")
                    drawn.FillType = SKPathFillType.EvenOdd;
                return drawn;
            case "circle":
                path.AddCircle(Read("cx"), Read("cy"), Read("r"));
                break;
            case "ellipse":
                var (radiusX, radiusY) = (Read("rx"), Read("ry"));
                path.AddOval(SKRect.Create(Read("cx") - radiusX, Read("cy") - radiusY, radiusX * 2, radiusY * 2));
                break;
            case "rect":
                // A single radius counts for both directions, as in SVG: rx="8" alone gives
                // corners of 8. Where the two differ, the larger one is used.
                var corner = MathF.Max(Read("rx"), Read("ry"));
                path.AddRoundRect(SKRect.Create(Read("x"), Read("y"), Read("width"), Read("height")), corner, corner);
                break;
            case "line":
                path.MoveTo(Read("x1"), Read("y1"));
                path.LineTo(Read("x2"), Read("y2"));
                break;
            case "polygon" or "polyline":
                // A number left without a partner is dropped: "0 0 10 0 5" gives two points.
                var places = Numbers((string?)element.Attribute("points") ?? "").Chunk(2).Where(pair => pair.Length == 2);
                path.AddPoly([.. places.Select(pair => new SKPoint(pair[0], pair[1]))], element.Name.LocalName == "polygon");
                break;
            default:
                // ReadAll skips such an element, while PageReader reports it.
                return null;
        }

        return path.Detach();
    }

    /// <summary>All shapes of a drawing; shadows and lights that are see-through are left out.</summary>
    public static IEnumerable<ColoredShape> ReadAll(XElement parent, SKMatrix? place = null, string fill = "#000")
    {
        foreach (var element in parent.Elements())
        {
            // Definitions are not drawn where they stand, and a faint group is left out with its
            // children. Opacity is tested element by element, not multiplied down through groups.
            if (element.Name.LocalName is "defs" or "clipPath" or "filter" || IsFaint(element))
                continue;
            // The element's own transform acts on its points before those of its parents.
            // PreConcat returns a new matrix, so place stays as it was for the next sibling.
            var inner = (place ?? SKMatrix.Identity).PreConcat(ReadTransform(element));
            var color = (string?)element.Attribute("fill") ?? fill;
            if (element.Name.LocalName == "g")
            {
                foreach (var shape in ReadAll(element, inner, color))
                    yield return shape;
            }
            else if (ReadPath(element) is { } path)
            {
                path.Transform(inner);
                yield return new(path, ReadColor(color));
            }
        }
    }

    /// <summary>"translate(10 20) rotate(30 5 5) scale(2) matrix(...)", the last one first.</summary>
    public static SKMatrix ReadTransform(XElement element)
    {
        var matrix = SKMatrix.Identity;
        foreach (var part in ((string?)element.Attribute("transform") ?? "").Split(')', StringSplitOptions.RemoveEmptyEntries))
        {
            var split = part.Split('(');
            // The count of numbers picks the case, so "scale(1 2 3)" throws. SVG lists a matrix by
            // columns and SKMatrix takes it by rows, hence a, c, e, b, d, f: "matrix(1 0 0 1 10
            // 20)" moves by 10 and 20.
            var step = (split[0].Trim(' ', ','), split.Length > 1 ? Numbers(split[1]) : []) switch
            {
                ("translate", [var x]) => SKMatrix.CreateTranslation(x, 0),
                ("translate", [var x, var y]) => SKMatrix.CreateTranslation(x, y),
                ("scale", [var all]) => SKMatrix.CreateScale(all, all),
                ("scale", [var x, var y]) => SKMatrix.CreateScale(x, y),
                ("rotate", [var degrees]) => SKMatrix.CreateRotationDegrees(degrees),
                ("rotate", [var degrees, var x, var y]) => SKMatrix.CreateRotationDegrees(degrees, x, y),
                ("matrix", [var a, var b, var c, var d, var e, var f]) => new(a, c, e, b, d, f, 0, 0, 1),
                _ => throw new FormatException($"'{part})' is no transform that shapes know"),
            };
            // "translate(10 0) scale(2)" takes x = 5 to 10 and then to 20; the other order would
            // give 30.
            matrix = matrix.PreConcat(step);
        }

        return matrix;
    }

    /// <summary>
    /// Commas and white space separate alike, but SVG's packed form such as "10-5" is not split and
    /// throws.
    /// </summary>
    public static float[] Numbers(string text) =>
        [.. text.Split([' ', ',', '\n', '\t', '\r'], StringSplitOptions.RemoveEmptyEntries).Select(ReadNumber)];

    /// <summary>
    /// The fallback is for a missing attribute; one that is present must hold a plain number,
    /// without a unit such as px.
    /// </summary>
    private static float Number(XElement element, string name, float otherwise) =>
        element.Attribute(name) is { } attribute ? ReadNumber(attribute.Value) : otherwise;

    private static float ReadNumber(string word) => float.TryParse(word, CultureInfo.InvariantCulture, out var number)
        ? number
        : throw new FormatException($"'{word}' is no number");

    /// <summary>Gradients and the like count as white.</summary>
    private static SKColor ReadColor(string text) =>
        text == "none" ? SKColors.Transparent : SKColor.TryParse(text, out var color) ? color : SKColors.White;

    /// <summary>
    /// 0.95 with 0.9 makes 0.855 and is left out, while 0.9 alone is kept.
    /// </summary>
    private static bool IsFaint(XElement element) => Number(element, "opacity", 1) * Number(element, "fill-opacity", 1) < 0.9f;
}
