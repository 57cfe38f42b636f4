/*
 * Walks a content folder and turns its files, and the entries that have no file, into sources with
 * a bundle and merged settings. Read goes down folder by folder: it first takes in the settings
 * file, then the files and inner folders, and last the entries that no file has claimed. Bundle
 * and settings are handed down as arguments, while sources and errors gather in two lists that all
 * levels share. Mistakes in the content are collected rather than thrown, so one pass reports many
 * of them. Both lists are empty until Read is called, and a second call would add everything
 * again.
 */
using System.Xml;
using System.Xml.Linq;

namespace Pelmora.ContentBuilder;

/// <summary>
/// The sources of a content folder. A file "folder.xml" names the bundle of its folder, and the atlas that its pictures
/// share, and gives settings to what lies in it and below; its entries set single files apart, or make something that has no
/// file of its own:
/// <code><![CDATA[
/// <Folder bundle="stickers" size="256">
///   <Picture name="Frame" border="40" />
///   <Picture name="Bear" from="pack:teddy-bear" />
/// </Folder>
/// ]]></code>
/// </summary>
public sealed class ContentFolder(string root, IReadOnlyList<IBuilder> builders)
{
    private const string SettingsFile = "folder.xml";

    private static readonly Dictionary<string, string> NoSettings = [];

    /// <summary>
    /// Longest first, so that "Kite.tracing.xml" matches ".tracing.xml" before a plain ".xml" could
    /// claim it and leave "Kite.tracing" as the name.
    /// </summary>
    private readonly string[] _endings =
        [.. builders.SelectMany(builder => builder.Endings).OrderByDescending(ending => ending.Length)];
    /// <summary>
    /// The settings of all builders together: a name passes if any builder knows it, whatever kind
    /// of source it stands at.
    /// </summary>
    private readonly HashSet<string> _settings = [.. builders.SelectMany(builder => builder.Settings)];
    private readonly List<Source> _sources = [];
    private readonly List<ContentException> _errors = [];

    public IReadOnlyList<Source> Sources => _sources;
    public IReadOnlyList<ContentException> Errors => _errors;

    public void Read()
    {
        if (Directory.Exists(root))
            Read(new DirectoryInfo(root), "", "general", NoSettings);
    }

    /// <summary>All files that can matter for the content, with what tells a changed one.</summary>
    public static IEnumerable<FileInfo> FilesOf(DirectoryInfo folder) => folder.EnumerateFileSystemInfos()
        .Where(entry => !IsHidden(entry) && entry.Name != "node_modules")
        .OrderBy(entry => entry.Name, StringComparer.Ordinal)
        .SelectMany(entry => entry is DirectoryInfo inner ? FilesOf(inner) : [(FileInfo)entry]);

    /// <summary>
    /// The path is relative to the root and is either empty or ends in a slash, so names can simply
    /// be appended to it.
    /// </summary>
    private void Read(DirectoryInfo folder, string path, string bundle, IReadOnlyDictionary<string, string> settings)
    {
        var entries = new Dictionary<string, XElement>();
        if (File.Exists(Path.Combine(folder.FullName, SettingsFile)))
            ReadSettings(path + SettingsFile, ref bundle, ref settings, entries);

        foreach (var entry in folder.EnumerateFileSystemInfos().OrderBy(entry => entry.Name, StringComparer.Ordinal))
        {
            // Compared with the whole path, so only a "packs" directly in the root is skipped, not
            // one further down.
            if (IsHidden(entry) || entry.Name == SettingsFile || path + entry.Name == "packs")
                continue;
            // A folder directly in the root starts a bundle of its own name, even if the root's
            // settings name another; deeper ones inherit. Either can be overruled by the folder's
            // own settings file.
            if (entry is DirectoryInfo inner)
                Read(inner, path + entry.Name + "/", path.Length == 0 ? entry.Name : bundle, settings);
            else if (_endings.FirstOrDefault(ending => entry.Name.EndsWith(ending, StringComparison.Ordinal)) is not { } ending)
            {
                var known = string.Join(' ', _endings);
                _errors.Add(new(path + entry.Name, 0, $"nothing is made of files like '{entry.Name}', only of {known}"));
            }
            else
            {
                var name = entry.Name[..^ending.Length];
                // Removing the entry marks it as used. If two files differ only in their ending,
                // the first in ordinal order gets the changes and the other just the folder's
                // settings.
                var own = entries.Remove(name, out var changes) ? Merge(settings, changes) : settings;
                _sources.Add(new(root, path + entry.Name, name, ending, own) { Bundle = bundle });
            }
        }

        // What is left has no file here. The element's name stands in for the ending, so "Stamp"
        // becomes ".stamp", and "from" must be on the entry itself; an inherited one does not
        // count.
        foreach (var (name, entry) in entries)
        {
            var ending = "." + entry.Name.LocalName.ToLowerInvariant();
            var line = LineOf(entry);
            if (!_endings.Contains(ending))
                _errors.Add(new(path + SettingsFile, line, $"unknown entry '{entry.Name.LocalName}'"));
            else if (entry.Attribute("from") == null)
                _errors.Add(new(path + SettingsFile, line, $"no file '{name}' in this folder"));
            else
            {
                var own = Merge(settings, entry);
                _sources.Add(new(root, path + SettingsFile, name, ending, own) { Bundle = bundle, Line = line });
            }
        }
    }

    /// <summary>
    /// Bundle and settings are replaced only at the end, so after a file that cannot be read the
    /// inherited ones stay in force and the walk goes on.
    /// </summary>
    private void ReadSettings(
        string path, ref string bundle, ref IReadOnlyDictionary<string, string> settings, Dictionary<string, XElement> entries)
    {
        XElement folder;
        try
        {
            folder = new Source(root, path, "folder", ".xml", NoSettings).ReadXml();
        }
        catch (ContentException exception)
        {
            _errors.Add(exception);
            return;
        }

        foreach (var element in folder.DescendantsAndSelf())
        {
            var line = LineOf(element);
            foreach (var attribute in element.Attributes().Select(attribute => attribute.Name.LocalName))
            {
                if (attribute is not ("name" or "from" or "bundle" or "atlas") && !_settings.Contains(attribute))
                    _errors.Add(new(path, line, $"unknown setting '{attribute}'"));
            }

            // The first entry of a name is kept. A missing name counts as an empty one, so two
            // entries without names clash as well.
            if (element != folder && !entries.TryAdd((string?)element.Attribute("name") ?? "", element))
                _errors.Add(new(path, line, $"'{(string?)element.Attribute("name")}' stands here twice"));
        }

        bundle = (string?)folder.Attribute("bundle") ?? bundle;
        settings = Merge(settings, folder);
    }

    /// <summary>Each system leaves files of its own in folders, such as ".DS_Store" and "Thumbs.db".</summary>
    private static bool IsHidden(FileSystemInfo entry) => entry.Name[0] == '.' || entry.Attributes.HasFlag(FileAttributes.Hidden);

    private static int LineOf(XElement element) => ((IXmlLineInfo)element).LineNumber;

    /// <summary>
    /// Works on a copy, because siblings share the inherited settings. The inner value wins: size
    /// 256 on the folder and 512 on an entry give 512 for that entry alone.
    /// </summary>
    private static Dictionary<string, string> Merge(IReadOnlyDictionary<string, string> settings, XElement changes)
    {
        var merged = new Dictionary<string, string>(settings);
        foreach (var attribute in changes.Attributes().Where(attribute => attribute.Name.LocalName is not ("name" or "bundle")))
            merged[attribute.Name.LocalName] = attribute.Value;
        return merged;
    }
}
