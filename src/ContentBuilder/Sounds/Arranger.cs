using System.Text.RegularExpressions;

namespace Pelmora.ContentBuilder.Sounds;

/// <summary>Turns a score into what each player plays, once through.</summary>
public sealed partial class Arranger
{
    private const int ChordMiddle = 64;
    private const int BassMiddle = 40;
    private const string SharpOrder = "FCGDAEB";
    private const double JitterSeconds = 0.005;

    private static readonly Dictionary<string, float> Dynamics = new()
    {
        ["!pp!"] = 0.45f, ["!p!"] = 0.6f, ["!mp!"] = 0.75f, ["!mf!"] = 0.85f, ["!f!"] = 1, ["!ff!"] = 1.15f,
    };

    private readonly Score _score;
    // People are never exact, but the same piece must come out the same every time.
    private readonly Random _chance = new(1);
    private readonly List<(double Eighth, Chord Chord)> _chords = [];

    public Arranger(Score score)
    {
        _score = score;
        var eighth = 0;
        foreach (var section in score.Sections)
        {
            var bars = section.Bars.GetValueOrDefault(Score.Chords) ?? throw score.Wrong("this section has no chords", section.Line);
            foreach (var bar in bars)
            {
                var names = bar.Text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
                for (var i = 0; i < names.Length; i++)
                    _chords.Add((eighth + i * score.EighthsPerBar / (double)names.Length, Try(() => Chord.Parse(names[i]), bar)));
                eighth += score.EighthsPerBar;
            }
        }

        EighthCount = eighth;
    }

    public int EighthCount { get; }
    public double Seconds => TimeOf(EighthCount);

    public IReadOnlyList<Part> Arrange()
    {
        var parts = new List<Part>();
        var drums = new List<Note>();
        foreach (var voice in _score.Voices)
        {
            var drum = Orchestra.DrumKey(voice.Name);
            var notes = new List<Note>();
            var start = 0;
            foreach (var section in _score.Sections)
            {
                var barCount = section.Bars[Score.Chords].Count;
                var isLed = section.Leaders.TryGetValue(voice.Name, out var lead);
                var written = section.Bars.GetValueOrDefault(isLed ? lead.Leader : voice.Name);
                if (written is { Count: > 0 })
                {
                    if (written.Count != barCount)
                        throw _score.Wrong($"{voice.Name} has {written.Count} bars here, the chords {barCount}", written[0].Line);
                    Read(voice, section, written, start, isLed && !lead.IsDouble, notes);
                }
                else
                {
                    var pattern = section.Patterns.GetValueOrDefault(voice.Name, voice.Pattern);
                    if (pattern.Length > 0)
                        Try(() => Repeat(voice, section, pattern, start, barCount, drum, notes), new("", section.Line));
                }

                start += barCount * _score.EighthsPerBar;
            }

            if (drum != null)
                drums.AddRange(notes);
            else if (notes.Count > 0)
                parts.Add(new(voice.Instrument, notes, voice.Volume, voice.Side, voice.Echo));
        }

        if (drums.Count > 0)
            parts.Add(new(_score.Kit, drums, 0.8f));
        return parts;
    }

    /// <summary>The chord that sounds at an eighth.</summary>
    public Chord ChordAt(double eighth) => _score.Minor?.Of(WrittenChordAt(eighth)) ?? WrittenChordAt(eighth);

    private Chord WrittenChordAt(double eighth)
    {
        var found = _chords[0].Chord;
        foreach (var (from, chord) in _chords)
        {
            if (from > eighth + 1e-6)
                break;
            found = chord;
        }

        return found;
    }

    private double NextChordAfter(double eighth)
    {
        foreach (var (from, _) in _chords)
        {
            if (from > eighth + 1e-6)
                return from;
        }

        return EighthCount;
    }

