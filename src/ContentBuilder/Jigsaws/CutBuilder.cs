/*
 * Turns one edge line into a whole jigsaw cut: four pictures for each piece and one template that
 * puts them together. Cut supplies the outlines in board pixels, and Build centres each on the
 * middle of its bounds, draws it on a fresh sheet per kind and writes its node with Piece. Group
 * then wraps the nodes into the template. Pictures and template meet only through names such as
 * "_Shape0", so the kinds in Build and the names in Piece must change together.
 */
using System.Globalization;
using System.Numerics;
using System.Text;
using Pelmora.ContentBuilder.ShapeToys;
using Pelmora.Engine.Content;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Jigsaws;

/// <summary>
/// Makes a cut of the jigsaw, template and pictures, of the line that runs between its pieces:
/// <c>&lt;Cut name="PuzzleCutZigzag" lean="20" from="M0 0 L25 10 L75 -10 L100 0" /&gt;</c>.
/// </summary>
public sealed class CutBuilder : IBuilder
{
    /// <summary>
    /// Board pixels to one unit of the template: a piece whose middle is at 150 -200 gets the
    /// position 1.5 -2.
    /// </summary>
    private const float PerUnit = 100;
    /// <summary>
    /// Strokes and blurs reach beyond the bounds of the path, the outline of width 6 by 3 pixels
    /// even without a blur.
    /// </summary>
    private const float Margin = 24;

    private static readonly SKColor Ink = new(0x5B, 0x3A, 0x8C);

    public IReadOnlyList<string> Endings => [".cut"];
    public IReadOnlyList<string> Settings => ["lean"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        using var edge = SKPath.ParseSvgPathData(source.Setting("from")) ?? throw source.Wrong("its edge is no path");
        // Read without regard to the machine's language, so that "0.5" means the same everywhere;
        // a cut without the setting gets 0.
        if (!float.TryParse(source.Setting("lean", "0"), CultureInfo.InvariantCulture, out var lean))
            throw source.Wrong("'lean' is no number");

        List<AssetFile> assets = [];
        List<string> pieces = [];
        // The index runs along the rows from the left, starting at the bottom since y goes up: 0
        // to 2 are the lower pieces, 3 to 5 the upper ones.
        foreach (var (index, outline) in new Cut(edge, lean).Outlines().Index())
        {
            // The middle of the bounding box, not the centre of mass. The pictures and the node of
            // the piece both use it, or they would not lie on each other.
            var middle = (outline.Aggregate(Vector2.Min) + outline.Aggregate(Vector2.Max)) / 2;
            using var builder = new SKPathBuilder();
            builder.AddPoly(Array.ConvertAll(outline, point => new SKPoint(point.X, point.Y)), true);
            using var path = builder.Detach();
            foreach (var (kind, draw) in new (string, Action<Sheet, SKPath>)[] { ("Shape", Shape), ("Shading", Shading),
                ("Shadow", Shadow), ("Outline", Outline) })
            {
                using var sheet = new Sheet(path.Bounds, Margin);
                draw(sheet, path);
                assets.AddRange(sheet.ToPicture(source, $"_{kind}{index}", middle));
            }

            pieces.Add(Piece(source.Name, index, middle, outline));
        }

        return [.. assets, source.Asset(Template.Kind, Encoding.UTF8.GetBytes(Group(pieces)))];
    }

    /// <summary>
    /// The template uses this picture twice: as a sprite, and as the mask that paper and image are
    /// shown inside.
    /// </summary>
    private static void Shape(Sheet sheet, SKPath path) => sheet.Fill(path, SKColors.White);

    private static void Shadow(Sheet sheet, SKPath path) => sheet.Fill(path, Ink.WithAlpha(110), blur: 7);

    private static void Outline(Sheet sheet, SKPath path) => Stroke(sheet, path, new(0x8E, 0x6F, 0xD0), width: 6);

    /// <summary>The pressed edge of cardboard. The line around it also hides the steps of the mask.</summary>
    private static void Shading(Sheet sheet, SKPath path)
    {
        // Clip and shifts end with this block, so that the last stroke lies on the true outline
        // and may reach outside it.
        using (new SKAutoCanvasRestore(sheet.Canvas))
        {
            sheet.Canvas.ClipPath(path, antialias: true);
            sheet.Canvas.Translate(4, -5);
            Stroke(sheet, path, SKColors.White.WithAlpha(170), width: 7, blur: 2);
            // Shifts add up: the dark stroke lies at 4 - 7 = -3 and -5 + 9 = 4 from the path, on
            // the opposite side of the light one. The clip stays where it was set.
            sheet.Canvas.Translate(-7, 9);
            Stroke(sheet, path, Ink.WithAlpha(70), width: 9, blur: 3);
        }

        Stroke(sheet, path, Ink, width: 4);
    }

    private static void Stroke(Sheet sheet, SKPath path, SKColor color, float width, float blur = 0)
    {
        using var pen = new SKPaint { Style = SKPaintStyle.Stroke, StrokeWidth = width, StrokeJoin = SKStrokeJoin.Round };
        // The stroke becomes a path of its own, so that Sheet.Fill can draw lines and areas alike,
        // with the same blur.
        using var line = pen.GetFillPath(path);
        sheet.Fill(line, color, blur);
    }

    /// <summary>The board's mask keeps a tall picture from reaching over the frame.</summary>
    private static string Group(List<string> pieces) => $"""
        <Node>
          <PuzzleGroup image="#Faint" pieces="{string.Join(", ", pieces.Select((_, index) => $"#Piece{index}"))}" />
          <Node name="Board">
            <SortingGroup order="1" />
            <Node><SpriteMask picture="PuzzlePaper" /></Node>
            <Node name="Faint"><Sprite masking="Inside" /></Node>
          </Node>
          {string.Concat(pieces)}
        </Node>
        """;

    /// <summary>Its paper shows where a picture is clear, as around a pet, or too low for the board.</summary>
    private static string Piece(string cut, int index, Vector2 middle, Vector2[] outline) => $"""
        <Node name="Piece{index}" position="{ToyAssembly.Write(middle / PerUnit)} 0">
          <PuzzlePiece image="#Image{index}" shape="#Shape{index}" shading="#Shading{index}" shadow="#Shadow{index}" slot="#Slot{index}"
            colliderRef="#Piece{index}" />
          <SortingGroup order="10" />
          <FlatPolygon enabled="false" points="{string.Join(", ", outline.Select(point => ToyAssembly.Write((point - middle) / PerUnit)))}" />
          <Node name="Shadow{index}" position="0.08 -0.2 0"><Sprite picture="{cut}_Shadow{index}" enabled="false" /></Node>
          <Node name="Shape{index}"><Sprite picture="{cut}_Shape{index}" order="1" /><SpriteMask picture="{cut}_Shape{index}" /></Node>
          <Node position="{ToyAssembly.Write(-middle / PerUnit)} 0"><Sprite picture="PuzzlePaper" masking="Inside" order="2" /></Node>
          <Node name="Image{index}"><Sprite masking="Inside" order="3" /></Node>
          <Node name="Shading{index}"><Sprite picture="{cut}_Shading{index}" order="4" /></Node>
          <Node name="Slot{index}">
            <PuzzleSlot outline="#Slot{index}" colliderRef="#Slot{index}" />
            <Sprite picture="{cut}_Outline{index}" order="2" />
            <FlatPolygon />
          </Node>
        </Node>
        """;
}
