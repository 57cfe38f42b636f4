/*
 * Brings the output folder in step with the bundles it is given, packing just those that changed.
 * Write compares the hashes in the manifest of the last run with the new ones, keeps or packs each
 * bundle, then writes the new manifest and finally deletes what dropped out. The manifest is thus
 * both the list for the game and the memory between two runs.
 */
using System.Security.Cryptography;
using System.Text.Json;
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder;

/// <summary>What goes into one bundle.</summary>
public sealed record BuiltBundle(string Name, IReadOnlyList<BuiltSource> Sources)
{
    /// <summary>
    /// Made from the keys of the sources, so that comparing needs no Load; the bundle's name has no
    /// part in it.
    /// </summary>
    public string Hash { get; } = BuildCache.HashOf(Sources.Select(source => source.Key));
}

/// <summary>
/// The folder that the game opens: bundles, the manifest that names them with their hashes, and, in a bundle of its own, the
/// map from each asset to its bundle.
/// </summary>
public sealed class BundleFolder(string folder)
{
    private readonly string _manifestPath = Path.Combine(folder, BundleManifest.FileName);

    public void Write(IReadOnlyList<BuiltBundle> bundles)
    {
        var before = File.Exists(_manifestPath) ? BundleManifest.Read(_manifestPath) : new BundleManifest();
        BuiltBundle[] all = [.. bundles, AssetMap.MakeBundle(bundles)];

        var entries = new List<BundleManifestEntry>();
        foreach (var bundle in all.OrderBy(bundle => bundle.Name, StringComparer.Ordinal))
        {
            var path = PathOf(bundle.Name);
            var known = before.Bundles.FirstOrDefault(entry => entry.Name == bundle.Name);
            // An entry without a checksum is packed again, and so is one whose file has gone. The
            // contents of a file that exists are not compared.
            if (known is { Checksum.Length: > 0 } && known.Hash == bundle.Hash && File.Exists(path))
            {
                entries.Add(known);
                continue;
            }

            BuildCache.Fill(path, temporary => Bundle.Write(temporary, bundle.Sources.SelectMany(source => source.Load())));
            using var file = File.OpenRead(path);
            entries.Add(new(bundle.Name, bundle.Hash, file.Length, Convert.ToHexString(SHA256.HashData(file))));
        }

        var manifest = JsonSerializer.Serialize(new BundleManifest { Bundles = entries });
        BuildCache.Fill(_manifestPath, temporary => File.WriteAllText(temporary, manifest));
        // Comes last, when the new manifest no longer names these files.
        foreach (var gone in before.Bundles.Where(entry => all.All(bundle => bundle.Name != entry.Name)))
            File.Delete(PathOf(gone.Name));
    }

    private string PathOf(string bundle) => Path.Combine(folder, bundle + ".bundle");
}