    /// <summary>The seconds at an eighth. With swing the first half of each beat is longer than the second.</summary>
    public double TimeOf(double eighth)
    {
        var perBeat = _score.EighthsPerBeat;
        var beat = Math.Floor(eighth / perBeat);
        var part = eighth / perBeat - beat;
        if (perBeat == 2)
            part = part < 0.5 ? part * (1 + _score.Swing) : 1 - (1 - part) * (1 - _score.Swing);
        return (beat + part) * 60 / _score.Tempo;
    }

    [GeneratedRegex(@"\G(?:(?<loud>!\w+!)|(?<triplet>\(3)|(?<accidental>[_^=]?)(?<letter>[A-Ga-gz])(?<octave>[,']*)|(?<chord>\[[^\]]+\]))(?<length>\d*(?:/\d*)?)(?<tie>-?)\s*")]
    private static partial Regex NoteText();

    [GeneratedRegex(@"(?<accidental>[_^=]?)(?<letter>[A-Ga-g])(?<octave>[,']*)")]
    private static partial Regex ChordNote();

    private void Read(ScoreVoice voice, ScoreSection section, IReadOnlyList<WrittenBar> bars, double start, bool isBelow, List<Note> notes)
    {
        var (loud, tripletNotes) = (0.85f, 0);
        var tied = new List<(int Key, double From)>();
        for (var i = 0; i < bars.Count; i++, start += _score.EighthsPerBar)
        {
            var (at, place) = (0.0, 0);
            var text = bars[i].Text;
            while (place < text.Length)
            {
                var match = NoteText().Match(text, place);
                if (!match.Success || match.Length == 0)
                    throw _score.Wrong($"'{text[place..]}' is no note", bars[i].Line);
                place += match.Length;
                if (match.Groups["loud"].Success)
                {
                    loud = Dynamics.TryGetValue(match.Groups["loud"].Value, out var level) ? level : throw _score.Wrong($"unknown {match.Value}", bars[i].Line);
                    continue;
                }

                if (match.Groups["triplet"].Success)
                {
                    tripletNotes = 3;
                    continue;
                }

                var length = LengthOf(match.Groups["length"].Value) * (tripletNotes-- > 0 ? 2 / 3.0 : 1);
                var chord = WrittenChordAt(start + at);
                var written = match.Groups["chord"].Success ? ChordNote().Matches(match.Groups["chord"].Value).Select(KeyOf)
                    : match.Groups["letter"].Value == "z" ? [] : [KeyOf(match)];
                var held = tied.ToArray();
                tied.Clear();
                foreach (var note in written)
                {
                    var key = _score.Minor?.Of(note, chord) ?? note;
                    if (isBelow)
                        key = ToneBelow(key, ChordAt(start + at));
                    var before = Array.FindIndex(held, one => one.Key == key);
                    var from = before < 0 ? start + at : held[before].From;
                    if (before >= 0)
                        held[before].Key = 0;
                    if (match.Groups["tie"].Length > 0)
                        tied.Add((key, from));
                    else
                        notes.Add(Play(from, start + at + length, key + voice.Up, loud * section.Loudness));
                }

                End(held, start + at);
                at += length;
            }

            if (Math.Abs(at - _score.EighthsPerBar) > 0.01)
                throw _score.Wrong($"bar {i + 1} of {voice.Name}, '{text}', lasts {at:0.##} eighths, not {_score.EighthsPerBar}", bars[i].Line);
        }

        End(tied, start);

        // What was to go on and did not ends here.
        void End(IEnumerable<(int Key, double From)> held, double eighth) =>
            notes.AddRange(held.Where(one => one.Key > 0).Select(one => Play(one.From, eighth, one.Key + voice.Up, loud * section.Loudness)));
    }

