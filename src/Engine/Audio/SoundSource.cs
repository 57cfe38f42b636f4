using System.Numerics;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Audio;

/// <summary>Plays a sound from its node's place, or flat into both ears.</summary>
public sealed class SoundSource : Component
{
    private const float SmallestDistance = 0.01f;

    private Sound? _sound;
    private Voice? _voice;
    private readonly List<Voice> _extras = [];
    private bool _loops;
    private long _startFrame;
    private Vector3 _lastPosition;
    private Vector3 _velocity;
    private long _velocityFrame;

    /// <summary>Changing it stops the one that plays.</summary>
    public Sound? Sound
    {
        get => _sound;
        set
        {
            if (_sound == value)
                return;
            Stop();
            _sound = value;
        }
    }

    /// <summary>Plays whenever the source is switched on.</summary>
    public bool AutoPlay { get; set; }

    public bool Loops
    {
        get => _loops;
        set
        {
            _loops = value;
            if (_voice != null)
                _voice.Loops = value;
        }
    }

    public bool IsMuted { get; set; }

    /// <summary>Nothing is louder than its recording: whatever is above 1 counts as 1.</summary>
    public float Volume { get; set => field = Math.Clamp(value, 0, 1); } = 1;

    /// <summary>2 is an octave higher and twice as fast.</summary>
    public float Pitch { get; set; } = 1;

    /// <summary>0 is flat, the same everywhere; 1 is heard from the node's place.</summary>
    public float SpatialBlend { get; set; }
    public RollOff RollOff { get; set; }
    public Curve RollOffCurve { get; set; } = new([new(0, 1), new(1, 0)]);

    /// <summary>Up to here it is at its loudest.</summary>
    public float MinDistance { get; set; } = 1;
    public float MaxDistance { get; set; } = 500;

    /// <summary>How much movement changes the pitch; 1 as in nature.</summary>
    public float Doppler { get; set; } = 1;

    /// <summary>Also true while it waits for a scheduled start.</summary>
    public bool IsPlaying
    {
        get
        {
            foreach (var extra in _extras)
            {
                if (extra.IsPlaying)
                    return true;
            }

            return _voice is { IsPlaying: true };
        }
    }

    /// <summary>The place in the sound, in seconds. Set it before playing to begin there.</summary>
    public double Seconds
    {
        get => (_voice is { IsPlaying: true } voice ? voice.Position : _startFrame) / Sound.FramesPerSecond;
        set
        {
            var wasPlaying = _voice is { IsPlaying: true };
            StopVoice();
            _startFrame = Math.Max(0, (long)Math.Round(value * Sound.FramesPerSecond));
            if (wasPlaying)
                Play();
        }
    }

    /// <summary>Plays from the start, or from where it was paused or set to.</summary>
    public void Play() => PlayAtFrame(0);

    /// <summary>Begins exactly at a time of <see cref="Mixer.Seconds"/>.</summary>
    public void PlayAt(double mixerSeconds) => PlayAtFrame((long)Math.Round(mixerSeconds * Sound.FramesPerSecond));

    /// <summary>Plays a sound once on top of whatever else the source plays.</summary>
    public void PlayOnce(Sound sound, float volume = 1)
    {
        if (Start(sound, 0, false, volume, 0) is { } voice)
            _extras.Add(voice);
    }

    /// <summary>The next <see cref="Play"/> goes on from here.</summary>
    public void Pause()
    {
        var at = Seconds;
        StopVoice();
        Seconds = at;
    }

    public void Stop()
    {
        StopVoice();
        foreach (var extra in _extras)
            extra.Stop();
        _extras.Clear();
    }

    /// <summary>Fills up to 256 samples with what the left ear heard of the sound last; silence when it does not play.</summary>
    public void CopyOutput(Span<float> samples)
    {
        if (_voice is { IsPlaying: true } voice)
            voice.CopyOutput(samples);
        else
            samples.Clear();
    }

    protected internal override void OnEnabled()
    {
        if (AutoPlay)
            Play();
    }

    protected internal override void OnDisabled() => Stop();

    /// <summary>How much is left of the volume at a distance.</summary>
    internal float VolumeAt(float distance)
    {
        var nearest = Math.Max(MinDistance, SmallestDistance);
        return RollOff switch
        {
            RollOff.Logarithmic => nearest / Math.Clamp(distance, nearest, Math.Max(nearest, MaxDistance)),
            RollOff.Linear => 1 - Math.Clamp((distance - nearest) / Math.Max(MaxDistance - nearest, SmallestDistance), 0, 1),
            _ => Math.Clamp(RollOffCurve.At(distance / Math.Max(MaxDistance, SmallestDistance)), 0, 1),
        };
    }

    /// <summary>Gives a voice the volume and pitch that it has now.</summary>
    internal void Tune(Voice voice)
    {
        var volume = IsMuted ? 0 : Volume * voice.Volume;
        if (SpatialBlend <= 0 || Mixer.Current.Listener is not { } listener)
        {
            voice.Tune(volume, volume, Pitch);
            return;
        }

        Follow();
        var (left, right, rate) = listener.Hear(this, _velocity);
        var blend = Math.Min(SpatialBlend, 1);
        voice.Tune(volume * (1 + (left - 1) * blend), volume * (1 + (right - 1) * blend), Pitch * (1 + (rate - 1) * blend));
    }

    /// <summary>The mixer has done with a voice and will use it for something else.</summary>
    internal void Forget(Voice voice)
    {
        _extras.Remove(voice);
        if (_voice == voice)
            _voice = null;
    }

    private void PlayAtFrame(long mixerFrame)
    {
        var from = _startFrame;
        StopVoice();
        if (_sound != null)
            _voice = Start(_sound, from, _loops, 1, mixerFrame);
    }

    private Voice? Start(Sound sound, long frame, bool loops, float volume, long mixerFrame)
    {
        if (!IsRunning || Mixer.Current.FreeVoice() is not { } voice)
            return null;
        if (!IsPlaying)
            (_lastPosition, _velocity) = (Node.Position, default);
        voice.Start(this, sound, Math.Min(frame, sound.FrameCount - 1), loops, volume, mixerFrame, Mixer.Current.IsHeard);
        return voice;
    }

    private void StopVoice()
    {
        _voice?.Stop();
        _voice = null;
        _startFrame = 0;
    }

    /// <summary>Measures the speed once a step, however many voices ask.</summary>
    private void Follow()
    {
        var frame = Running.App.Current.Clock.Frame;
        if (frame == _velocityFrame)
            return;
        _velocity = Listener.VelocityBetween(_lastPosition, Node.Position);
        (_lastPosition, _velocityFrame) = (Node.Position, frame);
    }
}
