using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder;

/// <summary>Makes assets out of the sources with certain endings. Several threads use one builder at once.</summary>
public interface IBuilder
{
    /// <summary>
    /// Such as ".svg"; the longest that fits a file decides. An entry of a folder file ends like its element: ".picture".
    /// </summary>
    IReadOnlyList<string> Endings { get; }

    /// <summary>The settings that it reads from folder files.</summary>
    IReadOnlyList<string> Settings => [];

    /// <summary>Keeps the result until the source or the builder's code changes. Not worth it for plain copies.</summary>
    bool KeepsResults => true;

    /// <summary>May read other files through the source only: so their changes are noticed too.</summary>
    IEnumerable<AssetFile> Build(Source source);
}
