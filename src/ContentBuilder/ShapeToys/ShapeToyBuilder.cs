/*
 * Turns a toy's XML into a template, a state machine, a skeleton and pictures. Build lets
 * PieceReader read the pieces, and one ToyAssembly then writes both the template and the skeleton
 * lines from them. Vinyl and Outline draw only the pieces that have lumps. The results are tied
 * together by name: the state machine plays the clip "alive" that Figure writes, and the pictures
 * take their endings from ToyAssembly.
 */
using System.Globalization;
using System.Text;
using System.Xml;
using System.Xml.Linq;
using Pelmora.Engine.Animation;
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.ShapeToys;

/// <summary>Makes a toy of the shapes game out of one file: its pictures, its outlines, its figure and its template.</summary>
public sealed class ShapeToyBuilder : IBuilder
{
    public IReadOnlyList<string> Endings => [".toy.xml"];
    public IReadOnlyList<string> Settings => ["size"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        var toy = source.ReadXml();
        var pieces = new PieceReader(source).Read(toy);
        if (!float.TryParse(source.Setting("size"), CultureInfo.InvariantCulture, out var picturePixels))
            throw source.Wrong("the folder gives its pictures no 'size'");
        var assembly = new ToyAssembly(source, pieces, picturePixels);
        // The last word of the name picks the sounds; a name without '_' is taken whole.
        var template = assembly.Template(source.Name.Split('_')[^1], (string?)toy.Attribute("leaves") == "true");
        var machine = $"""
            <StateMachine clips="{source.Name}">
              <Trigger name="Play" />
              <State name="Waiting"><To state="Alive" when="Play" fade="0" /></State>
              <State name="Alive" clip="alive" />
            </StateMachine>
            """;
        return
        [
            Text(source, Template.Kind, template.ToString()), Text(source, StateMachine.Kind, machine),
            Figure(source, toy, assembly),
            .. pieces.Where(piece => piece.Lumps.Count > 0).SelectMany(piece => Pictures(source, piece, pieces)),
        ];
    }

    private static AssetFile[] Pictures(Source source, Piece piece, IEnumerable<Piece> all)
    {
        using var filled = Vinyl.Draw(piece.Lumps);
        var picture = filled.ToPicture(source, ToyAssembly.PictureEnding(piece), piece.Joint);
        if (piece.Kind != PieceKind.Part)
            return picture;
        var face = all.Where(other => other.Part == piece && other.Kind is PieceKind.Eye or PieceKind.Mouth);
        // The first lump alone gives the outline. It hangs on the part's place and not on its
        // joint, because PartNode puts the outline's node there.
        using var empty = Outline.Draw(source, piece.Lumps[0].Path, face);
        return [.. picture, .. empty.ToPicture(source, ToyAssembly.OutlineEnding(piece), piece.Place.At)];
    }

    private static AssetFile Figure(Source source, XElement toy, ToyAssembly assembly)
    {
        var moves = toy.Element("Moves") ?? throw source.Wrong("a toy wants 'Moves'", toy);
        var seconds = (string?)moves.Attribute("seconds");
        // The movements keep their lines, so that a fault in them is told where it stands.
        var clip = new string('\n', ((IXmlLineInfo)moves).LineNumber - 1) + $"clip alive {seconds}{moves.Value}";
        var figure =
            Text(source, SkeletonContent.Kind, string.Join('\n', [clip, $"event End at {seconds}", .. assembly.Skeleton()]));
        try
        {
            // Read serves as a check here. Its result is dropped, and a ClipFault is told as a
            // fault of the toy's file.
            SkeletonContent.Read(figure);
            return figure;
        }
        catch (ClipFault fault)
        {
            throw source.Wrong(fault.Reason, fault.Line);
        }
    }

    private static AssetFile Text(Source source, string kind, string text) => source.Asset(kind, Encoding.UTF8.GetBytes(text));
}
