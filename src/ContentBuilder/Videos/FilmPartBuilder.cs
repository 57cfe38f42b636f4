using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.Videos;

/// <summary>Sets, props and spoken lines only serve the films that use them, and are checked there.</summary>
public sealed class FilmPartBuilder : IBuilder
{
    public IReadOnlyList<string> Endings => [".set", ".props", ".said.opus"];
    public bool KeepsResults => false;

    public IEnumerable<AssetFile> Build(Source source) => [];
}
