using Pelmora.Engine.Content;

namespace Pelmora.Engine.Animation;

/// <summary>One of the numbers that a clip changes: a property of something below the animated node, found by name.</summary>
internal readonly record struct ClipChannel(string Target, string Property);

/// <summary>An operation that a clip calls, such as "Wiggle(3)", or an event that it only names.</summary>
internal sealed record ClipCall(float Time, string Operation, bool IsEvent, int Line);

/// <summary>A movement: what changes how, over some seconds.</summary>
public sealed class Clip
{
    public required string Name { get; init; }

    /// <summary>In seconds.</summary>
    public required float Length { get; init; }
    public bool Loops { get; init; }

    /// <summary>The text that it stands in.</summary>
    public string Source { get; init; } = "";
    internal ClipChannel[] Channels { get; init; } = [];

    /// <summary>The tracks that only add to others come last.</summary>
    internal Track[] Tracks { get; init; } = [];
    internal ClipCall[] Calls { get; init; } = [];

    /// <summary>The words of "picture" tracks, whose numbers count in this list.</summary>
    internal IReadOnlyList<string> Words { get; init; } = [];

    public override string ToString() => Name;
}

/// <summary>The clips of one text, such as everything that a pet can do.</summary>
public sealed class ClipSet(string name, IReadOnlyList<Clip> clips) : IAsset<ClipSet>
{
    public static string Kind => "clips";

    public string Name => name;
    public IReadOnlyList<Clip> Clips => clips;

    /// <summary>Throws <see cref="ClipFault"/> for the first line that makes no sense.</summary>
    public static ClipSet Read(AssetFile file)
    {
        var reader = new ClipReader(file.Source);
        var lines = file.Text.Split('\n');
        for (var i = 0; i < lines.Length; i++)
            reader.Read(lines[i], i + 1);
        return new(file.Name, reader.Finish());
    }

    public Clip? Find(string clip)
    {
        foreach (var one in clips)
        {
            if (one.Name == clip)
                return one;
        }

        return null;
    }
}

/// <summary>A line of an animation text that makes no sense; the message is for its author.</summary>
public sealed class ClipFault(int line, string message) : FormatException($"line {line}: {message}")
{
    public int Line => line;
    public string Reason => message;
}
