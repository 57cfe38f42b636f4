using Pelmora.Engine.Audio;

namespace Pelmora.ContentBuilder.Sounds;

/// <summary>How loud a sound seems to people, in decibels below full scale: low tones count less, sharp ones more.</summary>
public static class Loudness
{
    public const double Silence = -120;

    // What everything is brought to. Speech is recorded at -16, and so stands out from all of it.
    public const double OwnDoing = -20;
    public const double Effect = -24;
    public const double Music = -28;
    public const double Surroundings = -32;

    private const double StepSeconds = 0.1;

    /// <summary>Of a whole piece of music; its pauses do not count.</summary>
    public static double Average(Waveform wave) => WithoutPauses(Levels(wave, 4));

    /// <summary>Of a short sound, while it lasts.</summary>
    public static double Lasting(Waveform wave) => WithoutPauses(Levels(wave, 1));

    private static double WithoutPauses(double[] levels)
    {
        var loud = levels.Where(level => level > -70).ToArray();
        var gate = Mean(loud) - 10;
        return Mean([.. loud.Where(level => level > gate)]);
    }

    /// <summary>Levels of windows that each span some steps and begin one step apart.</summary>
    private static double[] Levels(Waveform wave, int stepsPerWindow)
    {
        var step = Waveform.FramesIn(StepSeconds);
        var energies = new double[(wave.FrameCount + step - 1) / step];
        foreach (var ear in new[] { wave.Left, wave.Right })
        {
            // A head in front of the sound lifts what is above 1.5 kHz, and nobody hears rumble.
            var (head, rumble) = (Filter.HighShelf(1500, 4), Filter.HighPass(38, 0.5f));
            for (var i = 0; i < ear.Length; i++)
            {
                var sample = rumble.Next(head.Next(ear[i]));
                energies[i / step] += sample * sample / step;
            }
        }

        var count = Math.Max(1, energies.Length - stepsPerWindow + 1);
        return [.. Enumerable.Range(0, count).Select(i => Level(energies.Skip(i).Take(stepsPerWindow).Sum() / stepsPerWindow))];
    }

    private static double Mean(IReadOnlyCollection<double> levels) =>
        levels.Count == 0 ? Silence : Level(levels.Average(level => Math.Pow(10, (level + 0.691) / 10)));

    private static double Level(double energy) => energy <= 1e-12 ? Silence : 10 * Math.Log10(energy) - 0.691;
}
