/*
 * Renders one layer of a sound and adds it to a mix. For each repetition AddTo chooses time, pitch
 * and side, then has Play fetch a note from the Orchestra or Vibrate build one from a wave or
 * noise. Both pass it through Shape, which filters it and moves its volume, reading the layer's
 * motions at a time from 0 to 1. The order of draws from the shared random source decides the
 * sound, so adding or moving one changes what follows.
 */
using Pelmora.Engine.Audio;

namespace Pelmora.ContentBuilder.Sounds;

/// <summary>Makes the sound of one layer. The same chance gives the same sound.</summary>
public sealed class LayerPlayer(SoundLayer layer, Random chance)
{
    private const double LongestTailSeconds = 3;
    // Falls by 60 decibels.
    private const float Decay = -6.9f;
    private const float ReleaseSeconds = 0.01f;
    private const float CrossFadeSeconds = 0.2f;

    /// <summary>In an endless sound a layer that fills the whole loop neither begins nor dies away.</summary>
    public void AddTo(Waveform mix, float loopSeconds, float upHalfTones)
    {
        var isEndless = loopSeconds > 0 && layer.Seconds >= loopSeconds;
        // Three pitches with one repetition still give three notes; with more repetitions than
        // pitches they go round again, unless scattering picks them by chance.
        var count = Math.Max(layer.Times, layer.Pitches.Count);
        for (var i = 0; i < count; i++)
        {
            var at = layer.At + (layer.ScatterSeconds > 0 ? (float)chance.NextDouble() * layer.ScatterSeconds : i * layer.Every);
            var pitch = layer.Pitches.Count == 0
                ? ""
                : layer.Pitches[layer.ScatterSeconds > 0 ? chance.Next(layer.Pitches.Count) : i % layer.Pitches.Count];
            // This draw is made even when Loose is zero, so setting Loose doesn't shift the later
            // random values.
            var up = upHalfTones + layer.Up + layer.Step * i + layer.Loose * (float)(chance.NextDouble() * 2 - 1);
            // A "play" layer needs a pitch that names a key, and a "drum" layer a known drum;
            // without a key, Value throws.
            var note = layer.Source switch
            {
                "play" => Play(layer.Name, Pitch.KeyOf(pitch)!.Value, up),
                "drum" => Play("Standard", Orchestra.DrumKey(layer.Name)!.Value, up),
                _ => Vibrate(pitch, Pitch.Ratio(up), isEndless ? loopSeconds + CrossFadeSeconds : layer.Seconds, isEndless),
            };
            // An endless wave was made 0.2 seconds too long, and CloseLoop uses up that surplus.
            if (isEndless)
                note = CloseLoop(note, Waveform.FramesIn(loopSeconds));
            var side = layer.ScatterSeconds > 0 ? layer.Side * (float)(chance.NextDouble() * 2 - 1) : layer.Side;
            Place(note, side);
            mix.Add(note, Waveform.FramesIn(at));
        }
    }

    /// <summary>The last moment before the layer, with all its repetitions, has ended.</summary>
    public double EndSeconds
    {
        get
        {
            var repeats = Math.Max(layer.Times, layer.Pitches.Count) - 1;
            // Four repetitions every 0.5 seconds begin their last at 1.5; scattered ones begin
            // before ScatterSeconds is over.
            var last = layer.ScatterSeconds > 0 ? layer.ScatterSeconds : repeats * layer.Every;
            return layer.At + last + layer.Seconds + (layer.Source is "play" or "drum" ? LongestTailSeconds : 0);
        }
    }

    private Waveform Play(string instrument, int key, float up)
    {
        var wave = Orchestra.Play([new(instrument, [new(0, layer.Seconds, key, 0.8f)], Echo: 0)]).Resampled(Pitch.Ratio(up));
        // The instrument brings its own attack and fade, so the envelope is left out. Each channel
        // gets its own filters and, with Rough, its own random dips.
        Shape(wave.Left, layer.Seconds, isStruck: false, isEndless: false);
        Shape(wave.Right, layer.Seconds, isStruck: false, isEndless: false);
        return wave;
    }

    private Waveform Vibrate(string pitch, float ratio, float seconds, bool isEndless)
    {
        var wave = new Waveform(seconds);
        var samples = wave.Left;
        var frequency = pitch.Length == 0 ? null : Motion.Parse(pitch, isFrequency: true);
        var (phase, bellPhase, wobblePhase) = (0.0, 0.0, 0.0);
        for (var i = 0; i < samples.Length; i++)
        {
            var time = i / (float)samples.Length;
            if (frequency == null)
            {
                samples[i] = (float)(chance.NextDouble() * 2 - 1);
                continue;
            }

            var hertz = frequency.At(time) * ratio;
            if (layer.Wobble != null)
            {
                wobblePhase += layer.WobbleRate.At(time) / Sound.FramesPerSecond;
                hertz *= Pitch.Ratio(layer.Wobble.At(time) * (float)Math.Sin(Math.Tau * wobblePhase));
            }

            var step = hertz / Sound.FramesPerSecond;
            // Adding up small steps keeps the wave unbroken while its frequency moves; time
            // multiplied by frequency would jump.
            phase += step;
            bellPhase += step * layer.BellRatio.At(time);
            // Bends the phase by an angle in radians, hence the division by Tau below, where phase
            // counts whole turns.
            var bend = layer.Bell == null ? 0 : layer.Bell.At(time) * Math.Sin(Math.Tau * bellPhase);
            samples[i] = Wave(phase + bend / Math.Tau, step);
        }

        Shape(samples, seconds, isStruck: true, isEndless);
        // Shaping once and copying keeps both channels equal, even where the shaping draws random
        // values.
        samples.CopyTo(wave.Right, 0);
        return wave;
    }

