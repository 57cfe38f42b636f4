using Pelmora.Engine.Running;

namespace Pelmora.Engine.Audio;

/// <summary>
/// Adds up everything that sounds, at 48 kHz in stereo. Its clock is the count of mixed samples. Without a sound device it
/// mixes 800 frames in every step of the game, so everything goes on just the same and can be heard by a test.
/// </summary>
public sealed class Mixer
{
    private const int FramesPerStep = Sound.FramesPerSecond / 60;
    private const int VoiceCount = 96;

    private readonly Voice[] _voices = [.. Enumerable.Range(0, VoiceCount).Select(_ => new Voice())];
    private readonly float[] _step = new float[FramesPerStep * 2];
    private readonly Limiter _limiter = new();
    private readonly List<Listener> _listeners = [];
    private long _framesMixed;

    public Mixer() => App.Current.During(Stage.EndOfFrame, Step);

    public static Mixer Current => App.Current.Get<Mixer>();

    /// <summary>The time that scheduled starts are given in.</summary>
    public double Seconds => FramesMixed / (double)Sound.FramesPerSecond;

    internal long FramesMixed => Volatile.Read(ref _framesMixed);

    /// <summary>True while a sound device asks for the samples, on its own thread.</summary>
    internal bool HasDevice { get; set; }
    internal SoundRecorder? Recorder { get; set; }

    /// <summary>Most tests only want to know what would be heard.</summary>
    internal bool IsHeard => HasDevice || Recorder is { KeepsMix: true };

    /// <summary>The one that was switched on last.</summary>
    internal Listener? Listener => _listeners.Count > 0 ? _listeners[^1] : null;

    internal void Add(Listener listener) => _listeners.Add(listener);
    internal void Remove(Listener listener) => _listeners.Remove(listener);

    /// <summary>A voice to start; none while all of them sound: nobody would hear one more.</summary>
    internal Voice? FreeVoice()
    {
        foreach (var voice in _voices)
        {
            if (voice.IsFree)
                return voice;
        }

        return null;
    }

    /// <summary>Decodes ahead for all that plays.</summary>
    internal void Prepare()
    {
        foreach (var voice in _voices)
        {
            if (voice.IsPlaying)
                voice.Prepare(Sound.FramesPerSecond);
        }
    }

    /// <summary>Fills the span with the next left and right samples. It allocates nothing and waits for nobody.</summary>
    public void Mix(Span<float> output)
    {
        output.Clear();
        var (clock, isHeard) = (_framesMixed, IsHeard);
        for (var rest = output; !rest.IsEmpty;)
        {
            var block = rest[..Math.Min(rest.Length, Voice.BlockFrames * 2)];
            foreach (var voice in _voices)
            {
                if (voice.IsPlaying)
                    voice.Mix(block, clock, isHeard);
            }

            clock += block.Length / 2;
            rest = rest[block.Length..];
        }

        _limiter.Apply(output);
        Volatile.Write(ref _framesMixed, clock);
    }

    private void Step()
    {
        foreach (var voice in _voices)
        {
            if (voice.IsDone)
            {
                voice.Owner?.Forget(voice);
                voice.Free();
            }
            else if (voice.IsPlaying)
            {
                voice.Owner?.Tune(voice);
            }
        }

        if (HasDevice)
            return;
        Prepare();
        Mix(_step);
        Recorder?.Hear(_voices, _step);
    }
}
