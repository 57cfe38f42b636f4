using System.Globalization;
using System.Text;
using System.Xml.Linq;
using Pelmora.ContentBuilder.Fonts;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;

namespace Pelmora.ContentBuilder.Models;

/// <summary>
/// Makes toys out of short texts: the model under its name; a lighter one ending in "-SD" for slow machines, and a coarse
/// one ending in "-LD" for when they show it small; when the text wants it, a finer one ending in "-HD" for portraits; all
/// of them once more for each further wearer of a part, such as "Ears/Bear"; and a material for each colour, such as
/// "Tree-leaf".
/// </summary>
public sealed class ModelBuilder : IBuilder
{
    private const string LetterFont = "pack:@fontsource/fredoka/files/fredoka-latin-700-normal.woff";

    public IReadOnlyList<string> Endings => [".clay"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        var surroundings = new ClaySurroundings(
            name => source.ReadText(name + ".clay"),
            () => WebFont.Open(source.Read(LetterFont).Span));
        var model = ClayReader.Read(source.Text, source.Path, surroundings);
        var fitted = model.Wearers.SelectMany(wearer =>
            Sculpt(ClayReader.Read(source.Text, source.Path, surroundings, wearer), $"{source.Name}/{wearer}"));
        var meshes = Sculpt(model, source.Name).Concat(fitted).Select(mesh =>
            new AssetFile(Mesh.Kind, mesh.Name, source.Path, mesh.Write()));
        // Colours that a model has from others are theirs to make.
        var materials = model.Colors.Where(color => color.Material == $"{source.Name}-{color.Name}").Concat(model.Looks)
            .Select(color => model.IsDyed ? color with { Top = "#FFFFFF" } : color).Select(color =>
                new AssetFile(Material.Kind, color.Material, source.Path, Encoding.UTF8.GetBytes(MaterialOf(color).ToString())));
        return [.. meshes, .. materials];
    }

    private static IEnumerable<Mesh> Sculpt(ClayModel model, string name)
    {
        yield return new Sculpture(model, model.Detail).MakeMesh(name, tolerance: 0.0012f, fineness: 1);
        var light = new Sculpture(model, (int)(model.Detail * 0.65f));
        yield return light.MakeMesh(name + "-SD", tolerance: 0.007f, fineness: 0.6f);
        yield return light.MakeMesh(name + "-LD", tolerance: 0.009f, fineness: 0.45f, isSketch: true);
        if (model.PortraitDetail > 0)
            yield return new Sculpture(model, model.PortraitDetail).MakeMesh(name + "-HD", tolerance: 0.0003f, fineness: 2);
    }

    private static XElement MaterialOf(ClayColor color)
    {
        var material = new XElement("Material", new XAttribute("shader", color.Shader), new XAttribute("_Color", color.Top));
        if (color.Bottom.Length > 0)
            material.SetAttributeValue("_LowColor", color.Bottom);
        if (color.Gloss > 0)
            material.SetAttributeValue("_Gloss", color.Gloss.ToString(CultureInfo.InvariantCulture));
        return material;
    }
}
