/*
 * Checks the mixer sample by sample: when sounds begin, how pitch and loops change them, and that
 * changes make no clicks. Apart from the first test, which opens a sound device with SDL's dummy
 * driver, the tests record through Listening. Their numbers rest on 48000 frames a second and 60
 * steps a second, which makes 800 frames a step.
 */
using Pelmora.Engine.Audio;
using static Pelmora.Engine.Tests.Audio.Listening;

namespace Pelmora.Engine.Tests.Audio;

public sealed class MixerTests
{
    [Test]
    public void TheDeviceMixesAheadWhenItIsAskedToAndPlaysOnAfterwards()
    {
        // The hint has to be set before the device opens, since SDL picks its driver then.
        SDL.SDL3.SDL_SetHint(SDL.SDL3.SDL_HINT_AUDIO_DRIVER, "dummy"u8);
        using var app = new HeadlessApp();
        var (device, mixer) = (app.App.Get<SoundDevice>(), Mixer.Current);
        Assert.That(device.Open());
        device.Pause(true);
        device.MixesAhead = true;
        Assert.That(mixer.Seconds, Is.GreaterThanOrEqualTo(0.25));

        device.MixesAhead = false;
        var mixed = mixer.Seconds;
        device.Pause(false);
        // The wait has no time limit: it ends only once the device has asked for more than was
        // mixed ahead.
        SpinWait.SpinUntil(() => mixer.Seconds > mixed);
    }

    [Test]
    public void ScheduledSoundBeginsAtItsSample()
    {
        using var game = new Listening();
        var source = game.Source(new Sound("Click", [0.5f, 0.25f, -0.25f]));
        game.Step(3);

        source.PlayAt(Mixer.Current.Seconds + 0.1);
        Assert.That(source.IsPlaying);
        game.Advance(0.2f);

        // Three steps of 800 frames have passed, and 0.1 seconds are 4800 more, so the sound
        // begins at frame 7200.
        const int start = 3 * 800 + 4800;
        Assert.That(Array.FindIndex(game.Left, sample => sample != 0), Is.EqualTo(start));
        Assert.That(game.Left[start..(start + 4)], Is.EqualTo(new[] { 0.5f, 0.25f, -0.25f, 0 }).Within(1e-4));
        Assert.That(game.Heard, Is.EqualTo(new[] { new HeardSound("Click", start / 48000.0) }));
        Assert.That(source.IsPlaying, Is.False);
    }

    [TestCase(1, 480, 1.0f)]
    [TestCase(2, 960, 0.5f)]
    [TestCase(0.75f, 360, 1.333f)]
    public void PitchChangesToneAndLength(float pitch, int swingsPerSecond, float seconds)
    {
        using var game = new Listening();
        var source = game.Source(Tone(480, seconds: 1));
        source.Pitch = pitch;
        source.Play();
        game.Advance(2);

        // The last sample clearly above silence marks the end; at pitch 2 the second of tone is
        // used up after 0.5 seconds.
        var sounding = Array.FindLastIndex(game.Left, sample => MathF.Abs(sample) > 0.01f) / 48000f;
        Assert.That(sounding, Is.EqualTo(seconds).Within(0.01f));
        // 12000 frames are a quarter of a second, hence the factor 4. One swing more or less at
        // the edges changes the result by 4, which is the tolerance.
        Assert.That(Swings(game.Left.AsSpan(0, 12000)) * 4, Is.EqualTo(swingsPerSecond).Within(4));
    }

    [Test]
    public void LoopGoesOnWithoutASeam()
    {
        using var game = new Listening();
        // 48 whole swings, so that only a missing or doubled sample can break the curve.
        var source = game.Source(Tone(480, seconds: 0.1f));
        source.Loops = true;
        source.Seconds = 0.05;
        source.Play();
        game.Advance(0.7f);

        // At this pitch and volume the tone moves by at most 0.5 * 2π * 480 / 48000, about 0.031,
        // from sample to sample.
        Assert.That(LargestStep(game.Left.AsSpan(1)), Is.LessThan(0.04f));
        // Starting at 0.05 and playing 0.7 seconds makes 0.75, which is seven rounds of 0.1 and
        // 0.05 again.
        Assert.That(source.Seconds, Is.EqualTo(0.05).Within(1e-6));

        source.Loops = false;
        game.Advance(0.1f);
        Assert.That(source.IsPlaying, Is.False);
    }

    [Test]
    public void StopPauseAndVolumeMakeNoClick()
    {
        using var game = new Listening();
        var source = game.Source(Tone(120, seconds: 3));
        source.Play();
        game.Advance(0.1f);
        source.Volume = 0.2f;
        game.Advance(0.1f);
        source.Pause();
        game.Advance(0.1f);
        Assert.That(Loudness(game.Left.AsSpan(^800)), Is.Zero);
        source.Play();
        // Two stretches of 0.1 seconds were played before the pause, and the pause itself must not
        // count.
        Assert.That(source.Seconds, Is.EqualTo(0.2).Within(0.001));
        game.Advance(0.1f);
        source.Stop();
        game.Advance(0.1f);

        // The tone itself moves by 0.008 from sample to sample; only going on after the pause may jump.
        Assert.That(LargestStep(game.Left.AsSpan(0, 14000)), Is.LessThan(0.012f));
        // Playing resumes at frame 14400. The check above ends before it at 14000, and this one
        // begins after it at 15000 of 24000, so it covers the stop at 19200.
        Assert.That(LargestStep(game.Left.AsSpan(^9000)), Is.LessThan(0.012f));
    }

    [Test]
    public void ManyLoudSoundsNeitherClipNorMakeGarbage()
    {
        using var game = new Listening();
        // Nothing is kept during the first 30 steps, so the peak below is taken from the one step
        // recorded after them, with all 35 tones sounding.
        game.App.Get<SoundRecorder>().KeepsMix = false;
        for (var i = 0; i < 35; i++)
            game.Source(Tone(200 + 10 * i, seconds: 3, volume: 1)).Play();
        game.Step(30);
        game.App.Get<SoundRecorder>().KeepsMix = true;
        game.Step();
        Assert.That(game.Left.Max(MathF.Abs), Is.InRange(0.5f, 1f));

        var mix = new float[1600];
        // One round runs before the count starts, so that what is set up only once is not counted.
        // The tones last 3 seconds and are still sounding through all 60 rounds.
        Mixer.Current.Mix(mix);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 60; i++)
            Mixer.Current.Mix(mix);
        Assert.That(GC.GetAllocatedBytesForCurrentThread() - before, Is.Zero);
    }

    [Test]
    public void OutputCanBeWatched()
    {
        using var game = new Listening();
        var source = game.Source(Tone(480), volume: 0.5f);
        source.Play();
        game.Step(4);

        var samples = new float[256];
        source.CopyOutput(samples);
        // The only source is not placed in space, so its own output, with its volume applied, has
        // to match the end of the left ear.
        Assert.That(samples, Is.EqualTo(game.Left[^256..]).Within(1e-6));
    }
}
