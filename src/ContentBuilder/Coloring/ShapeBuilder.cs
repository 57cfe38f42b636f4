using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.Coloring;

/// <summary>Shapes only serve the pages that place them.</summary>
public sealed class ShapeBuilder : IBuilder
{
    public IReadOnlyList<string> Endings => [".shape.xml"];

    public IEnumerable<AssetFile> Build(Source source) =>
        new PageReader(source).Read().Count > 0 ? [] : throw source.Wrong("there are no shapes in it");
}
