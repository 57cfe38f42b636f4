/*
 * Writes one list of pieces in two forms: skeleton lines in the toy's own measures, and a template
 * whose lengths are divided by PerUnit. Nodes and pictures are found by name, so whoever names a
 * thing and whoever refers to it must use the same helper, ShapeToyBuilder included. The place of
 * a piece in the list is also its drawing order in the template. Skeleton is an iterator, so a
 * missing holder or a circle of holders is told only when its lines are read.
 */
using System.Globalization;
using System.Numerics;
using System.Xml.Linq;

namespace Pelmora.ContentBuilder.ShapeToys;

/// <summary>
/// Puts the same pieces together twice: as the parts that a child fills, and as the figure that then comes alive.
/// </summary>
/// <param name="picturePixels">the width of the folder's square pictures</param>
internal sealed class ToyAssembly(Source source, IReadOnlyList<Piece> pieces, float picturePixels)
{
    private const float PerUnit = 100;

    /// <summary>Small fingers let go just outside the shape they aim at.</summary>
    private const float Leeway = 25;

    /// <summary>Below the shapes that are dragged over it.</summary>
    private const int Order = 10;

    private IEnumerable<Piece> Parts => pieces.Where(piece => piece.Kind == PieceKind.Part);

    public static string Write(Vector2 pair) => $"{Write(pair.X)} {Write(pair.Y)}";

    public static string PictureEnding(Piece piece) => "_" + piece.Name;

    public static string OutlineEnding(Piece part) => $"_{part.Name}_outlines";

    /// <summary>The lines of a flat skeleton, without movements.</summary>
    public IEnumerable<string> Skeleton()
    {
        // A holder's bone comes before the bones on it; pieces of equal depth keep the order of
        // the list.
        foreach (var piece in pieces.OrderBy(piece => DepthOf(piece)))
        {
            yield return piece.On == ""
                ? $"bone {piece.Name}"
                : $"bone {piece.Name} on {piece.On} at {Write(piece.Joint - HolderOf(piece).Joint)}";
        }

        foreach (var piece in pieces.Where(IsSeen))
        {
            var slot = $"slot {piece.Name} on {piece.Name} {PictureOf(piece)}";
            var place = $"at {Write(piece.Place.At - piece.Joint)} turn {Write(piece.Place.TurnDegrees)}";
            // A drawn picture has its pivot on the joint already and needs no place. A named one
            // does, and its size is a ratio: a width of 128 from pictures of 256 pixels gives 0.5.
            yield return piece.Picture == "" ? slot : $"{slot} {place} size {Write(piece.PictureWidth / picturePixels)}";
        }
    }

    public XElement Template(string toy, bool leaves) => Element(
        "Node", [],
        Element("SortingGroup", [("order", Order)]),
        Element(
            "ShapesObject",
            [
                ("animateOffScreen", leaves), ("completeSFX", "Shapes_Solution_" + toy), ("shapeObjSound", "Shapes_Obj_" + toy),
                ("figureAnimator", "#Figure"), ("figureMesh", "#Figure"),
            ],
            new XElement("Parts", Parts.Select(PartRecord))),
        Element(
            "Node", [("name", "Figure")],
            Element("Skeleton",
                [("content", source.Name), ("enabled", false), ("happened", $"#{source.Name}.OnAnimationComplete")]),
            Element("Animator", [("machine", source.Name)])),
        // Not below the figure, which steps aside for a moment while they are still to be seen.
        Element("Node", [("name", "Parts")], Parts.Select(PartNode)));

    /// <summary>
    /// The names behind '#' must be those that PartNode and SpriteNode give their nodes. The part
    /// itself leads the list, before its trims.
    /// </summary>
    private XElement PartRecord(Piece part) => Element(
        "Part",
        [
            ("shape", part.Shape!.Name),
            ("parts", string.Join(", ", TrimsOf(part).Prepend(part).Select(piece => "#" + piece.Name))),
            ("shapePos", $"#{part.Name}/{part.Shape.TokenPicture}"),
            ("outline", "#" + OutlineName(part)), ("colliderRef", "#" + OutlineName(part)),
        ]);

