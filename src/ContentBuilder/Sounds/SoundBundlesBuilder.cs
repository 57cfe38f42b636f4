using System.Text.Json;
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.Sounds;

/// <summary>
/// Lists which sounds the game loads together. Each line names a bundle and the folders whose sounds it has; "audio/*" makes
/// one bundle of every folder inside. In the folder "halloween" a sound "Song_Halloween" takes the place of "Song".
/// </summary>
public sealed class SoundBundlesBuilder : IBuilder
{
    private const string AnyFolder = "*";

    public IReadOnlyList<string> Endings => [".bundles"];

    /// <summary>A new file in one of the folders changes the list too.</summary>
    public bool KeepsResults => false;

    public IEnumerable<AssetFile> Build(Source source)
    {
        var bundles = new SortedDictionary<string, List<string>>(StringComparer.Ordinal);
        foreach (var words in source.Text.Split('\n')
            .Select(line => line.Split([' ', '\r'], StringSplitOptions.RemoveEmptyEntries)))
        {
            if (words.Length == 0 || words[0][0] == '#')
                continue;
            if (!words[0].EndsWith(AnyFolder))
                Bundle(words[0]);
            foreach (var folder in words[1..].Select(name => source.Find("/" + name)).Where(Directory.Exists))
            {
                if (!words[0].EndsWith(AnyFolder))
                    Add(words[0], folder);
                else
                {
                    foreach (var inner in Directory.EnumerateDirectories(folder, AnyFolder, SearchOption.AllDirectories))
                        Add(words[0][..^1] + Path.GetRelativePath(folder, inner).Replace('\\', '/'), inner);
                }
            }
        }

        var list = new { Bundles = bundles.Select(bundle => DescribeBundle(bundle.Key, bundle.Value)) };
        return [source.Asset(TextAsset.Kind, JsonSerializer.SerializeToUtf8Bytes(list))];

        List<string> Bundle(string name) => bundles.TryGetValue(name, out var known) ? known : bundles[name] = [];

        void Add(string bundle, string folder)
        {
            var names = Directory.EnumerateFiles(folder).SelectMany(NamesIn).ToArray();
            if (names.Length > 0)
                Bundle(bundle).AddRange(names);
        }
    }

    private static IEnumerable<string> NamesIn(string file) => Path.GetExtension(file) switch
    {
        ".sound" or ".score" => [Path.GetFileNameWithoutExtension(file)],
        ".lines" => SpokenLine.ReadTable(File.ReadAllText(file)).Select(line => line.Name),
        _ => [],
    };

    private static object DescribeBundle(string bundle, IEnumerable<string> names)
    {
        var folders = bundle.Split('/');
        // Elsewhere a name may well end like its folder.
        var theme = "_" + (folders.Contains("themes") || folders[^1].StartsWith("music", StringComparison.Ordinal)
            ? folders[^1].Replace("music", "")
            : "");
        var sorted = names.Order(StringComparer.Ordinal)
            .ToLookup(name => theme.Length > 1 && name.EndsWith(theme, StringComparison.OrdinalIgnoreCase));
        return new
        {
            Id = bundle,
            Items = sorted[false],
            ItemInfo = sorted[true].Select(name => new { Id = name[..^theme.Length], AssetName = name }),
        };
    }
}
