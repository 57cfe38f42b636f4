namespace Pelmora.ContentBuilder.Sounds;

/// <summary>The chords of a piece from beginning to end, in the order in which its form repeats them.</summary>
public sealed class Harmony
{
    private const double Nearly = 1e-6;

    private readonly List<(double Eighth, Chord Chord)> _chords = [];
    private readonly MinorMode? _minor;

    public Harmony(Score score)
    {
        _minor = score.Minor;
        foreach (var section in score.Sections)
        {
            var bars = section.Bars.GetValueOrDefault(Score.Chords)
                ?? throw score.Wrong("this section has no chords", section.Line);
            foreach (var bar in bars)
            {
                var names = bar.Text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
                for (var i = 0; i < names.Length; i++)
                    _chords.Add((EighthCount + i * score.EighthsPerBar / (double)names.Length,
                        score.Try(() => Chord.Parse(names[i]), bar.Line)));
                EighthCount += score.EighthsPerBar;
            }
        }
    }

    public int EighthCount { get; }

    public Chord At(double eighth) => _minor?.Of(WrittenAt(eighth)) ?? WrittenAt(eighth);

    /// <summary>The key that is heard for a written one.</summary>
    public int KeyAt(double eighth, int written) => _minor?.Of(written, WrittenAt(eighth)) ?? written;

    /// <summary>Where the next chord begins, or the piece ends.</summary>
    public double NextAfter(double eighth)
    {
        foreach (var (from, _) in _chords)
        {
            if (from > eighth + Nearly)
                return from;
        }

        return EighthCount;
    }

    private Chord WrittenAt(double eighth)
    {
        var found = _chords[0].Chord;
        foreach (var (from, chord) in _chords)
        {
            if (from > eighth + Nearly)
                break;
            found = chord;
        }

        return found;
    }
}
