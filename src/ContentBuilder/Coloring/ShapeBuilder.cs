using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.Coloring;

/// <summary>Shapes only serve the pages that place them.</summary>
public sealed class ShapeBuilder : IBuilder
{
    public IReadOnlyList<string> Endings => [".shape.svg"];

    public IEnumerable<AssetFile> Build(Source source) =>
        PageReader.ReadOwn(source.ReadXml()).Count > 0 ? [] : throw source.Wrong("there are no shapes in it");
}
