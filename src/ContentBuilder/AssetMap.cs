using System.Text.Json;
using Pelmora.ContentBuilder.Sounds;
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder;

/// <summary>The map from each asset, by name and type, to the bundle that holds it.</summary>
public static class AssetMap
{
    /// <summary>Some kinds can be asked for as several types: a picture is a texture too.</summary>
    private static readonly ILookup<string, string> TypesByKind = typeof(Bundle).Assembly.GetTypes()
        .Where(type => type is { IsClass: true, IsAbstract: false } && Assets.IsAsset(type))
        .Select(type => (Kind: (string)type.GetProperty("Kind")!.GetValue(null)!, Name: type.FullName!))
        .Append((Kind: SoundItem.Kind, Name: SoundItem.GameType))
        .ToLookup(type => type.Kind, type => type.Name);

    public static BuiltBundle MakeBundle(IReadOnlyList<BuiltBundle> bundles)
    {
        var map = new
        {
            m_assetToBundleList = bundles
                .SelectMany(bundle => bundle.Sources, (bundle, source) => (bundle.Name, source.Assets))
                .SelectMany(bundle => bundle.Assets.Where(IsAskedFor),
                    (bundle, asset) => (Bundle: bundle.Name, asset.Kind, asset.Name))
                .SelectMany(asset => TypesByKind[asset.Kind], (asset, type) => new
                {
                    m_assetKey = new { m_assetName = asset.Name, m_typeName = type },
                    m_bundle = asset.Bundle,
                })
                .ToArray(),
        };
        var bytes = JsonSerializer.SerializeToUtf8Bytes(map);
        var file = new AssetFile(TextAsset.Kind, BundleManifest.MapName, "the builder's map", bytes);
        return new(BundleManifest.MapBundle, [BuiltSource.Of(BuildCache.HashOf(bytes), [file])]);
    }

    /// <summary>"Bear/texture" is only looked at by "Bear" itself.</summary>
    private static bool IsAskedFor((string Kind, string Name) asset) => !asset.Name.Contains('/');
}
