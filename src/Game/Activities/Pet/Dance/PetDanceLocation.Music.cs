using Pelmora.Engine.Animation;
using Pelmora.Engine.Audio;

namespace Pelmora.Activities.Pet.Dance;

// The music's clock, and all that keeps its beat. It is the mixer's, so what is seen cannot drift from what is heard.
public sealed partial class PetDanceLocation
{
    private const double LoopLength = 460_174 / 44_100.0;
    private const double BeatLength = LoopLength / 32;
    private const double DanceLength = BeatLength * 8;
    private const int BeatsPerFloorChange = 4;

    /// <summary>The beats from one special move to the next, by the number of instruments.</summary>
    private static readonly int[] SpecialIntervals = [0, 0, 64, 32, 16, 12];
    private static readonly int[] SpecialIndices = [1, 2, 3, 4];

    private readonly List<int> _specialShuffled = new(SpecialIndices.Length);

    /// <summary>When the tune began, on the mixer's clock.</summary>
    private double _timeOffset;
    private bool _musicActive;
    private double _beatTime;
    private int _floorBeatCount;
    private double _specialTime;

    /// <summary>The whole beats that were heard, in seconds.</summary>
    private float _playTime;

    public double GetBeatLength() => BeatLength;
    public double GetLoopLength() => LoopLength;

    /// <summary>Below 0 during the beat that leads in.</summary>
    public double GetAdjustedAudioTime() => MusicTimeAt(Mixer.Current.Seconds);
    public double GetCurrentLoopTime() => GetAdjustedAudioTime() % LoopLength;

    /// <summary>How long the tune has played at a moment of the mixer's clock.</summary>
    public double MusicTimeAt(double mixerSeconds) => mixerSeconds - _timeOffset;

    /// <summary>The music plays as long as any instrument does.</summary>
    public void CheckForMusicActivation()
    {
        if (InstrumentActiveCount() > 0 != _musicActive)
            ActivateMusic(!_musicActive);
    }

    protected override void Update()
    {
        var musicTime = GetAdjustedAudioTime();
        if (_musicActive && HasWrapped(ref _beatTime, musicTime, BeatLength))
        {
            DoBeatEffects();
            _playTime += (float)BeatLength;
        }

        if (PetAnimator is { } animator)
            UpdatePetAnim(animator, musicTime);
    }

    /// <summary>Whether a new period has begun since the last time that it was asked.</summary>
    private static bool HasWrapped(ref double timeInPeriod, double musicTime, double period)
    {
        var before = timeInPeriod;
        timeInPeriod = Math.Max(musicTime, 0) % period;
        return before > timeInPeriod;
    }

    private void ActivateMusic(bool isOn)
    {
        (_musicActive, _beatTime) = (isOn, 0);
        PetAnimator?.SetBool("Dance", isOn);
        if (!isOn)
        {
            Floor.TurnOffSquares();
            return;
        }

        (_floorBeatCount, _specialTime, _timeOffset) = (0, 0, Mixer.Current.Seconds + BeatLength);
        Floor.CycleSquares();
    }

    private void DoBeatEffects()
    {
        _floorBeatCount = (_floorBeatCount + 1) % BeatsPerFloorChange;
        if (_floorBeatCount == 0)
            Floor.CycleSquares();
        for (var i = 0; i < Spotlights.Count; i++)
            Spotlights[i].OnBeat(InstrumentActiveCount());
    }

    private void UpdatePetAnim(Animator animator, double musicTime)
    {
        var dances = musicTime / DanceLength;
        animator.SetFloat("AnimTime", (float)(dances - Math.Floor(dances)));

        var beats = SpecialIntervals[InstrumentActiveCount()];
        if (beats == 0 || !HasWrapped(ref _specialTime, musicTime, BeatLength * beats))
            return;
        if (_specialShuffled.Count == 0)
        {
            _specialShuffled.AddRange(SpecialIndices);
            Chance.Shuffle(_specialShuffled);
        }

        animator.SetBool("Special", true);
        animator.SetInt("SpecialIndex", _specialShuffled[^1]);
        _specialShuffled.RemoveAt(_specialShuffled.Count - 1);
    }
}
