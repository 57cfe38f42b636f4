using System.Text.Json;
using Pelmora.Engine.Files;

namespace Pelmora.Content.Bundles;

/// <summary>
/// A folder with bundles and the manifest that names them. A newer version holds only what the packaged content has not; its
/// manifest is written last, so where there is one, everything has been there.
/// </summary>
internal sealed class ContentVersion
{
    private readonly string _folder;
    private readonly BundleManifest _manifest;
    private readonly Dictionary<string, string> _paths = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Manifests come from outside: throws <see cref="InvalidDataException"/> for one with gaps, or with names that lead
    /// elsewhere.
    /// </summary>
    public ContentVersion(string folder, BundleManifest manifest)
    {
        (_folder, _manifest) = (folder, manifest);
        foreach (var bundle in manifest.Bundles ?? [])
        {
            if (bundle is not { Name: not null, Length: > 0 }
                || !_paths.TryAdd(bundle.Name, bundle.Name.Split('/').Aggregate(folder, SafeFile.PathOf) + ".bundle"))
                throw new InvalidDataException($"The manifest is wrong about the bundle '{bundle?.Name}'.");
        }

        if (!_paths.ContainsKey(BundleManifest.MapBundle))
            throw new InvalidDataException("The manifest names no map.");
    }

    public IReadOnlyList<BundleManifestEntry> Bundles => _manifest.Bundles;

    /// <summary>What came with the game.</summary>
    public static ContentVersion? Packaged => Find(() => App.Current.Settings.ContentFolder);

    /// <summary>None when that version has not been fetched to its end.</summary>
    public static ContentVersion? Cached(string version) => Find(() => RemoteManager.FolderOf(version));

    public string PathOf(BundleManifestEntry bundle) => _paths[bundle.Name];

    /// <summary>Whether the manifest names this very bundle, and its file lies in the folder.</summary>
    public bool Holds(BundleManifestEntry bundle) =>
        Bundles.Any(one => one.Name == bundle.Name && one.Checksum == bundle.Checksum)
        && new FileInfo(PathOf(bundle)) is { Exists: true } file && file.Length == bundle.Length;

    /// <summary>Whether every byte of its file is right. For a worker.</summary>
    public bool Verifies(BundleManifestEntry bundle) => FileHash.Matches(PathOf(bundle), bundle.Length, bundle.Checksum);

    /// <summary>The bundles that the other version does not hold.</summary>
    public BundleManifestEntry[] Beyond(ContentVersion? other) => [.. Bundles.Where(bundle => other?.Holds(bundle) != true)];

    public void WriteManifest() =>
        SafeFile.Write(Path.Combine(_folder, BundleManifest.FileName), JsonSerializer.SerializeToUtf8Bytes(_manifest));

    private static ContentVersion? Find(Func<string> getFolder)
    {
        try
        {
            var folder = getFolder();
            var path = Path.Combine(folder, BundleManifest.FileName);
            return File.Exists(path) ? new(folder, BundleManifest.Read(path)) : null;
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Error($"{exception.Message} That version of the content is left aside.");
            return null;
        }
    }
}
