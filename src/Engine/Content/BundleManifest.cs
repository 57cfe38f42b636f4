using System.Text.Json;

namespace Pelmora.Engine.Content;

/// <summary>A bundle of a folder.</summary>
/// <param name="Hash">32 hexadecimal digits that change with what it was made of</param>
/// <param name="Checksum">the SHA-256 of its file, by which one that was fetched is verified</param>
public sealed record BundleManifestEntry(string Name, string Hash, long Length, string Checksum = "");

/// <summary>Says which bundles belong to a folder of built content.</summary>
public sealed record BundleManifest
{
    public const string FileName = "manifest.json";

    /// <summary>The bundle and the text in it that map each asset to its bundle.</summary>
    public const string MapBundle = "map";
    public const string MapName = "AssetToBundleMap";

    public IReadOnlyList<BundleManifestEntry> Bundles { get; init; } = [];

    public static BundleManifest Read(string path) => Parse(File.ReadAllBytes(path), path);

    /// <summary>Throws <see cref="InvalidDataException"/> when the text is no manifest.</summary>
    public static BundleManifest Parse(byte[] json, string source)
    {
        try
        {
            return JsonSerializer.Deserialize<BundleManifest>(json) ?? new();
        }
        catch (JsonException exception)
        {
            throw new InvalidDataException($"{source} is damaged.", exception);
        }
    }
}
