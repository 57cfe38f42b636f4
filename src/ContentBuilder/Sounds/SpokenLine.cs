namespace Pelmora.ContentBuilder.Sounds;

/// <summary>
/// A line of a speech table: the name of the sound, then the words; several takes are set apart by "|". The table also says
/// who speaks ("speaker Blue"), which only matters for the recording.
/// </summary>
public sealed record SpokenLine(string Name, IReadOnlyList<string> Takes, int Line)
{
    public static IEnumerable<SpokenLine> ReadTable(string text)
    {
        var lines = text.Split('\n');
        for (var i = 0; i < lines.Length; i++)
        {
            var words =
                lines[i].Split([' ', '\t', '\r'], 2, StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
            if (words.Length > 0 && words[0] != "speaker" && words[0][0] != '#')
                yield return new(words[0], words.Length > 1 ? words[1].Split('|', StringSplitOptions.TrimEntries) : [], i + 1);
        }
    }

    /// <summary>The recordings that belong to it, beside the table.</summary>
    public IEnumerable<string> Recordings => Takes.Select((_, i) => i == 0 ? Name : $"{Name}-{i + 1}");
}
