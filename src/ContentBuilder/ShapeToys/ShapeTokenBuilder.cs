using Pelmora.Engine.Content;
using SkiaSharp;

namespace Pelmora.ContentBuilder.ShapeToys;

/// <summary>
/// Makes the white picture of a shape that children drag: <c>&lt;ShapeToken name="Shapes_Oval" from="Oval" /&gt;</c>. The landing
/// places of the toys stretch exactly this picture onto their outlines. A shape of which no toy is made is made from an SVG path.
/// </summary>
public sealed class ShapeTokenBuilder : IBuilder
{
    public IReadOnlyList<string> Endings => [".shapetoken"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        var from = source.Setting("from");
        using var form = PlainShape.Find(from)?.Path() ?? SKPath.ParseSvgPathData(from)
            ?? throw source.Wrong($"no shape '{from}'");
        using var sheet = Vinyl.DrawWithoutShadow(new(form, new(SKColors.White, SKColors.White, SKColors.White), []));
        return sheet.ToPicture(source, "", default);
    }
}
