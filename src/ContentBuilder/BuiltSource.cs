using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder;

/// <summary>What came out of a source: the names at once, the bytes only for who packs them.</summary>
/// <param name="Key">stands for all of it</param>
public sealed record BuiltSource(
    string Key, IReadOnlyList<(string Kind, string Name)> Assets, Func<IReadOnlyList<AssetFile>> Load)
{
    public static BuiltSource Of(string key, IReadOnlyList<AssetFile> assets) =>
        new(key, [.. assets.Select(asset => (asset.Kind, asset.Name))], () => assets);

    /// <summary>The result of an earlier build.</summary>
    public static BuiltSource In(string key, string path)
    {
        using var bundle = Bundle.Open(path, key);
        return new(key, [.. bundle.Entries.Select(entry => (entry.Kind, entry.Name))], () =>
        {
            using var again = Bundle.Open(path, key);
            // Whoever makes something else of them finds the bundle closed, and could not read them once more.
            return [.. again.Entries.Select(
                entry => new AssetFile(entry.Kind, entry.Name, entry.Source, again.Read(entry).Bytes))];
        });
    }

    /// <summary>The same, under the path that its source has now.</summary>
    public BuiltSource From(Source source) =>
        new(BuildCache.HashOf([Key, source.Path]), Assets,
            () => [.. Load().Select(asset => asset with { Source = source.Path })]);
}