    private XElement PartNode(Piece part)
    {
        var shape = part.Shape!;
        // The offset is taken out of the place, since the outline's node already stands there; the
        // turn stays in.
        var corners = (part.Place with { At = default }).Matrix.MapPoints(shape.Corners(Leeway))
            .Select(corner => Write(new Vector2(corner.X, corner.Y) / PerUnit));
        var outline = source.Name + OutlineEnding(part);
        // A rectangle of 100 by 200 lies across its token of 220 by 125, so its sides are swapped:
        // 200/220 and 100/125 give a stretch of 0.9091 by 0.8, and the node turns by 90 degrees
        // more.
        var stretch = (shape.LiesAcrossToken ? new(shape.Size.Y, shape.Size.X) : shape.Size) / shape.Token.Size;
        var middle = ("position", Write((part.Place.At - part.Joint) / PerUnit));
        var node = SpriteNode(part, default);
        // The token's order is one above that of the last piece, as OrderOf ends at Count - 1.
        // Trims are children of this node, so they are placed from the part's joint.
        node.Add(
            Element(
                "Node", [("name", OutlineName(part)), middle],
                Element("Sprite", [("picture", outline), ("materials", "ShapeOutline"), ("color", "2F86E6"), OrderOf(part)]),
                Element("FlatPolygon", [("points", string.Join(", ", corners))])),
            Element(
                "Node",
                [
                    ("name", shape.TokenPicture), ("active", false), middle, ("scale", Write(stretch)),
                    ("rotation", Write(part.Place.TurnDegrees + (shape.LiesAcrossToken ? 90 : 0))),
                ],
                Element("Sprite", [("picture", shape.TokenPicture), ("color", "FFFFFF80"), ("order", pieces.Count)])),
            TrimsOf(part).Select(trim => SpriteNode(trim, part.Joint)));
        return node;
    }

    private XElement SpriteNode(Piece piece, Vector2 origin)
    {
        var sprite = Element("Sprite", [("picture", PictureOf(piece)), ("enabled", false), OrderOf(piece)]);
        // A drawn piece stands at its joint and gets no turn, while a named picture takes its
        // place, turn and width from the piece.
        if (piece.Picture == "")
            return Element("Node", [("name", piece.Name), ("position", Write((piece.Joint - origin) / PerUnit))], sprite);
        sprite.SetAttributeValue("size", Write(piece.PictureWidth / PerUnit));
        var place = Write((piece.Place.At - origin) / PerUnit);
        return Element("Node", [("name", piece.Name), ("position", place), ("rotation", Write(piece.Place.TurnDegrees))], sprite);
    }

    /// <summary>
    /// A chain without a circle has at most Count - 1 steps, so reaching Count proves that a piece
    /// hangs on itself. An eye on a head on a body has depth 2.
    /// </summary>
    private int DepthOf(Piece piece, int below = 0) => piece.On == "" ? below
        : below < pieces.Count ? DepthOf(HolderOf(piece), below + 1)
        : throw source.Wrong($"'{piece.Name}' hangs on itself", piece.Line);

    private Piece HolderOf(Piece piece) =>
        pieces.FirstOrDefault(other => other.Name == piece.On) ?? throw source.Wrong($"no piece '{piece.On}'", piece.Line);

    private IEnumerable<Piece> TrimsOf(Piece part) => pieces.Where(piece => piece.Part == part && IsSeen(piece));

    private string PictureOf(Piece piece) => piece.Picture == "" ? source.Name + PictureEnding(piece) : piece.Picture;

    private (string, object) OrderOf(Piece piece) => ("order", pieces.TakeWhile(other => other != piece).Count());

    /// <summary>
    /// A piece with neither lumps nor a picture still gets a bone, but no slot, and is no trim.
    /// </summary>
    private static bool IsSeen(Piece piece) => piece.Lumps.Count > 0 || piece.Picture != "";

    private static string OutlineName(Piece part) => $"{part.Name}_{part.Shape!.Name}_outlines";

    /// <summary>
    /// At most four decimals and always a point, whatever the culture of the machine: 0.90909
    /// becomes "0.9091".
    /// </summary>
    private static string Write(float number) => number.ToString("0.####", CultureInfo.InvariantCulture);

    private static XElement Element(string name, (string Name, object Value)[] settings, params object[] content) =>
        new(name, settings.Select(setting => new XAttribute(setting.Name, setting.Value)), content);
}
