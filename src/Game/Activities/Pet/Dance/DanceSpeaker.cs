using Pelmora.Engine.Animation;
using Pelmora.Engine.Audio;

namespace Pelmora.Activities.Pet.Dance;

/// <summary>Plays the part of the instrument that stands on it, in step with the others, and throbs with it.</summary>
public sealed class DanceSpeaker : Component
{
    private const int SampleCount = 256;
    private const float FullLoudness = 0.09f;
    private const float SmoothFactor = 0.6f;

    private readonly float[] _samples = new float[SampleCount];
    private float _smoothedValue;
    private KivTween.Set? _hop;

    /// <summary>Is switched on by the first instrument, and stays so.</summary>
    public required Node ActiveObject { get; set; }
    public required Animator BeatAnimator { get; set; }

    /// <summary>Sparks in the speaker's colour, which rise as long as its node is switched on.</summary>
    public required Particles ColorGlow { get; set; }
    public required Node InstrumentTarget { get; set; }

    /// <summary>Where it stands in a wide window.</summary>
    public required Node WideTarget { get; set; }
    public required SoundSource AudioSource { get; set; }
    public required Node StartEffect { get; set; }
    public required Node StopEffect { get; set; }
    public DanceInstrument? InstrumentInstance { get; private set; }

    private static PetDanceLocation? Location => Managers.LocationManager.GetCurrentLocation<PetDanceLocation>();

    public void StartSpeaker(DanceInstrument instrument)
    {
        InstrumentInstance = instrument;
        ActiveObject.IsSwitchedOn = true;
        StartEffect.Restart();
        // The first instrument starts the clock by which it is timed itself.
        Location?.CheckForMusicActivation();
        PlayInstrumentAudio(instrument.InstrumentItem);
        BeatAnimator.SetBool("Playing", true);
    }

    public void StopSpeaker()
    {
        if (InstrumentInstance != null)
        {
            StopInstrumentAudio();
            InstrumentInstance = null;
            Location?.CheckForMusicActivation();
        }

        StopEffect.Restart();
        BeatAnimator.SetFloat("Loudness", 0);
        BeatAnimator.SetBool("Playing", false);
    }

    /// <summary>A touch that takes nothing away makes its instrument hop.</summary>
    public void Answer()
    {
        StartEffect.Restart();
        if (_hop is { Active: true })
            return;
        _hop = Tween.CreateSet("SpeakerAnswer");
        var track = _hop.AddTrack(0);
        track.AddScaleTo(InstrumentTarget, new Vector3(1.15f, 0.8f, 1), 0.1f, EaseType.EaseOutQuad);
        track.AddScaleTo(InstrumentTarget, Vector3.One, 0.25f, EaseType.EaseOutBack);
        _hop.Play();
    }

    public void MoveToWideTarget() => Node.Position = WideTarget.Position;

    protected override void Update()
    {
        if (AudioSource.IsPlaying)
            UpdateLoudness();
    }

    private static float GetRootMeanSquareSampleValue(float[] samples)
    {
        var sum = 0f;
        foreach (var sample in samples)
            sum += sample * sample;
        return MathF.Sqrt(sum / samples.Length);
    }

    /// <summary>
    /// Where a clip would be that had played from the start of the tune. Its own loop counts, which is a whole number of
    /// samples: by the tune's nominal length a late instrument would be off by another sample in every third loop.
    /// </summary>
    private static double PlaceIn(Sound clip, double musicTime) =>
        musicTime < clip.LoopEnd ? musicTime : clip.LoopStart + (musicTime - clip.LoopStart) % (clip.LoopEnd - clip.LoopStart);

    private void PlayInstrumentAudio(InstrumentItem? item)
    {
        if (item?.InstrumentAudio is not { Clips: [var clip, ..] })
            return;
        AudioSource.Stop();
        (AudioSource.Sound, AudioSource.IsMuted) = (clip, !Managers.SoundManager.SFXOn);
        if (Location is not { } location)
            return;

        // The clock is read once: the sound device moves it on at any moment.
        var start = Mixer.Current.Seconds + location.GetBeatLength();
        AudioSource.Seconds = PlaceIn(clip, location.MusicTimeAt(start));
        AudioSource.PlayAt(start);
    }

    private void StopInstrumentAudio()
    {
        AudioSource.Stop();
        AudioSource.Sound = null;
    }

    private void UpdateLoudness()
    {
        AudioSource.CopyOutput(_samples);
        BeatAnimator.SetFloat("Loudness", AnalyzeSamples(_samples));
    }

    private float AnalyzeSamples(float[] samples) =>
        _smoothedValue =
        float.Lerp(Math.Min(GetRootMeanSquareSampleValue(samples) / FullLoudness, 1), _smoothedValue, SmoothFactor);
}
