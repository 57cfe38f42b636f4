/*
 * Runs a headless game whose mix is kept by the SoundRecorder, so that tests can measure what
 * would be heard. Tests make a Tone, give it to a Source, advance the game and then measure Left
 * or Right with Loudness, Swings or LargestStep.
 */
using Pelmora.Engine.Audio;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Tests.Audio;

/// <summary>A game that is listened to, with tones to play in it.</summary>
internal sealed class Listening : HeadlessApp
{
    private readonly SoundRecorder _recorder;

    public Listening() => _recorder = App.Get<SoundRecorder>();

    public IReadOnlyList<HeardSound> Heard => _recorder.Heard;
    /// <summary>
    /// Each read copies one ear out of everything recorded so far, so an array fetched earlier does
    /// not grow with the game.
    /// </summary>
    public float[] Left => Ear(0);
    public float[] Right => Ear(1);

    public SoundSource Source(Sound sound, float volume = 1)
    {
        var source = new Node("Source").Add<SoundSource>();
        (source.Sound, source.Volume) = (sound, volume);
        return source;
    }

    public static Sound Tone(float frequency = 480, float seconds = 1, float volume = 0.5f)
    {
        var samples = new float[(int)(seconds * Sound.FramesPerSecond)];
        for (var i = 0; i < samples.Length; i++)
            samples[i] = volume * MathF.Sin(MathF.Tau * frequency * i / Sound.FramesPerSecond);
        return new Sound("Tone", samples);
    }

    /// <summary>
    /// This is the root of the mean square: a sine of volume 0.5 over whole swings gives 0.5 *
    /// √0.5, about 0.354. The span must not be empty, as the sum is divided by its length.
    /// </summary>
    public static float Loudness(ReadOnlySpan<float> samples)
    {
        var sum = 0f;
        foreach (var sample in samples)
            sum += sample * sample;
        return MathF.Sqrt(sum / samples.Length);
    }

    /// <summary>Counts how often the sound swings from below to above the middle.</summary>
    public static int Swings(ReadOnlySpan<float> samples)
    {
        var count = 0;
        for (var i = 1; i < samples.Length; i++)
            count += samples[i - 1] < 0 && samples[i] >= 0 ? 1 : 0;
        return count;
    }

    /// <summary>
    /// A click shows up as a step larger than the tone's own curve can make.
    /// </summary>
    public static float LargestStep(ReadOnlySpan<float> samples)
    {
        var largest = 0f;
        for (var i = 1; i < samples.Length; i++)
            largest = Math.Max(largest, Math.Abs(samples[i] - samples[i - 1]));
        return largest;
    }

    /// <summary>
    /// The recording alternates left and right samples, so even places belong to side 0 and odd
    /// ones to side 1.
    /// </summary>
    private float[] Ear(int side) => [.. _recorder.Samples.ToArray().Where((_, i) => i % 2 == side)];
}
