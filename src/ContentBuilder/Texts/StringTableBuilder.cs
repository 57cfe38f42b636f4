using System.Text.Json;
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.Texts;

/// <summary>
/// Makes a string table for each language out of one file, in which the languages stand side by side:
/// <code>
/// # Remarks tell where a text is seen. "{0}" is a place for a value, "\n" begins a new line.
/// mixing-paint
///   en-US  Mixing colors...
///   en-GB  Mixing colours...
///   de     Wir mischen Farben ...
/// </code>
/// The setting "languages" says which there are. A country may do without its own text when another one that speaks the
/// language has it; everything else must be there.
/// </summary>
public sealed class StringTableBuilder : IBuilder
{
    private const string Kind = "string table";

    public IReadOnlyList<string> Endings => [".texts"];
    public IReadOnlyList<string> Settings => ["languages"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        var languages = source.Setting("languages").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (languages.Length == 0)
            throw source.Wrong("the folder names no languages");
        var entries = Read(source, languages);
        foreach (var language in languages)
        {
            var model = new
            {
                GroupName = source.Name,
                Locale = language,
                Entries = entries.Select(entry => new { Id = entry.Key, Text = entry.In(language, source) }),
            };
            yield return source.Asset(Kind, JsonSerializer.SerializeToUtf8Bytes(new { Model = model }), "_" + language);
        }
    }

    private static List<Entry> Read(Source source, string[] languages)
    {
        var entries = new List<Entry>();
        var lines = source.Text.Split('\n');
        for (var i = 0; i < lines.Length; i++)
        {
            var words = lines[i].Trim();
            if (words.Length == 0 || words[0] == '#')
                continue;
            if (!char.IsWhiteSpace(lines[i][0]))
            {
                if (entries.Exists(entry => entry.Key == words))
                    throw source.Wrong($"'{words}' stands here twice", i + 1);
                entries.Add(new(words, i + 1));
                continue;
            }

            var (language, text) = words.Split((char[]?)null, 2) is [var first, var rest] ? (first, rest.Trim()) : (words, "");
            if (!languages.Contains(language))
                throw source.Wrong($"'{language}' is none of the languages {string.Join(' ', languages)}", i + 1);
            if (entries.Count == 0 || text.Length == 0 || !entries[^1].Texts.TryAdd(language, text))
                throw source.Wrong($"a key and one text in '{language}' belong together", i + 1);
        }

        return entries;
    }

    private sealed record Entry(string Key, int Line)
    {
        public Dictionary<string, string> Texts { get; } = [];

        public string In(string language, Source source) =>
            Texts.TryGetValue(language, out var text) ? text
            : Texts.FirstOrDefault(other => other.Key[..2] == language[..2]).Value
                ?? throw source.Wrong($"'{Key}' has no text in '{language}'", Line);
    }
}
