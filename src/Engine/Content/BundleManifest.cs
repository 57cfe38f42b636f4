using System.Text.Json;

namespace Pelmora.Engine.Content;

/// <summary>A bundle of a folder; the hash, 32 hexadecimal digits, changes with its content.</summary>
public sealed record BundleManifestEntry(string Name, string Hash, long Length);

/// <summary>Says which bundles belong to a folder of built content.</summary>
public sealed record BundleManifest
{
    public const string FileName = "manifest.json";

    /// <summary>The bundle and the text in it that map each asset to its bundle.</summary>
    public const string MapBundle = "map";
    public const string MapName = "AssetToBundleMap";

    public IReadOnlyList<BundleManifestEntry> Bundles { get; init; } = [];

    public static BundleManifest Read(string path)
    {
        try
        {
            return JsonSerializer.Deserialize<BundleManifest>(File.ReadAllBytes(path)) ?? new();
        }
        catch (JsonException exception)
        {
            throw new InvalidDataException($"{path} is damaged.", exception);
        }
    }
}
