using System.Globalization;

namespace Pelmora.ContentBuilder.Sounds;

/// <summary>Names of notes and their frequencies.</summary>
public static class Pitch
{
    private const string Letters = "C D EF G A B";

    /// <summary>"C4" is 60, the C in the middle; "F#5" and "Bb3" work too.</summary>
    public static int? KeyOf(string name)
    {
        var step = name.Length < 2 || name[0] == ' ' ? -1 : Letters.IndexOf(char.ToUpperInvariant(name[0]));
        var rest = step < 0 ? "" : name[1..];
        var shift = rest.StartsWith('#') ? 1 : rest.StartsWith('b') ? -1 : 0;
        return int.TryParse(shift == 0
            ? rest
            : rest[1..], NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var octave) && step >= 0
            ? (octave + 1) * 12 + step + shift
            : null;
    }

    public static float FrequencyOf(float key) => 440 * MathF.Pow(2, (key - 69) / 12);

    /// <summary>How much faster something vibrates that is some half tones higher.</summary>
    public static float Ratio(float halfTones) => MathF.Pow(2, halfTones / 12);
}
