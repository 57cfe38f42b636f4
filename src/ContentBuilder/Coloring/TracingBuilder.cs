using System.Text;
using System.Xml.Linq;
using Pelmora.ContentBuilder.Pictures;
using Pelmora.Engine.Content;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Coloring;

/// <summary>
/// Makes a picture to draw after. Its steps follow each other, and their lines are drawn in order and in the direction of the
/// child's hand, on a sheet of 1600 x 1200 and with all that a colouring page knows; the line is twice as wide as the pen:
/// <code><![CDATA[
/// <Tracing pen="15">
///   <Step color="Poppy" filled="true"> <Curve through="800 200 500 500 800 800 1100 500" /> </Step>
///   <Step> <Curve open="true" through="800 800 760 900 800 1000" /> </Step>
/// </Tracing>
/// ]]></code>
/// The drawing table shows the template, which ends with one more step that shows the whole sheet. The steps of "Kite" say the
/// lines "Kite_1", "Kite_2" and so on. Colour and filling are for the thumbnail.
/// </summary>
public sealed class TracingBuilder : IBuilder
{
    private const string SheetSize = "1600 1200";
    private const int ThumbWidth = 640;
    private const int ThumbHeight = 480;

    /// <summary>From corner to corner.</summary>
    private const string FinishLine = "M60 1140 L1540 60";

    /// <summary>
    /// A line to draw after is wider than the pen by this, so that the child's own line lies on it like a car on a road.
    /// </summary>
    private const int Verge = 14;

    public IReadOnlyList<string> Endings => [".tracing.xml"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        var tracing = source.ReadXml();
        var pen = (int?)tracing.Attribute("pen") ?? throw source.Wrong("a tracing needs a 'pen'", tracing);
        var reader = new PageReader(source);
        SKPath[][] steps =
            [.. tracing.Elements("Step").Select(step => reader.ReadInside(step).Select(shape => shape.Path).ToArray())];
        if (steps.Length == 0 || steps.Any(step => step.Length == 0))
            throw source.Wrong("a tracing needs steps with lines", tracing);

        using var thumb = DrawThumb(steps, [.. tracing.Elements("Step").Select(step => ReadLook(source, step))], pen);
        using var finish = SKPath.ParseSvgPathData(FinishLine);
        return
        [
            source.Asset(Template.Kind, Encoding.UTF8.GetBytes(MakeTemplate(source.Name, [.. steps, [finish]], pen).ToString())),
            source.Picture(thumb, "_Thumb"),
        ];
    }

    private static (ToyColor Color, bool IsFilled) ReadLook(Source source, XElement step)
    {
        var color = (string?)step.Attribute("color") ?? "Sky";
        return (ToyColor.Find(color)
            ?? throw source.Wrong($"'{color}' is no toy colour", step), (bool?)step.Attribute("filled") ?? false);
    }

    private static XElement MakeTemplate(string name, SKPath[][] steps, int pen) => new("Node",
        new XAttribute("size", SheetSize),
        // Over the paint, which brings its own paper, and under the lines of a page.
        new XElement("Canvas", new XAttribute("standsInWorld", true), new XAttribute("order", 5)),
        new XElement("TracingPage",
            new XAttribute("model", name + "_Thumb"),
            new XAttribute("steps", string.Join(", ", steps.Select((_, i) => $"#Step{i + 1}")))),
        steps.Select((lines, i) => new XElement("Node",
            new XAttribute("name", $"Step{i + 1}"),
            new XAttribute("size", SheetSize),
            new XElement("TracingStep",
                new XAttribute("words", $"{name}_{i + 1}"),
                new XAttribute("isFinish", i == steps.Length - 1),
                new XAttribute("splines", string.Join(", ", lines.Select((_, j) => $"#Line{i + 1}_{j + 1}")))),
            lines.Select((line, j) => MakeLine(line, $"{i + 1}_{j + 1}", pen, isSeen: i < steps.Length - 1)))));

    private static XElement MakeLine(SKPath line, string number, int pen, bool isSeen)
    {
        // The drawing table counts from its middle.
        using var onTable = new SKPath(line);
        onTable.Transform(SKMatrix.CreateTranslation(-LineArt.Width / 2, -LineArt.Height / 2));
        return new("Node",
            new XAttribute("name", "Line" + number),
            new XAttribute("size", SheetSize),
            new XElement("SplinePath", new XAttribute("shape", onTable.ToSvgPathData())),
            new XElement("SplineLine",
                new XAttribute("width", isSeen ? pen * 2 + Verge : 0),
                new XAttribute("dotSpacing", isSeen ? pen * 2 + Verge : 0),
                new XAttribute("catchesPointers", false)),
            new XElement("SplineController",
                new XAttribute("spline", "#Line" + number),
                new XAttribute("renderer", "#Line" + number),
                new XAttribute("tracer", "#Tracer" + number),
                new XAttribute("penSize", pen)),
            new XElement("Node",
                new XAttribute("name", "Tracer" + number),
                new XElement("SplineFollower", new XAttribute("path", "#Line" + number))));
    }

    private static SKBitmap DrawThumb(SKPath[][] steps, (ToyColor Color, bool IsFilled)[] looks, int pen)
    {
        using var sheet = new SKBitmap(LineArt.Width, LineArt.Height);
        using var canvas = new SKCanvas(sheet);
        canvas.Clear(SKColor.Parse("#FFFCF7"));
        using var line = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = pen + 14,
            StrokeCap = SKStrokeCap.Round,
            StrokeJoin = SKStrokeJoin.Round,
        };
        using var filling = new SKPaint { IsAntialias = true };
        foreach (var (step, look) in steps.Zip(looks).Where(pair => pair.Second.IsFilled))
        {
            filling.Color = look.Color.Top;
            foreach (var path in step)
                canvas.DrawPath(path, filling);
        }

        foreach (var (step, look) in steps.Zip(looks))
        {
            line.Color = look.Color.Bottom;
            foreach (var path in step)
                canvas.DrawPath(path, line);
        }

        return Scaling.Shrink(sheet, ThumbWidth, ThumbHeight);
    }
}
