/*
 * Turns the text of a bar into notes, one token at a time from the left: a loudness mark, a
 * triplet mark, or a note, chord or rest. Place and triplet count start anew with each bar, but
 * loudness stays in the reader, so one reader must get the bars of a melody in order. Read is an
 * iterator: loudness changes and a FormatException come only while its result is enumerated.
 */
using System.Text.RegularExpressions;

namespace Pelmora.ContentBuilder.Sounds;

/// <summary>A note of a melody, or several at once, or a rest; its place and length in eighths of its bar.</summary>
public readonly record struct WrittenNote(double At, double Length, IReadOnlyList<int> Keys, bool GoesOn, float Loudness);

/// <summary>Reads the letters of a melody in a key with some sharps, or flats when below 0.</summary>
public sealed partial class MelodyReader(int sharps)
{
    private const string SharpOrder = "FCGDAEB";

    private static readonly Dictionary<string, float> Dynamics = new()
    {
        ["!pp!"] = 0.45f, ["!p!"] = 0.6f, ["!mp!"] = 0.75f, ["!mf!"] = 0.85f, ["!f!"] = 1, ["!ff!"] = 1.15f,
    };

    // Holds from bar to bar.
    private float _loudness = Dynamics["!mf!"];

    public IEnumerable<WrittenNote> Read(string bar)
    {
        var (at, tripletNotes, place) = (0.0, 0, 0);
        while (place < bar.Length)
        {
            // \G pins the match to this place, so a letter that cannot be read is reported and not
            // skipped.
            var match = NoteText().Match(bar, place);
            if (!match.Success || match.Length == 0)
                throw new FormatException($"'{bar[place..]}' is no note");
            place += match.Length;

            if (match.Groups["loudness"].Success)
                _loudness = Dynamics.TryGetValue(match.Groups["loudness"].Value, out var level)
                    ? level
                    : throw new FormatException($"unknown '{match.Value}'");
            else if (match.Groups["triplet"].Success)
                tripletNotes = 3;
            else
            {
                // A rest uses up one of the three too. After "(3", c c c start at 0, 2/3 and 4/3
                // and fill 2 eighths.
                var length = LengthOf(match.Groups["length"].Value) * (tripletNotes-- > 0 ? 2 / 3.0 : 1);
                yield return new(at, length, KeysOf(match), match.Groups["tie"].Length > 0, _loudness);
                at += length;
            }
        }
    }

    [GeneratedRegex(@"\G(?:(?<loudness>!\w+!)|(?<triplet>\(3)|(?:(?<rest>z)|\[(?<notes>[^\]]+)\]|(?<notes>[_^=]?[A-Ga-g][,']*))(?<length>\d*(?:/\d*)?)(?<tie>-?))\s*")]
    private static partial Regex NoteText();

    [GeneratedRegex("(?<accidental>[_^=]?)(?<letter>[A-Ga-g])(?<octave>[,']*)")]
    private static partial Regex KeyText();

    /// <summary>
    /// A rest has no notes group, so its array is empty.
    /// </summary>
    private int[] KeysOf(Match match) => [.. KeyText().Matches(match.Groups["notes"].Value).Select(KeyOf)];

    private int KeyOf(Match note)
    {
        var letter = note.Groups["letter"].Value[0];
        var name = char.ToUpperInvariant(letter);
        // "C" is in octave 4, "c" in 5, "C," in 3.
        var octave = note.Groups["octave"].Value.Sum(mark => mark == ',' ? -1 : 1) + (char.IsLower(letter) ? 5 : 4);
        var place = SharpOrder.IndexOf(name);
        // A written sign beats the key, for this note only. With 2 sharps F (place 0) and C (1)
        // rise; with -1 only B (6) sinks, as 1 > 6 - 6.
        var shift = note.Groups["accidental"].Value switch
        {
            "^" => 1,
            "_" => -1,
            "=" => 0,
            _ when sharps > place => 1,
            _ when -sharps > 6 - place => -1,
            _ => 0,
        };
        return Pitch.KeyOf($"{name}{octave}")!.Value + shift;
    }

    /// <summary>
    /// "3/2" gives 1.5, "/4" gives 0.25, "/" gives 0.5, and no text gives 1.
    /// </summary>
    private static double LengthOf(string text)
    {
        if (text.Length == 0)
            return 1;
        var halves = text.Split('/');
        var whole = halves[0].Length > 0 ? int.Parse(halves[0]) : 1;
        return halves.Length == 1 ? whole : whole / (double)(halves[1].Length > 0 ? int.Parse(halves[1]) : 2);
    }
}