    private float Wave(double phase, float step)
    {
        var part = (float)(phase - Math.Floor(phase));
        return layer.Source switch
        {
            "sine" => MathF.Sin(MathF.Tau * part),
            "triangle" => 1 - 4 * MathF.Abs(part - 0.5f),
            "saw" => 2 * part - 1 - Edge(part, step),
            _ => (part < 0.5f ? 1 : -1) + Edge(part, step) - Edge((part + 0.5f) % 1, step),
        };
    }

    /// <summary>Rounds off the jump of a wave, which would sound like broken glass.</summary>
    private static float Edge(float part, float step)
    {
        // Only about one sample on either side of the jump is changed. The value climbs from -1 at
        // the jump to 0 one step later, and from 0 to 1 over the step before it, so a saw falling
        // from 1 to -1 passes through 0.
        if (part < step)
            return 2 * part / step - part * part / (step * step) - 1;
        if (part <= 1 - step)
            return 0;
        var left = (part - 1) / step;
        return left * left + 2 * left + 1;
    }

    /// <summary>Filters the sound and lets its volume move.</summary>
    private void Shape(float[] samples, float seconds, bool isStruck, bool isEndless)
    {
        // Pass tunes each filter before every sample, so the 1000 never shapes the sound.
        var low = layer.Low == null ? null : Filter.LowPass(1000);
        var high = layer.High == null ? null : Filter.HighPass(1000);
        var band = layer.Band == null ? null : Filter.Band(1000);
        var (shakePhase, roughPart, rough, nextRough) = (0.0, 0f, 1f, 1f);
        for (var i = 0; i < samples.Length; i++)
        {
            var now = i / (float)Sound.FramesPerSecond;
            // A played note can ring on after the layer's seconds; the motions then stay at their
            // end.
            var time = Math.Min(now / seconds, 1);
            var sample = samples[i];
            sample = Pass(low, layer.Low, sample, time);
            sample = Pass(high, layer.High, sample, time);
            sample = Pass(band, layer.Band, sample, time);
            sample *= layer.Volume.At(time);
            if (isStruck && !isEndless)
                sample *= Envelope(now, seconds);
            if (layer.Shake != null)
            {
                shakePhase += layer.ShakeRate.At(time) / Sound.FramesPerSecond;
                // A Shake of 0.5 swings the volume between 0.5 and 1, starting near the quiet end.
                sample *= 1 - layer.Shake.At(time) * (0.5f + 0.5f * (float)Math.Cos(Math.Tau * shakePhase));
            }

            if (layer.Rough != null)
            {
                roughPart += layer.RoughRate.At(time) / Sound.FramesPerSecond;
                // The volume glides from one random level to the next. Both levels start at 1, so
                // the first stretch is unchanged.
                if (roughPart >= 1)
                    (roughPart, rough, nextRough) = (roughPart % 1, nextRough, (float)chance.NextDouble());
                sample *= 1 - layer.Rough.At(time) * (1 - (rough + (nextRough - rough) * roughPart));
            }

            samples[i] = sample;
        }
    }

    private float Pass(Filter? filter, Motion? frequency, float sample, float time)
    {
        if (filter == null)
            return sample;
        filter.Tune(frequency!.At(time), layer.Ring.At(time));
        return filter.Next(sample);
    }

    private float Envelope(float now, float seconds)
    {
        if (now < layer.Attack)
            return now / layer.Attack;
        // With 1 second, an attack of 0.1 and a hold of 0.3, the fade takes the last 0.6. It keeps
        // at least 0.01 seconds, so a note whose attack and hold fill it doesn't break off with a
        // click.
        var rest = Math.Max(seconds - layer.Attack - layer.Hold, ReleaseSeconds);
        var faded = (now - (seconds - rest)) / rest;
        // The exponential alone would stop at about 0.001; the second factor brings it to exactly
        // zero.
        return faded <= 0 ? 1 : Math.Max(0, MathF.Exp(Decay * faded) * (1 - faded));
    }

    /// <summary>Blends what follows the loop's end into its beginning.</summary>
    private static Waveform CloseLoop(Waveform wave, int length)
    {
        var loop = wave.Part(0, length);
        var fade = wave.FrameCount - length;
        for (var i = 0; i < fade; i++)
        {
            // The loop's first frame becomes the one that followed its last, so the seam is
            // unbroken. The squares of both factors add up to 1, which keeps the strength of
            // unlike sounds even.
            var (come, go) = (MathF.Sqrt(i / (float)fade), MathF.Sqrt(1 - i / (float)fade));
            loop.Left[i] = loop.Left[i] * come + wave.Left[length + i] * go;
            loop.Right[i] = loop.Right[i] * come + wave.Right[length + i] * go;
        }

        return loop;
    }

    private static void Place(Waveform wave, float side)
    {
        if (side == 0)
            return;
        // Side runs from -1, only left, to 1, only right; beyond that a root would be of a
        // negative number.
        var (left, right) = (MathF.Sqrt(1 - side), MathF.Sqrt(1 + side));
        for (var i = 0; i < wave.FrameCount; i++)
        {
            wave.Left[i] *= left;
            wave.Right[i] *= right;
        }
    }
}