    /// <summary>
    /// A pattern goes round, bar by bar: x is the whole chord, a b c d its tones from below, 1 3 5 7 8 those of a bass,
    /// capitals and x in a drum are louder than o, a dot lets the last note ring and a comma ends it.
    /// </summary>
    private void Repeat(ScoreVoice voice, ScoreSection section, string pattern, double start, int barCount, int? drum, List<Note> notes)
    {
        var bars = pattern.Trim('|').Split('|');
        IReadOnlyList<int> voicing = [];
        for (var i = 0; i < barCount; i++, start += _score.EighthsPerBar)
        {
            var steps = bars[i % bars.Length];
            var step = _score.EighthsPerBar / (double)steps.Length;
            for (var j = 0; j < steps.Length; j++)
            {
                if (steps[j] is '.' or ',')
                    continue;
                var end = j + 1;
                while (end < steps.Length && steps[end] == '.')
                    end++;
                var from = start + j * step;
                var force = (char.IsUpper(steps[j]) ? 1.1f : steps[j] == 'o' ? 0.5f : 0.8f) * section.Loudness;
                if (drum is { } key)
                {
                    notes.Add(Play(from, start + end * step, key, force * MathF.Sqrt(voice.Volume)));
                    continue;
                }

                // What rings into another chord is struck anew with it.
                for (double to; from < start + end * step - 1e-6; from = to)
                {
                    to = Math.Min(start + end * step, NextChordAfter(from));
                    var chord = ChordAt(from);
                    voicing = chord.Voicing(ChordMiddle, voicing);
                    foreach (var tone in TonesOf(char.ToLowerInvariant(steps[j]), chord, voicing))
                        notes.Add(Play(from, to, tone + voice.Up, force));
                }
            }
        }
    }

    private static IEnumerable<int> TonesOf(char step, Chord chord, IReadOnlyList<int> voicing) => step switch
    {
        'x' or 'o' => voicing,
        >= 'a' and <= 'd' => [step - 'a' < voicing.Count ? voicing[step - 'a'] : voicing[(step - 'a') % voicing.Count] + 12],
        _ => [chord.BassKey(step, BassMiddle)],
    };

    private Note Play(double fromEighth, double toEighth, int key, float force)
    {
        var place = fromEighth % _score.EighthsPerBar;
        var accent = place < 0.01 ? 1.06f : place % _score.EighthsPerBeat < 0.01 ? 1 : 0.9f;
        var from = Math.Max(0, TimeOf(fromEighth) + (_chance.NextDouble() - 0.5) * 2 * JitterSeconds);
        var varied = force * accent * (0.96f + 0.08f * (float)_chance.NextDouble());
        return new(from, Math.Max(0.04, TimeOf(toEighth) - from - 0.01), key, Math.Clamp(varied * 0.8f, 0.05f, 1));
    }

    private int KeyOf(Match note)
    {
        var letter = note.Groups["letter"].Value[0];
        var name = char.ToUpperInvariant(letter);
        var octave = note.Groups["octave"].Value.Sum(mark => mark == ',' ? -1 : 1) + (char.IsLower(letter) ? 5 : 4);
        var place = SharpOrder.IndexOf(name);
        var shift = note.Groups["accidental"].Value switch
        {
            "^" => 1,
            "_" => -1,
            "=" => 0,
            _ when _score.Sharps > place => 1,
            _ when -_score.Sharps > 6 - place => -1,
            _ => 0,
        };
        return Pitch.KeyOf($"{name}{octave}")!.Value + shift;
    }

    /// <summary>A second voice sounds sweet a third or more below the first, on a tone of the chord.</summary>
    private static int ToneBelow(int key, Chord chord)
    {
        key -= 3;
        while (!chord.Has(key))
            key--;
        return key;
    }

    private static double LengthOf(string text)
    {
        if (text.Length == 0)
            return 1;
        var halves = text.Split('/');
        var whole = halves[0].Length > 0 ? int.Parse(halves[0]) : 1;
        return halves.Length == 1 ? whole : whole / (double)(halves[1].Length > 0 ? int.Parse(halves[1]) : 2);
    }

    private void Try(Action act, WrittenBar bar) => Try(() =>
    {
        act();
        return true;
    }, bar);

    private T Try<T>(Func<T> read, WrittenBar bar)
    {
        try
        {
            return read();
        }
        catch (FormatException exception)
        {
            throw _score.Wrong(exception.Message, bar.Line);
        }
    }
}
