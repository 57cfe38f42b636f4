namespace Pelmora.ContentBuilder.Sounds;

/// <summary>
/// The recipe of a sound effect. Every line is a layer, or says something about the whole; "#" begins a comment.
/// <code>
/// # A bubble that bursts.
/// sine 300>900 for 0.08
/// noise for 0.01 band 3000 volume 0.3
/// </code>
/// </summary>
public sealed record SoundPatch
{
    private static readonly Dictionary<string, int> WordsOfSettings = new()
    {
        ["takes"] = 1, ["loose"] = 1, ["level"] = 1, ["pick"] = 1, ["loop"] = 1, ["alone"] = 0, ["echo"] = 2,
        ["room"] = 2, ["heard"] = 2,
        ["tuned"] = 24,
    };

    public IReadOnlyList<SoundLayer> Layers { get; init; } = [];

    /// <summary>How many slightly different clips it has, and by how many half tones they may differ.</summary>
    public int Takes { get; init; } = 1;
    public float Loose { get; init; }

    /// <summary>For the keys of an instrument: "tuned 0 2 4" makes three takes, each so many half tones higher.</summary>
    public IReadOnlyList<float> Tuning { get; init; } = [];

    /// <summary>
    /// How loud it is: "level own" for what a child does itself, "level far" for what is always there; else between them.
    /// </summary>
    public double Level { get; init; } = Loudness.Effect;

    /// <summary>Which clip a play takes: "first", "random", "sequence", or "first-then-loop".</summary>
    public string Pick { get; init; } = "";

    /// <summary>The seconds after which it goes round; 0 for a sound that ends.</summary>
    public float LoopSeconds { get; init; }

    /// <summary>Asked for again while it still plays, it just goes on: for what sounds as long as a finger moves.</summary>
    public bool Alone { get; init; }
    public float EchoSeconds { get; init; }
    public float Echo { get; init; }
    public float Room { get; init; }
    public float RoomSize { get; init; } = 0.3f;

    /// <summary>In the world it is loudest up to the first distance and gone at the second.</summary>
    public (float Near, float Far)? Heard { get; init; }

    public static SoundPatch Parse(Source source)
    {
        var patch = new SoundPatch();
        var layers = new List<SoundLayer>();
        var lines = source.Text.Split('\n');
        for (var i = 0; i < lines.Length; i++)
        {
            var words = lines[i].Split([' ', '\t', '\r'], StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0 || words[0][0] == '#')
                continue;
            try
            {
                if (WordsOfSettings.ContainsKey(words[0]))
                    patch = Set(patch, words);
                else
                    layers.Add(SoundLayer.Parse(words));
            }
            catch (FormatException exception)
            {
                throw source.Wrong(exception.Message, i + 1);
            }
        }

        return layers.Count > 0 ? patch with { Layers = layers } : throw source.Wrong("this sound has no layers");
    }

    private static SoundPatch Set(SoundPatch patch, string[] words)
    {
        var most = WordsOfSettings[words[0]];
        if (words.Length - 1 > most || words.Length == 1 && most > 0)
            throw new FormatException($"'{words[0]}' takes {most} values");
        if (words[0] == "alone")
            return patch with { Alone = true };
        if (words[0] == "tuned")
            return patch with { Takes = words.Length - 1, Tuning = [.. words.Skip(1).Select(word => Motion.Number(word))] };
        if (words[0] == "level")
        {
            return words[1] switch
            {
                "own" => patch with { Level = Loudness.OwnDoing },
                "far" => patch with { Level = Loudness.Surroundings },
                _ => throw new FormatException(
                    "a level is 'own' for what a child does itself or 'far' for what is always there; other sounds name none"),
            };
        }

        if (words[0] == "pick")
        {
            return words[1] is "first" or "random" or "sequence" or "first-then-loop"
                ? patch with { Pick = words[1] }
                : throw new FormatException($"'{words[1]}' is no way to pick a take");
        }

        var first = Motion.Number(words[1]);
        var second = words.Length > 2 ? Motion.Number(words[2]) : (float?)null;
        return words[0] switch
        {
            "takes" => patch with { Takes = Math.Max(1, (int)first) },
            "loose" => patch with { Loose = first },
            "loop" => patch with { LoopSeconds = first },
            "echo" => patch with { EchoSeconds = first, Echo = second ?? 0.4f },
            "room" => patch with { Room = first, RoomSize = second ?? patch.RoomSize },
            _ => patch with { Heard = (first, second ?? first * 10) },
        };
    }
}
