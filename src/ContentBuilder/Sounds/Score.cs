namespace Pelmora.ContentBuilder.Sounds;

/// <summary>One bar of a voice as it was written.</summary>
public readonly record struct WrittenBar(string Text, int Line);

/// <summary>An instrument with its place on the stage, and what it plays where nothing else is written for it.</summary>
public sealed record ScoreVoice(string Name, string Instrument)
{
    public float Volume { get; init; } = 0.8f;
    public float Side { get; init; }
    public float Echo { get; init; } = 0.35f;
    public int Up { get; init; }
    public string Pattern { get; init; } = "";
}

/// <summary>Some bars of music that belong together.</summary>
public sealed class ScoreSection
{
    public Dictionary<string, List<WrittenBar>> Bars { get; } = [];
    public Dictionary<string, string> Patterns { get; } = [];

    /// <summary>Voices that go along with another: with its very notes, or with the chord's next tone below them.</summary>
    public Dictionary<string, (string Leader, bool IsDouble)> Leaders { get; } = [];
    public float Loudness { get; set; } = 1;
    public int Line { get; init; }
}

/// <summary>
/// A piece of music as a text. First come tempo, key and players, then the sections; "form" says in which order they follow.
/// Melodies are written in letters: C D E F G A B c d e, a comma or apostrophe for further octaves, ^ and _ for sharp and flat,
/// z for a rest, a number for the length in eighths (c2), a slash for a half (c/), [CE] for two at once, - to go on over the bar.
/// A voice may also go along with another ("flute follows tune", "bell doubles tune"), play a pattern ("harp plays abcdcbab")
/// or have a rest ("harp rests") for a section. "[A2 from A]" repeats A but for what follows; % is one bar of it.
/// "like base/Music_General" begins with another score, and what follows changes it. "level 0.5" is the item's own volume, from
/// which an activity can turn the music up as well as down; it is as loud as other music all the same.
/// <code>
/// tempo 104
/// key G
/// form A A B A
/// voice tune Marimba
/// voice bass Acoustic-Bass plays 1...5...
/// drum shaker x.x.x.x.
///
/// [A]
/// chords | G    | C      D7 |
/// tune   | B2 d2 g4 | e2 c2 A2 F2 |
/// </code>
/// </summary>
public sealed class Score
{
    public const string Chords = "chords";
    private const string Same = "%";

    private readonly Source _source;
    private readonly Dictionary<string, ScoreVoice> _voices = [];
    private readonly Dictionary<string, ScoreSection> _sections = [];
    private ScoreSection? _section;
    private ScoreSection? _base;
    private int _tonic;

    private Score(Source source) => _source = source;

    public float Tempo { get; private set; } = 100;
    public float Swing { get; private set; }

    /// <summary>The number of sharps, or of flats when below 0.</summary>
    public int Sharps { get; private set; }
    /// <summary>Set when the whole piece is to sound in minor.</summary>
    public MinorMode? Minor { get; private set; }
    public int BeatsPerBar { get; private set; } = 4;

    /// <summary>Eighths in a beat: 2, or 3 in a meter such as 6/8.</summary>
    public int EighthsPerBeat { get; private set; } = 2;
    public IReadOnlyList<string> Form { get; private set; } = ["A"];
    public string Kit { get; private set; } = "Standard";
    public float Level { get; private set; } = 1;
    public IEnumerable<ScoreVoice> Voices => _voices.Values;
    public int EighthsPerBar => BeatsPerBar * EighthsPerBeat;
    public IEnumerable<ScoreSection> Sections => Form.Select(name => _sections[name]);

    public static Score Parse(Source source)
    {
        var score = new Score(source);
        score.Read(source.Text);
        if (score.Form.FirstOrDefault(name => !score._sections.ContainsKey(name)) is { } missing)
            throw source.Wrong($"the form names a section '{missing}' that is not there");
        return score;
    }

    public ContentException Wrong(string message, int line) => _source.Wrong(message, line);

    /// <summary>Says in which line it stands when something cannot be read.</summary>
    public T Try<T>(Func<T> read, int line)
    {
        try
        {
            return read();
        }
        catch (FormatException exception)
        {
            throw Wrong(exception.Message, line);
        }
    }

    private void Read(string text)
    {
        var lines = text.Split('\n');
        for (var i = 0; i < lines.Length; i++)
        {
            var words = lines[i].Split([' ', '\t', '\r'], StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0 || words[0][0] == '#')
                continue;
            try
            {
                if (words[0][0] == '[')
                    Begin(string.Join(' ', words).Trim('[', ']').Split(' '), i + 1);
                else if (_section == null)
                    Set(words);
                else
                    Write(words, i + 1);
            }
            catch (FormatException exception)
            {
                throw Wrong(exception.Message, i + 1);
            }
        }
    }

