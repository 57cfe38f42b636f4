using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Texts;

namespace Pelmora.ContentCheck;

/// <summary>
/// Remembers all that content can name, as it was at the last check that found no fault: assets, classes, and the words of data
/// files and texts. So it knows what to look at now: sources that have changed, and those that name something that has.
/// </summary>
public sealed class CheckedBefore
{
    private const string Between = " \t\r\n\"'<>=,;:()[]{}#/.|";

    /// <summary>Whoever names one of these only wants it to be there.</summary>
    private static readonly string[] Opaque = [Texture.Kind, Sound.Kind, Font.Kind];

    private readonly string _path;
    private readonly Dictionary<string, ulong> _signs = [];
    private readonly List<(string Source, string Name, bool IsTemplate, string Text)> _texts = [];

    public CheckedBefore(string path)
    {
        _path = path;
        foreach (var bundle in Assets.Current.Bundles.Where(bundle => bundle.Name != BundleManifest.MapBundle))
        {
            foreach (var entry in bundle.Entries)
                Add(bundle, entry);
        }

        foreach (var (name, face, files) in ClassFaces.All())
        {
            Add(name, face);
            // One more entry in the data file makes a list too short in each scene that has the class.
            if (files.Length > 0)
                _texts.Add((name, name, IsTemplate: true, files));
        }

        Sources = File.Exists(path) ? FindSources(FindChanges()) : [.. _texts.Select(text => text.Source)];
    }

    /// <summary>What to look at now, by its path in the content folder.</summary>
    public HashSet<string> Sources { get; }

    public void Save()
    {
        // Another build may read or write it right now.
        var coming = $"{_path}.{Environment.ProcessId}";
        File.WriteAllLines(coming, _signs.Select(thing => $"{thing.Value:x16} {thing.Key}"));
        File.Move(coming, _path, overwrite: true);
    }

    private static string[] WordsOf(string text) => text.Split(Between.ToCharArray(), StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Several things may have the same name.</summary>
    private void Add(string name, string looks) =>
        _signs[name] = _signs.GetValueOrDefault(name) + BitConverter.ToUInt64(SHA256.HashData(Encoding.UTF8.GetBytes(looks)));

    private void Add(Bundle bundle, BundleEntry entry)
    {
        // "Bear/texture" is a part of "Bear".
        var name = entry.Name.Split('/')[0];
        if (Opaque.Contains(entry.Kind))
        {
            Add(name, entry.Kind);
            return;
        }

        // A model has bones, which can be named too. Other changes of it seldom leave its length as it was.
        if (entry.Kind == Mesh.Kind)
        {
            Add(name, $"{entry.Length}");
            return;
        }

        var text = Encoding.UTF8.GetString(bundle.Read(entry).Bytes.Span);
        Add(name, text);
        _texts.Add((entry.Source, name, entry.Kind == Template.Kind, text));
        if (entry.Kind == TextAsset.Kind || entry.Kind == LocalizationData.Kind)
        {
            foreach (var word in WordsOf(text).Distinct())
                Add(word, entry.Source);
        }
    }

    private IEnumerable<string> FindChanges()
    {
        const int SignLength = 16;
        var before = File.ReadLines(_path)
            .ToDictionary(line => line[(SignLength + 1)..],
                line => ulong.Parse(line.AsSpan(0, SignLength), NumberStyles.HexNumber));
        return _signs.Keys.Union(before.Keys)
            .Where(name => !before.TryGetValue(name, out var sign) || sign != _signs.GetValueOrDefault(name));
    }

    private HashSet<string> FindSources(IEnumerable<string> changed)
    {
        var sources = new HashSet<string>();
        var names = new Queue<string>(changed);
        if (names.Count == 0)
            return sources;

        var users = _texts.SelectMany(text => WordsOf(text.Text).Append(text.Name).Distinct(), (text, word) => (text, word))
            .ToLookup(use => use.word, use => use.text);
        while (names.TryDequeue(out var name))
        {
            foreach (var user in users[name])
            {
                // A template may leave settings to those who use it, and is judged there.
                if (sources.Add(user.Source) && user.IsTemplate)
                    names.Enqueue(user.Name);
            }
        }

        return sources;
    }
}
