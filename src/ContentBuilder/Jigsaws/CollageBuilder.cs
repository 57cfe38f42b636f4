using System.Xml.Linq;
using Pelmora.ContentBuilder.Pictures;
using Pelmora.Engine.Content;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Jigsaws;

/// <summary>
/// Makes one picture of a drawing and the pack pictures that are stuck on top of it, each by its middle:
/// <c>&lt;Place from="pack:fox" x="300" y="500" size="280" turn="-8" flip="true" /&gt;</c>.
/// </summary>
public sealed class CollageBuilder : IBuilder
{
    public IReadOnlyList<string> Endings => [".collage.svg"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        var svg = source.ReadXml();
        XElement[] places = [.. svg.Elements(svg.Name.Namespace + "Place")];
        places.Remove();
        using var ground = SvgDrawing.Read(source, svg.ToString());
        using var picture = ground.Draw((int)ground.Width, (int)ground.Height);
        using var canvas = new SKCanvas(picture);
        foreach (var place in places)
        {
            var from = (string?)place.Attribute("from") ?? throw source.Wrong("'from' is missing", place);
            using var figure = SvgDrawing.Read(source, source.ReadText(from, place), isPack: true);
            using var kept = new SKAutoCanvasRestore(canvas);
            var half = Number(place, "size") / 2;
            canvas.Translate(Number(place, "x"), Number(place, "y"));
            canvas.RotateDegrees(Number(place, "turn"));
            canvas.Scale((bool?)place.Attribute("flip") == true ? -1 : 1, 1);
            figure.DrawInto(canvas, new(-half, -half, half, half));
        }

        return [source.Picture(picture)];
    }

    private static float Number(XElement place, string name) => (float?)place.Attribute(name) ?? 0;
}
