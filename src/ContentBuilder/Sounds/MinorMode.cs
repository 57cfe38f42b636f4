namespace Pelmora.ContentBuilder.Sounds;

/// <summary>
/// Turns music in a major key into the same in minor: the cheerful song of a whole year becomes one for ghosts.
/// </summary>
public sealed class MinorMode(int tonic)
{
    private const int Dominant = 7;
    private const int LeadingTone = 11;

    public Chord Of(Chord chord)
    {
        var degree = DegreeOf(chord.Root);
        var root = Lower(degree, degree);
        return new(
            (root + tonic) % 12,
            [.. chord.Tones.Select(tone => (Lower(DegreeOf(chord.Root + tone), degree) - root + 12) % 12).Order()],
            (Lower(DegreeOf(chord.Bass), degree) + tonic) % 12);
    }

    /// <summary>The key that stands for another while a chord sounds. The chord is the one in major.</summary>
    public int Of(int key, Chord chord) => key - DegreeOf(key) + Lower(DegreeOf(key), DegreeOf(chord.Root));

    private int DegreeOf(int key) => ((key - tonic) % 12 + 12) % 12;

    /// <summary>Third, sixth and seventh sink, but the chord that leads home keeps its leading tone.</summary>
    private static int Lower(int degree, int chordDegree) =>
        degree is 4 or 9 || degree == LeadingTone && chordDegree != Dominant ? degree - 1 : degree;
}
