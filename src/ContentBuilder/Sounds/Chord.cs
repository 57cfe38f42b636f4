namespace Pelmora.ContentBuilder.Sounds;

/// <summary>
/// A chord such as "Am7" or "F/A": its root and bass from 0, a C, to 11, and its tones in half tones above the root.
/// </summary>
public sealed record Chord(int Root, IReadOnlyList<int> Tones, int Bass)
{
    private static readonly Dictionary<string, int[]> Kinds = new()
    {
        [""] = [0, 4, 7], ["m"] = [0, 3, 7], ["7"] = [0, 4, 7, 10], ["m7"] = [0, 3, 7, 10],
        ["maj7"] = [0, 4, 7, 11], ["6"] = [0, 4, 7, 9],
        ["m6"] = [0, 3, 7, 9], ["dim"] = [0, 3, 6], ["dim7"] = [0, 3, 6, 9], ["m7b5"] = [0, 3, 6, 10],
        ["aug"] = [0, 4, 8], ["sus4"] = [0, 5, 7],
        ["sus2"] = [0, 2, 7], ["7sus4"] = [0, 5, 7, 10], ["add9"] = [0, 2, 4, 7], ["9"] = [0, 2, 4, 10], ["5"] = [0, 7],
    };

    public static Chord Parse(string name)
    {
        var halves = name.Split('/');
        var root = RootOf(halves[0], out var kind);
        if (!Kinds.TryGetValue(kind, out var tones))
            throw new FormatException($"unknown chord '{name}'");
        return new(root, tones, halves.Length > 1 ? RootOf(halves[1], out _) : root);
    }

    public bool Has(int key) => Tones.Contains(((key - Root) % 12 + 12) % 12);

    /// <summary>
    /// All tones once, around a middle key and as near as possible to the chord before: a hand on a keyboard moves no
    /// farther than it must.
    /// </summary>
    public int[] Voicing(int middle, IReadOnlyList<int> before)
    {
        var best = Array.Empty<int>();
        var least = double.MaxValue;
        for (var lowest = middle - 12; lowest < middle; lowest++)
        {
            if (!Has(lowest))
                continue;
            var keys = Enumerable.Range(lowest, 12).Where(Has).ToArray();
            var distance = Math.Abs(keys.Average() - middle) * 0.5;
            for (var i = 0; i < keys.Length && before.Count > 0; i++)
                distance += before.Min(key => Math.Abs(key - keys[i]));
            if (distance < least)
                (best, least) = (keys, distance);
        }

        return best;
    }

    /// <summary>The tone that a bass line calls 1, 3, 5, 7 or 8, above or below a root that lies around a middle key.</summary>
    public int BassKey(char degree, int middle)
    {
        var root = middle - 6 + ((Bass - middle + 6) % 12 + 12) % 12;
        var above = degree switch
        {
            '1' => 0,
            '8' => 12,
            '3' => Tones.FirstOrDefault(tone => tone is > 2 and < 6, 4),
            '5' => Tones.FirstOrDefault(tone => tone is > 5 and < 9, 7),
            '7' => Tones.FirstOrDefault(tone => tone > 8, 9),
            _ => throw new FormatException($"a bass plays 1, 3, 5, 7 or 8, not '{degree}'"),
        };
        var key = root - ((Bass - Root) % 12 + 12) % 12 * (degree is '3' or '5' or '7' ? 1 : 0) + above;
        // A fifth sounds rounder below a high root than above it.
        return degree == '5' && key > middle + 5 ? key - 12 : key;
    }

    private static int RootOf(string name, out string rest)
    {
        var isShifted = name.Length > 1 && name[1] is '#' or 'b';
        rest = name.Length > 0 ? name[(isShifted ? 2 : 1)..] : "";
        return Pitch.KeyOf((isShifted ? name[..2] : name[..Math.Min(1, name.Length)]) + "0") is { } key
            ? ((key % 12) + 12) % 12
            : throw new FormatException($"unknown chord '{name}'");
    }
}
