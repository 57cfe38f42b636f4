using System.Text.Json.Serialization;

namespace Pelmora.Content.Bundles;

/// <summary>Says which bundle holds an asset. Everybody else names assets only.</summary>
public sealed class MasterAssetToBundleMap
{
    /// <summary>What scenes are entered as.</summary>
    public static readonly string SceneTypeName = typeof(SceneContent).FullName!;

    [JsonInclude] private List<AssetToBundleEntry> m_assetToBundleList = [];

    private readonly Dictionary<AssetKey, string> _bundleOf = [];

    /// <summary>All bundles, in the order of their first assets.</summary>
    public IReadOnlyList<string> Bundles { get; private set; } = [];

    /// <summary>To be called when the map has been read.</summary>
    public void RefreshMap()
    {
        _bundleOf.Clear();
        foreach (var (key, bundle) in m_assetToBundleList)
        {
            if (!_bundleOf.TryAdd(key, bundle))
            {
                Log.Error("MasterAssetToBundleMap::RefreshMap: ERROR, Already contains an entry for: "
                    + $"<{key.AssetName},{key.TypeName}> to bundle {bundle} This will be overwritten in the map!");
                _bundleOf[key] = bundle;
            }
        }

        Bundles = [.. Bundles.Concat(m_assetToBundleList.Select(entry => entry.Bundle)).Distinct()];
    }

    /// <summary>Empty for an asset that is not there.</summary>
    public string GetBundleFromAsset(AssetKey key)
    {
        if (_bundleOf.TryGetValue(key, out var bundle))
            return bundle;
        Log.Warning($"MasterAssetToBundleMap::GetBundleFromAsset: ERROR, No Bundle for Key: {key.AssetName} , {key.TypeName}");
        return "";
    }

    public bool MapContainsAsset(AssetKey key) => _bundleOf.ContainsKey(key);
}

/// <summary>An asset by its name and the full name of its type.</summary>
public sealed record AssetKey : IJsonOnDeserialized
{
    [JsonInclude] private string m_assetName = "";
    [JsonInclude] private string m_typeName = "";

    public AssetKey() { }
    public AssetKey(string assetName, string typeName) => (m_assetName, m_typeName) = (assetName, typeName);
    public AssetKey(string assetName, Type type) : this(assetName, type.FullName!) { }

    public string AssetName => m_assetName;
    public string TypeName => m_typeName;

    // One text for the thousands that share it.
    void IJsonOnDeserialized.OnDeserialized() => m_typeName = string.Intern(m_typeName);
}

public sealed class AssetToBundleEntry : IJsonOnDeserialized
{
    [JsonInclude] private AssetKey m_assetKey = new();
    [JsonInclude] private string m_bundle = "";

    public AssetToBundleEntry() { }
    public AssetToBundleEntry(AssetKey assetKey, string bundle) => (m_assetKey, m_bundle) = (assetKey, bundle);

    public AssetKey AssetKey => m_assetKey;
    public string Bundle => m_bundle;

    void IJsonOnDeserialized.OnDeserialized() => m_bundle = string.Intern(m_bundle);

    public void Deconstruct(out AssetKey key, out string bundle) => (key, bundle) = (m_assetKey, m_bundle);
}
