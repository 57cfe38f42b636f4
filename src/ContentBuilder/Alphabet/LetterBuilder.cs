using System.Numerics;
using System.Text;
using System.Xml.Linq;
using Pelmora.ContentBuilder.Pictures;
using Pelmora.ContentBuilder.ShapeToys;
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.Alphabet;

/// <summary>
/// Makes a character of the spelling game, pictures and template, of its strokes:
/// <c>&lt;Letter name="Letter_T" shows="T" color="Sky" from="M0 -290 V290 M-240 -290 H240" /&gt;</c>. Each "M" sets the pen
/// down anew. One without a colour is a sign, which a child neither places nor sprays.
/// </summary>
public sealed class LetterBuilder : IBuilder
{
    /// <summary>The guide stops a point or two short of its end, which does not show when they lie close together.</summary>
    private const int PointsPerStroke = 48;

    /// <summary>The guide draws this far in its usual time, and takes longer for more.</summary>
    private const float UsualStrokeLength = 700;

    public IReadOnlyList<string> Endings => [".letter"];
    public IReadOnlyList<string> Settings => ["shows", "color"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        var form = LetterForm.Read(source.Setting("from")) ?? throw source.Wrong("its strokes are no path");
        var image = Keep(source, LetterPictures.Balloon(form), "_Image");
        if (source.Setting("color") is not { Length: > 0 } name)
            return [image, Write(source, form, image, image, image, isSign: true)];
        var color = ToyColor.Find(name) ?? throw source.Wrong($"no colour '{name}'");
        var (card, tile) =
            (Keep(source, LetterPictures.Card(form), "_Card"), Keep(source, LetterPictures.Tile(form, color), "_Tile"));
        return [image, card, tile, Write(source, form, image, card, tile, isSign: false)];
    }

    private static AssetFile Keep(Source source, Sheet sheet, string nameEnding)
    {
        using (sheet)
            return source.Picture(sheet.Bitmap, nameEnding);
    }

    private static AssetFile Write(Source source, LetterForm form, AssetFile image, AssetFile card, AssetFile tile, bool isSign)
    {
        XElement[] strokes = isSign ? [] : [.. form.Strokes().Select((curves, index) => Stroke($"Stroke{index + 1}", curves))];
        var template = Node(
            source.Name,
            Element(
                "LettersObject", ("letter", source.Setting("shows")), ("letterImage", image.Name), ("letterCard", card.Name),
                ("doColor", !isSign), ("card", "#Card"), ("hitArea", "#Shape"), ("stepPaths", References(strokes))),
            Node("Card", Element("Sprite", ("picture", tile.Name), ("size", Write(new(LetterForm.Size))))),
            Node("Shape",
                Element("FlatPolygon", ("enabled", false), ("points", string.Join(", ", form.Outline().Select(Write))))),
            strokes);
        return source.Asset(Template.Kind, Encoding.UTF8.GetBytes(template.ToString()));
    }

    private static XElement Stroke(string name, List<Vector2[]> curves)
    {
        XElement[] groups = [.. curves.Select((points, index) => Curve($"{name}Curve{index + 1}", points))];
        var length = curves.Sum(points => Vector2.Distance(points[0], points[3]));
        var display = Element(
            "BezierPathDisplay", ("pathGrps", References(groups)), ("pathSegments", PointsPerStroke / curves.Count),
            ("animateTimeScale", Math.Clamp(2 - length / UsualStrokeLength, 0, 1.4f)));
        return Node(name, display, groups);
    }

    private static XElement Curve(string name, Vector2[] points)
    {
        XElement[] nodes =
            [.. points.Select((point, index) => Node($"{name}Point{index + 1}", new XAttribute("position", Write(point))))];
        return Node(name, Element("BezierPathGroup", ("points", References(nodes))), nodes);
    }

    private static string References(XElement[] nodes) =>
        string.Join(", ", nodes.Select(node => $"#{(string?)node.Attribute("name")}"));

    private static string Write(Vector2 point) => FormattableString.Invariant($"{point.X:0.#} {point.Y:0.#}");

    private static XElement Node(string name, params object[] content) => new("Node", new XAttribute("name", name), content);

    private static XElement Element(string name, params (string Name, object Value)[] settings) =>
        new(name, settings.Select(setting => new XAttribute(setting.Name, setting.Value)));
}
