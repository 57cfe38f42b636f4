namespace Pelmora.ContentBuilder.Sounds;

/// <summary>
/// One line of a sound's recipe: what sounds, at which pitches, and how. All numbers that may move are written like
/// "0>1>0.5" and move over the layer's length.
/// </summary>
public sealed record SoundLayer
{
    private static readonly string[] Sources = ["sine", "triangle", "square", "saw", "noise", "play", "drum"];

    // A setting and the most values it takes.
    private static readonly Dictionary<string, int> WordsOfSettings = new()
    {
        ["for"] = 1, ["at"] = 1, ["every"] = 1, ["times"] = 1, ["scatter"] = 2, ["step"] = 1, ["up"] = 1, ["loose"] = 1,
        ["volume"] = 1, ["attack"] = 1, ["hold"] = 1, ["low"] = 1, ["high"] = 1, ["band"] = 1, ["ring"] = 1,
        ["wobble"] = 2, ["shake"] = 2, ["rough"] = 2, ["fm"] = 2, ["side"] = 1,
    };

    /// <summary>An oscillator, "noise", "play" for an instrument, or "drum".</summary>
    public string Source { get; init; } = "";

    /// <summary>The instrument or drum.</summary>
    public string Name { get; init; } = "";

    /// <summary>With several, the layer sounds once for each.</summary>
    public IReadOnlyList<string> Pitches { get; init; } = [];
    public float Seconds { get; init; } = 0.2f;
    public float At { get; init; }

    /// <summary>The time from one repetition to the next, and how many there are.</summary>
    public float Every { get; init; } = 0.08f;
    public int Times { get; init; } = 1;

    /// <summary>Repeats at any moments within this time instead.</summary>
    public float ScatterSeconds { get; init; }

    /// <summary>
    /// Half tones by which each repetition is higher than the last, all are higher, or each may differ by chance.
    /// </summary>
    public float Step { get; init; }
    public float Up { get; init; }
    public float Loose { get; init; }
    public Motion Volume { get; init; } = Motion.Of(1);
    public float Attack { get; init; } = 0.002f;

    /// <summary>How long it stays at full volume before it dies away.</summary>
    public float Hold { get; init; }
    public Motion? Low { get; init; }
    public Motion? High { get; init; }
    public Motion? Band { get; init; }

    /// <summary>How sharply the filters pick their frequency.</summary>
    public Motion Ring { get; init; } = Motion.Of(0.8f);

    /// <summary>
    /// A pitch that swings by half tones, a volume that swings, and one that flickers by chance; with their rates.
    /// </summary>
    public Motion? Wobble { get; init; }
    public Motion WobbleRate { get; init; } = Motion.Of(6);
    public Motion? Shake { get; init; }
    public Motion ShakeRate { get; init; } = Motion.Of(8);
    public Motion? Rough { get; init; }
    public Motion RoughRate { get; init; } = Motion.Of(30);

    /// <summary>A second vibration inside the first, at a multiple of its frequency: metal, glass, bells.</summary>
    public Motion? Bell { get; init; }
    public Motion BellRatio { get; init; } = Motion.Of(2);
    public float Side { get; init; }

    public static SoundLayer Parse(string[] words)
    {
        if (!Sources.Contains(words[0]))
            throw new FormatException($"unknown word '{words[0]}'; a layer begins with {string.Join(", ", Sources)}");

        var next = 1;
        var layer = new SoundLayer { Source = words[0] };
        if (layer.Source is "play" or "drum")
        {
            layer = layer with { Name = words.Length > 1 ? words[1] : throw new FormatException($"'{words[0]}' needs a name") };
            next = 2;
            if (layer.Source == "play" && !Orchestra.Has(layer.Name))
                throw new FormatException($"no instrument '{layer.Name}'");
            if (layer.Source == "drum" && Orchestra.DrumKey(layer.Name) == null)
                throw new FormatException($"no drum '{layer.Name}'");
        }

        layer = layer with { Pitches = Take(words, ref next, int.MaxValue) };
        if (layer.Source is "play" or "sine" or "triangle" or "square" or "saw" && layer.Pitches.Count == 0)
            throw new FormatException($"'{layer.Source}' needs a pitch, such as C5 or 440");
        if (layer.Source == "play" && layer.Pitches.FirstOrDefault(pitch => Pitch.KeyOf(pitch) == null) is { } wrong)
            throw new FormatException($"'{wrong}' is no note, such as C5");
        foreach (var pitch in layer.Pitches)
            Motion.Parse(pitch, isFrequency: true);

        while (next < words.Length)
        {
            var setting = words[next++];
            var values = Take(words, ref next, WordsOfSettings[setting]);
            if (values.Count == 0)
                throw new FormatException($"'{setting}' needs a value");
            layer = layer.With(setting, values[0], values.Count > 1 ? values[1] : null);
        }

        return layer;
    }

    /// <summary>The words up to the next setting.</summary>
    private static List<string> Take(string[] words, ref int next, int most)
    {
        var taken = new List<string>();
        while (next < words.Length && !WordsOfSettings.ContainsKey(words[next]))
            taken.Add(words[next++]);
        return taken.Count <= most ? taken : throw new FormatException($"unknown word '{taken[most]}'");
    }

    private SoundLayer With(string setting, string value, string? second) => setting switch
    {
        "for" => this with { Seconds = Math.Max(0.001f, Motion.Number(value)) },
        "at" => this with { At = Motion.Number(value) },
        "every" => this with { Every = Motion.Number(value) },
        "times" => this with { Times = (int)Motion.Number(value) },
        "scatter" => this with { Times = (int)Motion.Number(value), ScatterSeconds = second == null ? 1 : Motion.Number(second) },
        "step" => this with { Step = Motion.Number(value) },
        "up" => this with { Up = Motion.Number(value) },
        "loose" => this with { Loose = Motion.Number(value) },
        "volume" => this with { Volume = Motion.Parse(value) },
        "attack" => this with { Attack = Motion.Number(value) },
        "hold" => this with { Hold = Motion.Number(value) },
        "low" => this with { Low = Motion.Parse(value, isFrequency: true) },
        "high" => this with { High = Motion.Parse(value, isFrequency: true) },
        "band" => this with { Band = Motion.Parse(value, isFrequency: true) },
        "ring" => this with { Ring = Motion.Parse(value) },
        "wobble" => this with { Wobble = Motion.Parse(value), WobbleRate = second == null ? WobbleRate : Motion.Parse(second) },
        "shake" => this with { Shake = Motion.Parse(value), ShakeRate = second == null ? ShakeRate : Motion.Parse(second) },
        "rough" => this with { Rough = Motion.Parse(value), RoughRate = second == null ? RoughRate : Motion.Parse(second) },
        "fm" => this with { Bell = Motion.Parse(value), BellRatio = second == null ? BellRatio : Motion.Parse(second) },
        _ => this with { Side = Motion.Number(value) },
    };
}