    private void Set(string[] words)
    {
        var value = words.Length > 1 ? words[1] : throw new FormatException($"'{words[0]}' needs a value");
        switch (words[0])
        {
            case "tempo":
                Tempo = Motion.Number(value);
                break;
            case "swing":
                Swing = Motion.Number(value);
                break;
            case "level":
                Level = Motion.Number(value);
                break;
            case "key":
                (Sharps, _tonic) = (SharpsOf(value), Chord.Parse(value).Root);
                break;
            case "mode":
                Minor = value == "minor" ? new MinorMode(_tonic) : throw new FormatException($"unknown mode '{value}'");
                break;
            case "like":
                Read(_source.ReadText(value + ".score"));
                _section = null;
                break;
            case "without":
                foreach (var voice in words[1..])
                    _voices.Remove(voice);
                break;
            case "meter":
                (BeatsPerBar, EighthsPerBeat) = value switch
                {
                    "4/4" => (4, 2),
                    "3/4" => (3, 2),
                    "2/4" => (2, 2),
                    "6/8" => (2, 3),
                    "12/8" => (4, 3),
                    _ => throw new FormatException($"unknown meter '{value}'"),
                };
                break;
            case "form":
                Form = words[1..];
                break;
            case "kit":
                Kit = Orchestra.Has(value) ? value : throw new FormatException($"no drum kit '{value}'");
                break;
            case "voice" when words.Length > 2:
                _voices[value] = ReadVoice(value, words[2..]);
                break;
            case "drum" when words.Length > 2:
                _voices[value] = ReadDrum(value, words[2..]);
                break;
            default:
                throw new FormatException($"unknown word '{words[0]}'");
        }
    }

    private static ScoreVoice ReadVoice(string name, string[] words)
    {
        if (!Orchestra.Has(words[0]))
            throw new FormatException($"no instrument '{words[0]}'");
        var voice = new ScoreVoice(name, words[0]);
        for (var i = 1; i + 1 < words.Length; i += 2)
        {
            var value = words[i + 1];
            voice = words[i] switch
            {
                "volume" => voice with { Volume = Motion.Number(value) },
                "side" => voice with { Side = Motion.Number(value) },
                "echo" => voice with { Echo = Motion.Number(value) },
                "up" => voice with { Up = (int)Motion.Number(value) },
                "plays" => voice with { Pattern = value },
                _ => throw new FormatException($"unknown word '{words[i]}'"),
            };
        }

        return voice;
    }

    private ScoreVoice ReadDrum(string name, string[] words) => Orchestra.DrumKey(name) == null
        ? throw new FormatException($"no drum '{name}'")
        : new ScoreVoice(name, Kit) { Pattern = words[0], Volume = words.Length > 1 ? Motion.Number(words[1]) : 0.6f };

    /// <summary>"[A]", or "[A2 from A]" for a section that repeats much of another.</summary>
    private void Begin(string[] words, int line)
    {
        _section = new() { Line = line };
        _base = null;
        if (words is [_, "from", var other])
        {
            _base = _sections.GetValueOrDefault(other) ?? throw new FormatException($"no section '{other}' above");
            foreach (var (voice, pattern) in _base.Patterns)
                _section.Patterns[voice] = pattern;
            foreach (var (voice, leader) in _base.Leaders)
                _section.Leaders[voice] = leader;
            foreach (var (voice, bars) in _base.Bars)
                _section.Bars[voice] = [.. bars];
            _section.Loudness = _base.Loudness;
        }

        _sections[words[0]] = _section;
    }

    private void Write(string[] words, int line)
    {
        var voice = words[0];
        if (voice == "loudness")
            _section!.Loudness = Motion.Number(words[1]);
        else if (voice != Chords && !_voices.ContainsKey(voice))
            throw new FormatException($"no voice '{voice}'");
        else if (words is [_, "plays", var pattern])
            _section!.Patterns[voice] = pattern;
        else if (words is [_, "doubles" or "follows", var leader])
            _section!.Leaders[voice] = _voices.ContainsKey(leader)
                ? (leader, words[1] == "doubles")
                : throw new FormatException($"no voice '{leader}'");
        else if (words is [_, "rests"])
            Silence(voice);
        else
            WriteBars(voice, string.Join(' ', words[1..]), line);
    }

    private void Silence(string voice)
    {
        _section!.Patterns[voice] = "";
        _section.Bars.Remove(voice);
        _section.Leaders.Remove(voice);
    }

    private void WriteBars(string voice, string text, int line)
    {
        var texts = text.Trim('|', ' ').Split('|', StringSplitOptions.TrimEntries);
        var already = _section!.Bars.GetValueOrDefault(voice);
        // A second line in the same section goes on where the first ended; over a base it begins anew.
        var bars = already != null && (_base == null || !already.SequenceEqual(_base.Bars.GetValueOrDefault(voice) ?? []))
            ? already
            : [];
        foreach (var bar in texts)
        {
            if (bar != Same)
                bars.Add(new(bar, line));
            else if (_base?.Bars.GetValueOrDefault(voice) is { } like && bars.Count < like.Count)
                bars.Add(like[bars.Count]);
            else if (bars.Count > 0 && _base == null)
                bars.Add(bars[^1]);
            else
                throw new FormatException("% stands for a bar that is not there");
        }

        _section.Bars[voice] = bars;
    }

    private static int SharpsOf(string key)
    {
        // Each fifth up from C adds a sharp; a minor key has those of the major one three half tones above.
        var isMinor = key.EndsWith('m');
        var chord = Chord.Parse(isMinor ? key[..^1] : key);
        var sharps = (chord.Root + (isMinor ? 3 : 0)) * 7 % 12;
        return sharps > 6 ? sharps - 12 : sharps;
    }
}
