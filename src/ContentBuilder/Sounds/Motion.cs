using System.Globalization;

namespace Pelmora.ContentBuilder.Sounds;

/// <summary>
/// A value that moves while a sound lasts: "300>900" rises evenly, "300>900@0.2>600" is at 900 after a fifth of the time.
/// </summary>
public sealed class Motion
{
    private readonly (float Time, float Value)[] _points;
    private readonly bool _isRatio;

    private Motion((float Time, float Value)[] points, bool isRatio) => (_points, _isRatio) = (points, isRatio);

    public static Motion Of(float value) => new([(0, value)], false);

    /// <summary>Frequencies move by ratio, as the ear counts them, and may be given as notes.</summary>
    public static Motion Parse(string text, bool isFrequency = false)
    {
        var words = text.Split('>');
        var points = new (float, float)[words.Length];
        for (var i = 0; i < words.Length; i++)
        {
            var parts = words[i].Split('@');
            var value = isFrequency && Pitch.KeyOf(parts[0]) is { } key ? Pitch.FrequencyOf(key) : Number(parts[0]);
            var time = parts.Length > 1 ? Number(parts[1]) : i / (float)Math.Max(1, words.Length - 1);
            points[i] = (time, isFrequency ? Math.Max(value, 1) : value);
        }

        return new(points, isFrequency);
    }

    public static float Number(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new FormatException($"'{text}' is no number");

    /// <summary>At 0 to 1 of the time.</summary>
    public float At(float time)
    {
        var i = 1;
        while (i < _points.Length && _points[i].Time < time)
            i++;
        if (i >= _points.Length)
            return _points[^1].Value;
        var (from, to) = (_points[i - 1], _points[i]);
        var part = Math.Clamp((time - from.Time) / Math.Max(to.Time - from.Time, 1e-6f), 0, 1);
        return _isRatio ? from.Value * MathF.Pow(to.Value / from.Value, part) : from.Value + (to.Value - from.Value) * part;
    }
}
