/*
 * Turns a collage source into a single picture asset, which is made before the drawn picture is
 * disposed at the end of Build.
 */
using Pelmora.ContentBuilder.Pictures;
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.Jigsaws;

/// <summary>Makes one picture of a <see cref="Collage"/>.</summary>
public sealed class CollageBuilder : IBuilder
{
    public IReadOnlyList<string> Endings => [".collage.svg"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        using var picture = Collage.Draw(source);
        return [source.Picture(picture)];
    }
}
