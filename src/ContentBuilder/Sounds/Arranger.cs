/*
 * Works through the score voice by voice and section by section, and gathers timed notes into
 * parts. Play picks Sing, which follows a written melody, or Accompany, which repeats a pattern
 * over the chords of Harmony. Both count in eighths from the start of the piece and leave it to
 * Strike to turn these into seconds with TimeOf. Voices share one seeded random source, so the
 * order in which notes are struck is part of the result: one more draw alters what comes after it.
 */
namespace Pelmora.ContentBuilder.Sounds;

/// <summary>Turns a score into what each player plays, once through.</summary>
public sealed class Arranger
{
    private const int ChordMiddle = 64;
    private const int BassMiddle = 40;
    private const double JitterSeconds = 0.005;

    private readonly Score _score;
    // People are never exact, but the same piece must come out the same every time.
    private readonly Random _chance = new(1);

    public Arranger(Score score) => (_score, Harmony) = (score, new(score));

    public Harmony Harmony { get; }
    public double Seconds => TimeOf(Harmony.EighthCount);

    public IReadOnlyList<Part> Arrange()
    {
        var parts = new List<Part>();
        var drums = new List<Note>();
        foreach (var voice in _score.Voices)
        {
            var notes = new List<Note>();
            var start = 0;
            foreach (var section in _score.Sections)
            {
                Play(voice, section, start, notes);
                // The chord bars alone set a section's length, so each voice enters the next
                // section at the same eighth.
                start += section.Bars[Score.Chords].Count * _score.EighthsPerBar;
            }

            if (Orchestra.DrumKey(voice.Name) != null)
                drums.AddRange(notes);
            else if (notes.Count > 0)
                parts.Add(new(voice.Instrument, notes, voice.Volume, voice.Side, voice.Echo));
        }

        if (drums.Count > 0)
            parts.Add(new(_score.Kit, drums, 0.8f));
        return parts;
    }

    /// <summary>The seconds at an eighth. With swing the first half of each beat is longer than the second.</summary>
    public double TimeOf(double eighth)
    {
        var perBeat = _score.EighthsPerBeat;
        var beat = Math.Floor(eighth / perBeat);
        var part = eighth / perBeat - beat;
        // Both halves meet at the same point, so time never runs backwards. With a swing of 0.2
        // the second eighth of a beat, part 0.5, moves to 1 - 0.5 * 0.8 = 0.6 of the beat. Beats
        // of another length stay even.
        if (perBeat == 2)
            part = part < 0.5 ? part * (1 + _score.Swing) : 1 - (1 - part) * (1 - _score.Swing);
        return (beat + part) * 60 / _score.Tempo;
    }

    /// <summary>A melody where one is written, also one of another voice; else the voice's pattern.</summary>
    private void Play(ScoreVoice voice, ScoreSection section, double start, List<Note> notes)
    {
        var barCount = section.Bars[Score.Chords].Count;
        var isLed = section.Leaders.TryGetValue(voice.Name, out var lead);
        // A leader goes before the voice's own bars. An empty melody counts as none and leads on
        // to the pattern.
        if (section.Bars.GetValueOrDefault(isLed ? lead.Leader : voice.Name) is { Count: > 0 } melody)
        {
            if (melody.Count != barCount)
                throw _score.Wrong($"{voice.Name} has {melody.Count} bars here, the chords {barCount}", melody[0].Line);
            Sing(voice, section.Loudness, melody, start, isBelow: isLed && !lead.IsDouble, notes);
            return;
        }

        // Outer bar lines are trimmed, or splitting would give empty patterns at both ends.
        var pattern = section.Patterns.GetValueOrDefault(voice.Name, voice.Pattern).Trim('|').Split('|');
        IReadOnlyList<int> voicing = [];
        for (var i = 0; i < barCount; i++)
        {
            var barStart = start + i * _score.EighthsPerBar;
            // Two patterns over five bars play as 0, 1, 0, 1, 0. The returned voicing goes into
            // the next bar, so the hand moves smoothly across bar lines; each section starts
            // afresh.
            voicing = _score.Try(() => Accompany(voice, section.Loudness, pattern[i % pattern.Length], barStart, voicing, notes),
                section.Line);
        }
    }

