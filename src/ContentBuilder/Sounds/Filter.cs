/*
 * Runs samples through a second-order filter whose shape is fixed by the factory method that made
 * it. Tune turns frequency and sharpness into five coefficients, and Next applies them to one
 * sample and keeps two values for the samples to come. An instance therefore belongs to one
 * channel and needs its samples in order. Tune may be called between samples, as it leaves those
 * two values alone.
 */
using Pelmora.Engine.Audio;

namespace Pelmora.ContentBuilder.Sounds;

/// <summary>Lets some of the tones through. Its frequency may move while it works.</summary>
public sealed class Filter
{
    private readonly Kind _kind;
    private readonly float _decibels;
    private float _frequency = -1;
    private float _sharpness = -1;
    private double _b0, _b1, _b2, _a1, _a2;
    private double _z1, _z2;

    private Filter(Kind kind, float frequency, float sharpness, float decibels = 0)
    {
        (_kind, _decibels) = (kind, decibels);
        Tune(frequency, sharpness);
    }

    private enum Kind
    {
        LowPass,
        HighPass,
        Band,
        HighShelf,
    }

    public static Filter LowPass(float frequency, float sharpness = 0.707f) => new(Kind.LowPass, frequency, sharpness);
    public static Filter HighPass(float frequency, float sharpness = 0.707f) => new(Kind.HighPass, frequency, sharpness);
    public static Filter Band(float frequency, float sharpness = 1) => new(Kind.Band, frequency, sharpness);
    public static Filter HighShelf(float frequency, float decibels) => new(Kind.HighShelf, frequency, 0.707f, decibels);

    public void Tune(float frequency, float sharpness)
    {
        // LayerPlayer tunes before each sample, so the costly sines are skipped while nothing
        // moves.
        if (frequency == _frequency && sharpness == _sharpness)
            return;
        (_frequency, _sharpness) = (frequency, sharpness);

        // The formulas only hold below half the frame rate, so the frequency is kept just under
        // it.
        var turn = Math.Tau * Math.Clamp(frequency, 10, 0.48 * Sound.FramesPerSecond) / Sound.FramesPerSecond;
        var (cos, alpha) = (Math.Cos(turn), Math.Sin(turn) / (2 * Math.Max(sharpness, 0.05f)));
        var (a0, a1, a2) = (1 + alpha, -2 * cos, 1 - alpha);
        var (b0, b1, b2) = _kind switch
        {
            Kind.LowPass => ((1 - cos) / 2, 1 - cos, (1 - cos) / 2),
            Kind.HighPass => ((1 + cos) / 2, -1 - cos, (1 + cos) / 2),
            Kind.Band => (alpha, 0.0, -alpha),
            _ => default,
        };
        if (_kind == Kind.HighShelf)
        {
            // Dividing by 40 gives the square root of the wanted gain, which the shelf applies
            // twice: 4 decibels give 1.259, and high tones grow by 1.259 squared, about 1.585.
            var gain = Math.Pow(10, _decibels / 40);
            var root = 2 * Math.Sqrt(gain) * alpha;
            (b0, b1, b2) = (gain * (gain + 1 + (gain - 1) * cos + root), -2 * gain * (gain - 1 + (gain + 1) * cos),
                gain * (gain + 1 + (gain - 1) * cos - root));
            (a0, a1, a2) =
                (gain + 1 - (gain - 1) * cos + root, 2 * (gain - 1 - (gain + 1) * cos), gain + 1 - (gain - 1) * cos - root);
        }

        (_b0, _b1, _b2, _a1, _a2) = (b0 / a0, b1 / a0, b2 / a0, a1 / a0, a2 / a0);
    }

    public float Next(float sample)
    {
        var result = _b0 * sample + _z1;
        // Needs the old _z2, so it must come before the line that replaces it.
        _z1 = _b1 * sample - _a1 * result + _z2;
        _z2 = _b2 * sample - _a2 * result;
        return (float)result;
    }
}
