namespace Pelmora.Presentation.Audio;

/// <summary>Plays one track of music at a time and fades from one to the next. Each track is a sound that loops.</summary>
public sealed class MusicManager : ManagerBase
{
    public const float DefaultFadeTime = 0.75f;

    private const string FadeTag = "MusicFadeAnim";

    private readonly SeasonalBundles _seasonal = new();
    private string _soundInstanceId = "";
    private MusicId _music;
    private KivTween.Set? _fadeInAnim;
    private KivTween.Set? _fadeAnim;
    private KivTween.Set? _fadeOutAnim;

    /// <summary>Unknown while there is none, also when somebody has stopped all sounds.</summary>
    public MusicId CurrMusic => Sounds.GetSource(_soundInstanceId) != null ? _music : MusicId.Unknown;

    /// <summary>Switched off, the track runs on in silence.</summary>
    public bool MusicOn { get; set; } = true;

    private static bool IsDisabled => Managers.SaveManager.DeviceSave.MusicDisabled;
    private static SoundManager Sounds => Managers.SoundManager;

    public override IEnumerator<Step> RunInitialization()
    {
        MusicOn = !IsDisabled;
        return base.RunInitialization();
    }

    public override IEnumerator<Step> RunAssetLoad()
    {
        // The managers load again after a sign-out. What plays then would go on for ever, as nobody knows it any more.
        StopMusic();
        yield return Step.Through(Sounds.LoadAudioBundle("audio/music"));
        _seasonal.Clear();
        yield return Step.Through(FollowSeason());
    }

    /// <summary>
    /// Brings the songs of the month, when they have changed. The one that plays ends, as it may be one of the last month.
    /// </summary>
    public IEnumerator<Step> FollowSeason()
    {
        string[] bundles = Managers.TimeManager.LocalNow.Month switch
        {
            10 => ["audio/musichalloween"],
            12 => ["audio/musicholiday"],
            _ => ["audio/musicbase"],
        };
        if (_seasonal.Has(bundles))
            yield break;
        StopMusic(DefaultFadeTime);
        yield return Step.Through(_seasonal.Change(bundles));
    }

    /// <summary>Changes the track; the one that plays already plays on as it is.</summary>
    public void PlayMusic(MusicId music, float fadeSeconds = 0)
    {
        if (music == CurrMusic)
            return;
        if (music == MusicId.None)
        {
            StopMusic(fadeSeconds);
            Log.Warning("Music ID was set to None", isRoutine: true);
            return;
        }

        SoundId sound = music.ToString();
        if (!AudioLibrary.Knows(sound))
        {
            Log.Warning($"Error playing music!  No matching soundId found for '{music}'!");
            return;
        }

        if (Sounds.PlaySound(sound, isMusic: true) is not { Length: > 0 } id)
        {
            Log.Warning($"Error playing music!  Sound didn't start playing for '{music}'!");
            return;
        }

        FadeOut(_soundInstanceId, fadeSeconds);
        FadeIn(id, fadeSeconds);
        (_music, _soundInstanceId) = (music, id);
        if (!MusicOn)
            Sounds.AdjustVolume(id, 0);
    }

    public void StopMusic(float fadeSeconds = 0)
    {
        if (CurrMusic == MusicId.Unknown)
            return;
        FadeOut(_soundInstanceId, fadeSeconds);
        _soundInstanceId = "";
    }

    /// <summary>Makes the track quieter or louder for a while.</summary>
    /// <param name="fraction">meant for tracks whose own volume is 1; a quieter track counts its volume twice</param>
    public void SetMusicVolume(float fraction, float fadeSeconds = 0)
    {
        if (CurrMusic == MusicId.Unknown || !MusicOn)
            return;
        var volume = Sounds.GetBaseVolume(_soundInstanceId);
        // No track gets louder than its recording, so a fade that aims higher would arrive long before its time.
        var target = Math.Min(volume * fraction, 1 / volume);
        // A dialog may open while the track still fades in, and would soon be drowned by it.
        _fadeInAnim?.ForceEnd();
        _fadeAnim?.ForceEnd();
        _fadeAnim = Fade(
            _soundInstanceId, Sounds.GetVolumeAdjustment(_soundInstanceId), target, fadeSeconds, () => _fadeAnim = null);
    }

    public void ToggleMusic(bool on)
    {
        MusicOn = on && !IsDisabled;
        _fadeInAnim?.ForceEnd();
        _fadeAnim?.ForceEnd();
        if (CurrMusic == MusicId.Unknown)
            return;
        if (MusicOn && Sounds.GetSource(_soundInstanceId) is { IsPlaying: false } source)
            source.Play();
        Sounds.AdjustVolume(_soundInstanceId, MusicOn ? 1 : 0);
    }

    private KivTween.Set Fade(string id, float from, float to, float seconds, Action end) => Tween.StepFunction(
        progress => Sounds.AdjustVolume(id, float.Lerp(from, to, Math.Clamp(progress, 0, 1))), seconds,
        EaseType.Linear, end, tag: FadeTag);

    private void FadeOut(string id, float seconds)
    {
        if (id.Length == 0)
            return;
        // A third track may come while the first still fades; that one is then stopped at once.
        _fadeOutAnim?.ForceEnd();
        _fadeOutAnim = Fade(id, Sounds.GetVolumeAdjustment(id), 0, seconds, () =>
        {
            _fadeOutAnim = null;
            Sounds.StopSound(id);
        });
    }

    private void FadeIn(string id, float seconds)
    {
        if (!MusicOn)
            return;
        _fadeInAnim?.ForceEnd();
        _fadeInAnim = Fade(id, 0, 1, seconds, () => _fadeInAnim = null);
    }
}
