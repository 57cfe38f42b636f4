using System.Text.Json;
using Pelmora.Engine.Files;

namespace Pelmora.Content.Bundles;

/// <summary>
/// A folder with bundles and the manifest that names them. A newer version holds only what the packaged content has not; its
/// manifest is written last, so where there is one, everything is.
/// </summary>
internal sealed class ContentVersion(string folder, BundleManifest manifest)
{
    public IReadOnlyList<BundleManifestEntry> Bundles => manifest.Bundles;

    /// <summary>What came with the game.</summary>
    public static ContentVersion? Packaged => Find(App.Current.Settings.ContentFolder);

    private static string ManifestIn(string folder) => Path.Combine(folder, BundleManifest.FileName);

    /// <summary>None when there is no whole version in the folder.</summary>
    public static ContentVersion? Find(string folder)
    {
        try
        {
            return File.Exists(ManifestIn(folder)) ? new(folder, BundleManifest.Read(ManifestIn(folder))) : null;
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Error($"{exception.Message} The content in {folder} is left aside.");
            return null;
        }
    }

    /// <summary>Names may come from outside, so none leads out of the folder.</summary>
    public string PathOf(BundleManifestEntry bundle) =>
        bundle.Name.Split('/').Aggregate(folder, SafeFile.PathOf) + ".bundle";

    /// <summary>Whether this very bundle lies in the folder.</summary>
    public bool Holds(BundleManifestEntry bundle) =>
        Bundles.Any(one => one.Name == bundle.Name && one.Checksum == bundle.Checksum) && HasFileOf(bundle);

    public bool HasFileOf(BundleManifestEntry bundle) => new FileInfo(PathOf(bundle)) is { Exists: true } file && file.Length == bundle.Length;

    public bool IsWholeWith(ContentVersion? packaged) => Bundles.All(bundle => HasFileOf(bundle) || packaged?.Holds(bundle) == true);

    public void WriteManifest() => SafeFile.Write(ManifestIn(folder), JsonSerializer.SerializeToUtf8Bytes(manifest));
}