    private void Sing(ScoreVoice voice, float loudness, IReadOnlyList<WrittenBar> bars, double start,
        bool isBelow, List<Note> notes)
    {
        var reader = new MelodyReader(_score.Sharps);
        // Keys that sound but have no end yet, without the voice's shift, which is added when they
        // are struck. The list outlives a bar, so a tone can be held over the bar line.
        var held = new List<(int Key, double From, float Loudness)>();
        foreach (var bar in bars)
        {
            var length = 0.0;
            foreach (var written in _score.Try(() => reader.Read(bar.Text).ToArray(), bar.Line))
            {
                var at = start + written.At;
                var keys = written.Keys.Select(key => Harmony.KeyAt(at, key))
                    .Select(key => isBelow ? ToneBelow(key, Harmony.At(at)) : key).ToArray();
                // Ends only what the new keys don't continue. A held C and E followed by C and G
                // end the E, let the C ring on as one note and begin the G.
                EndHeld(at, except: keys);
                foreach (var key in keys.Where(key => held.All(one => one.Key != key)))
                    held.Add((key, at, written.Loudness * loudness));
                length = written.At + written.Length;
                if (!written.GoesOn)
                    EndHeld(start + length, except: []);
            }

            if (Math.Abs(length - _score.EighthsPerBar) > 0.01)
                throw _score.Wrong($"'{bar.Text}' of {voice.Name} lasts {length:0.##} eighths, not {_score.EighthsPerBar}",
                    bar.Line);
            start += _score.EighthsPerBar;
        }

        EndHeld(start, except: []);

        void EndHeld(double eighth, int[] except)
        {
            // The notes must be taken from the list before the next statement removes them.
            notes.AddRange(held.Where(one => !except.Contains(one.Key))
                .Select(one => Strike(one.From, eighth, one.Key + voice.Up, one.Loudness)));
            held.RemoveAll(one => !except.Contains(one.Key));
        }
    }

    /// <summary>
    /// One bar of a pattern: x is the whole chord, a b c d its tones from below, 1 3 5 7 8 those of a bass, o is softer than x,
    /// capitals are louder, a dot lets the last note ring and a comma ends it. Gives the hand's last position.
    /// </summary>
    private IReadOnlyList<int> Accompany(
        ScoreVoice voice, float loudness, string steps, double start, IReadOnlyList<int> voicing, List<Note> notes)
    {
        var step = _score.EighthsPerBar / (double)steps.Length;
        for (var i = 0; i < steps.Length; i++)
        {
            if (steps[i] is '.' or ',')
                continue;
            // Counts the dots that follow; -1 means that the note rings to the end of the bar. In
            // "x..x" the first note finds 2, and so lasts three steps.
            var ringing = steps.AsSpan(i + 1).IndexOfAnyExcept('.');
            var end = start + (ringing < 0 ? steps.Length : i + 1 + ringing) * step;
            var from = start + i * step;
            var force = (char.IsUpper(steps[i]) ? 1.1f : steps[i] == 'o' ? 0.5f : 0.8f) * loudness;
            if (Orchestra.DrumKey(voice.Name) is { } drum)
            {
                // Drums are merged into one part with a single volume, so each drum's own volume
                // has to go into its force.
                notes.Add(Strike(from, end, drum, force * MathF.Sqrt(voice.Volume)));
                continue;
            }

            // What rings into another chord is struck anew with it.
            for (double to; from < end - 1e-6; from = to)
            {
                // A note from eighth 2 to 8 with a new chord at 4 is struck at 2 and again at 4.
                to = Math.Min(end, Harmony.NextAfter(from));
                var chord = Harmony.At(from);
                voicing = chord.Voicing(ChordMiddle, voicing);
                foreach (var tone in TonesOf(char.ToLowerInvariant(steps[i]), chord, voicing))
                    notes.Add(Strike(from, to, tone + voice.Up, force));
            }
        }

        return voicing;
    }

    /// <summary>
    /// Letters beyond the chord's size start again an octave higher: d on a chord of three tones is
    /// its lowest tone plus 12. Signs that are no bass degree fail in BassKey.
    /// </summary>
    private static IEnumerable<int> TonesOf(char step, Chord chord, IReadOnlyList<int> voicing) => step switch
    {
        'x' or 'o' => voicing,
        >= 'a' and <= 'd' => [voicing[(step - 'a') % voicing.Count] + (step - 'a') / voicing.Count * 12],
        _ => [chord.BassKey(step, BassMiddle)],
    };

    /// <summary>A second voice sounds sweet a third or more below the first, on a tone of the chord.</summary>
    private static int ToneBelow(int key, Chord chord)
    {
        // Over a C chord, 64 becomes 61 and then falls to 60, the nearest chord tone.
        key -= 3;
        while (!chord.Has(key))
            key--;
        return key;
    }

    private Note Strike(double fromEighth, double toEighth, int key, float force)
    {
        var place = fromEighth % _score.EighthsPerBar;
        var accent = place < 0.01 ? 1.06f : place % _score.EighthsPerBeat < 0.01 ? 1 : 0.9f;
        // The start strays by up to 5 milliseconds either way, and the first note must not fall
        // before zero.
        var from = Math.Max(0, TimeOf(fromEighth) + (_chance.NextDouble() - 0.5) * 2 * JitterSeconds);
        var varied = force * accent * (0.96f + 0.08f * (float)_chance.NextDouble());
        // Ending a hundredth of a second early parts a note from the next on the same key; very
        // short notes still last 0.04 seconds.
        return new(from, Math.Max(0.04, TimeOf(toEighth) - from - 0.01), key, Math.Clamp(varied * 0.8f, 0.05f, 1));
    }
}
