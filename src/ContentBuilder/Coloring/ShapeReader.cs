using System.Globalization;
using System.Xml.Linq;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Coloring;

/// <summary>A shape as it stands in a drawing, with its colour; clear when it is not filled.</summary>
public sealed record ColoredShape(SKPath Path, SKColor Color, XElement Element);

/// <summary>Takes the plain shapes out of SVG elements, in drawing order and with their places.</summary>
public static class ShapeReader
{
    /// <summary>None for an element that is no shape.</summary>
    public static SKPath? ReadPath(XElement element)
    {
        float Number(string name) => float.TryParse((string?)element.Attribute(name), CultureInfo.InvariantCulture, out var number) ? number : 0;
        using var path = new SKPathBuilder();
        switch (element.Name.LocalName)
        {
            case "path":
                var read = SKPath.ParseSvgPathData((string?)element.Attribute("d") ?? "") ?? throw new FormatException("its 'd' is no path");
                if ((string?)element.Attribute("fill-rule") == "evenodd")
                    read.FillType = SKPathFillType.EvenOdd;
                return read;
            case "circle":
                path.AddCircle(Number("cx"), Number("cy"), Number("r"));
                break;
            case "ellipse":
                path.AddOval(SKRect.Create(Number("cx") - Number("rx"), Number("cy") - Number("ry"), Number("rx") * 2, Number("ry") * 2));
                break;
            case "rect":
                var (roundX, roundY) = (MathF.Max(Number("rx"), Number("ry")), element.Attribute("ry") == null ? Number("rx") : Number("ry"));
                path.AddRoundRect(SKRect.Create(Number("x"), Number("y"), Number("width"), Number("height")), roundX, roundY);
                break;
            case "line":
                path.MoveTo(Number("x1"), Number("y1"));
                path.LineTo(Number("x2"), Number("y2"));
                break;
            case "polygon" or "polyline":
                var numbers = Numbers((string?)element.Attribute("points") ?? "");
                path.AddPoly([.. numbers.Chunk(2).Where(pair => pair.Length == 2).Select(pair => new SKPoint(pair[0], pair[1]))], element.Name.LocalName == "polygon");
                break;
            default:
                return null;
        }

        return path.Detach();
    }

    /// <summary>All shapes of a drawing; shadows and lights that are see-through are left out.</summary>
    public static IEnumerable<ColoredShape> ReadAll(XElement parent, SKMatrix? place = null, string fill = "#000")
    {
        foreach (var element in parent.Elements().Where(element => element.Name.LocalName is not ("defs" or "clipPath" or "filter")))
        {
            var inner = (place ?? SKMatrix.Identity).PreConcat(ReadTransform(element));
            var color = (string?)element.Attribute("fill") ?? fill;
            if (IsFaint(element))
                continue;
            if (element.Name.LocalName == "g")
            {
                foreach (var shape in ReadAll(element, inner, color))
                    yield return shape;
            }
            else if (ReadPath(element) is { } path)
            {
                path.Transform(inner);
                yield return new(path, color == "none" ? SKColors.Transparent : SKColor.TryParse(color, out var parsed) ? parsed : SKColors.White, element);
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
            matrix = matrix.PreConcat(step);
        }

        return matrix;
    }

    public static float[] Numbers(string text) => [.. text
        .Split([' ', ',', '\n', '\t', '\r'], StringSplitOptions.RemoveEmptyEntries)
        .Select(word => float.TryParse(word, CultureInfo.InvariantCulture, out var number) ? number : throw new FormatException($"'{word}' is no number"))];

    private static bool IsFaint(XElement element) =>
        new[] { "opacity", "fill-opacity" }.Any(name => float.TryParse((string?)element.Attribute(name), CultureInfo.InvariantCulture, out var share) && share < 0.9f);
}
