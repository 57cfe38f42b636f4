using System.Text;
using System.Xml;
using System.Xml.Linq;
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder;

/// <summary>One thing to build: a file of the content folder, or an entry of a folder file.</summary>
public sealed class Source(
    string contentFolder, string path, string name, string ending, IReadOnlyDictionary<string, string> settings)
{
    private const string Code = "code:";

    private readonly SortedSet<string> _alsoRead = new(StringComparer.Ordinal);
    private ReadOnlyMemory<byte>? _bytes;

    /// <summary>In the content folder, such as "toys/Bear.clay".</summary>
    public string Path => path;
    public string Name => name;
    public string Ending => ending;

    /// <summary>The line of the folder file that an entry stands in.</summary>
    public int Line { get; init; }
    public string Bundle { get; init; } = "";
    public IReadOnlyDictionary<string, string> Settings => settings;

    /// <summary>Empty for an entry of a folder file: its settings say everything.</summary>
    public ReadOnlyMemory<byte> Bytes => _bytes ??= Line > 0 ? Array.Empty<byte>() : File.ReadAllBytes(FullPath("/" + path));
    public string Text => new AssetFile("", name, path, Bytes).Text;

    /// <summary>The other files that the builder has looked at, as it has named them.</summary>
    internal ISet<string> AlsoRead => _alsoRead;

    public string Setting(string setting, string otherwise = "") => settings.GetValueOrDefault(setting, otherwise);

    /// <summary>
    /// Another file: "Body.svg" beside this one, "/shapes/Body.svg" from the content folder, or "pack:..." of the packs.
    /// </summary>
    /// <param name="askedBy">what names it, for the message when there is none</param>
    public ReadOnlyMemory<byte> Read(string file, XObject? askedBy = null)
    {
        var full = Find(file);
        if (File.Exists(full))
            return File.ReadAllBytes(full);
        throw askedBy == null ? Wrong($"no file '{file}'") : Wrong($"no file '{file}'", askedBy);
    }

    /// <summary>The names of all files in a folder that end like this, without their ending.</summary>
    public IReadOnlyList<string> NamesIn(string folder, string ending)
    {
        _alsoRead.Add($"/{folder}/*{ending}");
        return List("/" + folder, ending);
    }

    public string ReadText(string file, XObject? askedBy = null) => Encoding.UTF8.GetString(Read(file, askedBy).Span);

    /// <summary>What another builder makes of another file.</summary>
    public IReadOnlyList<AssetFile> ReadBuilt(string file, IBuilder builder, Dictionary<string, string>? otherSettings = null)
    {
        if (!File.Exists(Find(file)))
            throw Wrong($"no file '{file}'");
        var otherPath = System.IO.Path.GetRelativePath(contentFolder, Find(file)).Replace('\\', '/');
        var (otherName, otherEnding) = (System.IO.Path.GetFileNameWithoutExtension(file), System.IO.Path.GetExtension(file));
        var other = new Source(contentFolder, otherPath, otherName, otherEnding, otherSettings ?? []);
        var built = BuildCache.Get(other, builder);
        _alsoRead.UnionWith(other._alsoRead.Select(read => Beside(file, read)));
        _alsoRead.Add(Code + BuildCache.FolderOf(builder.GetType()));
        return built.Load();
    }

    /// <summary>The full path of another file, for libraries that open files themselves.</summary>
    public string Find(string file)
    {
        _alsoRead.Add(file);
        return FullPath(file);
    }

    /// <summary>The source as XML that knows its lines.</summary>
    public XElement ReadXml()
    {
        try
        {
            return XDocument.Parse(Text, LoadOptions.SetLineInfo).Root!;
        }
        catch (XmlException exception)
        {
            throw Wrong(exception.Message, exception.LineNumber);
        }
    }

    public AssetFile Asset(string kind, ReadOnlyMemory<byte> bytes, string nameEnding = "") =>
        new(kind, name + nameEnding, path, bytes);

    public ContentException Wrong(string message, int line = 0) => new(path, Line > 0 ? Line : line, message);

    public ContentException Wrong(string message, XObject where) => Wrong(message, ((IXmlLineInfo)where).LineNumber);

    /// <summary>Changes when another file that a builder has looked at does.</summary>
    internal string HashOf(string file)
    {
        if (IsPack(file))
            return Packs.Version;
        if (IsCode(file))
            return BuildCache.CodeIn(file[Code.Length..]);
        if (file.Split("/*") is [var folder, var ending])
            return BuildCache.HashOf(Encoding.UTF8.GetBytes(string.Join('\n', List(folder, ending))));
        var full = FullPath(file);
        return File.Exists(full) ? BuildCache.HashOf(File.ReadAllBytes(full)) : "none";
    }

    private string[] List(string folder, string ending) =>
        new DirectoryInfo(FullPath(folder)) is { Exists: true } place
            ? [.. place.EnumerateFiles("*" + ending).Select(file => file.Name[..^ending.Length]).Order(StringComparer.Ordinal)]
            : [];

    private static bool IsPack(string file) => file.StartsWith("pack:", StringComparison.Ordinal);

    private static bool IsCode(string file) => file.StartsWith(Code, StringComparison.Ordinal);

    /// <summary>A file that another one names, as seen from where that one was named.</summary>
    private static string Beside(string other, string file) =>
        IsPack(file) || IsCode(file) || file.StartsWith('/') ? file : other[..(other.LastIndexOf('/') + 1)] + file;

    private string FullPath(string file) =>
        IsPack(file) ? Packs.Find(file["pack:".Length..]) : System.IO.Path.Combine(contentFolder, Beside("/" + path, file)[1..]);
}
