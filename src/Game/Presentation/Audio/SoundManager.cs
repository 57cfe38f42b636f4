using Pelmora.Engine.Audio;

namespace Pelmora.Presentation.Audio;

/// <summary>
/// Plays every sound, spoken line and piece of music. Each playing has an id, by which it can be stopped or made quieter; an
/// empty id says that nothing plays. A sound can be heard while its bundle is loaded.
/// </summary>
public sealed partial class SoundManager : ManagerBase
{
    private const int IdLetters = 10;

    private readonly Dictionary<string, FrameTask> _pendingUnloads = [];
    private readonly AudioLibrary _library;
    private readonly SeasonalBundles _seasonal = new();
    private readonly SourcePool _pool = new();
    private readonly Dictionary<string, AudioInstance> _activeSources = [];
    private readonly HashSet<int> _loopedSources = [];
    private int _priorityClips;

    public SoundManager() => _library = new(this);

    /// <summary>What all sources are made from, if they are to differ from a plain one.</summary>
    public Template? TemplateSource { get; set; }

    /// <summary>Switched off, sounds still take their time, but are not heard. Music has its own switch.</summary>
    public bool SFXOn { get; set; } = true;

    /// <summary>How many have begun so far. If it grows with a touch, something has answered that.</summary>
    public int SoundsBegun { get; private set; }

    public override IEnumerator<Step> RunInitialization()
    {
        SFXOn = !Managers.SaveManager.DeviceSave.SoundDisabled;
        _pool.Fill(Node, TemplateSource);
        return base.RunInitialization();
    }

    public override IEnumerator<Step> RunAssetLoad()
    {
        _library.Clear();
        yield return Step.Through(LoadAudioBundle("audio/general"));
        yield return Step.Through(LoadAudioBundle("audio/menu"));
        _seasonal.Clear();
        yield return Step.Through(FollowSeason());
    }

    /// <summary>Brings the sounds of the season, when it has changed.</summary>
    public IEnumerator<Step> FollowSeason()
    {
        string[] bundles = Managers.ThemeManager.CurrentThemeType switch
        {
            ThemeType.Halloween => ["audio/themes/halloween", "audio/themes/fall"],
            ThemeType.Fall => ["audio/themes/fall", "audio/themes/default"],
            ThemeType.Winter => ["audio/themes/holiday"],
            _ => ["audio/themes/default"],
        };
        if (!_seasonal.Has(bundles))
            yield return Step.Through(_seasonal.Change(bundles));
    }

    /// <param name="end">runs when the sound has ended or was stopped</param>
    /// <param name="position">where it is heard from, if its item says that it has a place</param>
    /// <param name="priority">keeps all sounds without priority from beginning meanwhile</param>
    public string PlaySound(SoundId sound, Action? end = null, Vector3 position = default,
        bool priority = false, bool isMusic = false)
    {
        if (FindToPlay(sound) is not { } item)
            return "";
        var clip = item.ClipType switch
        {
            ClipSelectionType.PlayInSequence => item.PlayCount % item.Clips.Count,
            ClipSelectionType.PlayRandom => Chance.Range(0, item.Clips.Count),
            _ => 0,
        };
        return Play(item, clip, end, position, priority, isMusic);
    }

    /// <summary>Plays the clip of this number; after the last the first comes again.</summary>
    public string PlaySound(SoundId sound, int clip, Action? end = null, Vector3 position = default,
        bool priority = false, bool isMusic = false) =>
        FindToPlay(sound) is { } item ? Play(item, clip % item.Clips.Count, end, position, priority, isMusic) : "";

    /// <summary>Plays a clip that belongs to no sound of the game.</summary>
    public string PlaySoundClip(
        Sound clip, float volume = 1, bool loop = false, SpatializeInfo? place = null,
        Action? end = null, bool priority = false) =>
        _pool.Take(clip, volume, loop, place) is var source and >= 0
            ? Begin(new(default, NewId(clip.Name), source, end, priority, isMusic: false))
            : "";

    /// <summary>Plays a clip once; nothing can stop it.</summary>
    public void PlaySoundOld(Sound clip, float volume = 1)
    {
        if (!SFXOn || _pool.Take(clip, volume, false, null) is not (var index and >= 0))
            return;
        _pool[index].Play();
        Tween.Wait((float)clip.Seconds, () => _pool.GiveBack(index));
    }

    /// <summary>Plays a clip over and over until <see cref="EndLoop"/>, even while sounds are switched off.</summary>
    public SoundSource? LoopSound(Sound? clip, float volume = 1, SpatializeInfo? place = null)
    {
        if (clip == null || _pool.Take(clip, volume, true, place) is not (var index and >= 0))
            return null;
        _loopedSources.Add(index);
        _pool[index].Play();
        return _pool[index];
    }

    public void EndLoop(SoundSource source)
    {
        var index = _pool.IndexOf(source);
        // A source that was given back before may play something else by now.
        if (index >= 0 && !_loopedSources.Remove(index))
            return;
        source.Stop();
        if (index >= 0)
            _pool.GiveBack(index);
    }

    public void StopSound(string id)
    {
        if (_activeSources.TryGetValue(id, out var instance))
            EndClip(instance, force: true);
    }

    public void StopSounds(SoundId sound) => StopAll(instance => instance.SoundType == sound);

    /// <summary>Stops everything but music.</summary>
    public void StopAllSoundEffects(IReadOnlyList<SoundId>? except = null) =>
        StopAll(instance => !IsMusic(instance.SoundType.ToString()) && except?.Contains(instance.SoundType) != true);

    public void StopAllSounds() => StopAll(_ => true);

    internal string EndWith(Ownership ownership, string id)
    {
        if (_activeSources.TryGetValue(id, out var instance))
            (instance.Ownership = ownership).Hold(instance);
        return id;
    }

    /// <summary>Ends a playing.</summary>
    /// <param name="force">it has not come to its own end</param>
    public void EndClip(AudioInstance instance, bool force)
    {
        if (instance.HasEnded)
            return;
        instance.HasEnded = true;
        if (_line == instance)
            _line = null;
        instance.Ownership?.Release(instance);
        if (instance is { Priority: true, HasBegun: true })
            _priorityClips--;
        if (force)
            Tween.Kill(instance.InstanceId);
        // A clip that has come to its end may still sound for the blink of an eye; one that loops would never stop.
        var source = _pool[instance.SourceIndex];
        if (force || source.Loops)
            source.Stop();
        _activeSources.Remove(instance.InstanceId);
        _pool.GiveBack(instance.SourceIndex);
        instance.EndAction?.Invoke();
    }

    /// <summary>Makes a playing sound quieter or louder than its item says.</summary>
    public void AdjustVolume(string id, float factor)
    {
        if (_activeSources.TryGetValue(id, out var instance))
            _pool[instance.SourceIndex].Volume = BaseVolumeOf(instance) * factor;
    }

    public void AdjustVolume(SoundId sound, float factor)
    {
        foreach (var instance in _activeSources.Values)
        {
            if (instance.SoundType == sound)
                _pool[instance.SourceIndex].Volume = BaseVolumeOf(instance) * factor;
        }
    }

    /// <summary>By how much a playing sound is quieter or louder than its item says.</summary>
    public float GetVolumeAdjustment(string id) =>
        GetBaseVolume(id) is var volume && volume < 1e-6f ? 0 : GetSource(id)!.Volume / volume;

    public float GetBaseVolume(string id) => _activeSources.TryGetValue(id, out var instance) ? BaseVolumeOf(instance) : 0;

    public SoundSource? GetSource(string id) =>
        _activeSources.TryGetValue(id, out var instance) ? _pool[instance.SourceIndex] : null;

    public List<SoundSource> GetSources(SoundId sound) =>
        [.. GetAudioInstances(sound).Select(instance => _pool[instance.SourceIndex])];

    public List<AudioInstance> GetAudioInstances(SoundId sound) =>
        [.. _activeSources.Values.Where(instance => instance.SoundType == sound)];

    /// <summary>The id of a playing of this sound; none while it is silent.</summary>
    public string? FindPlaying(SoundId sound)
    {
        foreach (var instance in _activeSources.Values)
        {
            if (instance.SoundType == sound)
                return instance.InstanceId;
        }

        return null;
    }

    /// <summary>None while its bundle is not loaded.</summary>
    public AudioItem? GetAudioItem(SoundId sound) => _library.Find(sound);

    /// <summary>The seconds of the sound's first clip; 0 while it is not loaded.</summary>
    public float GetAudioLength(SoundId sound) => GetAudioItem(sound) is { Clips: [var first, ..] } ? (float)first.Seconds : 0;

    /// <summary>Lets nothing be heard of the sounds that have a place in the world until it is called again with false.</summary>
    public void MuteAllSpatialSFX(bool mute) => _pool.IsWorldMuted = mute;

    public IEnumerator<Step> LoadAudioBundle([NamesSoundBundle] string bundle)
    {
        // Whoever asks for it now must not lose it to the goodbye of the screen before.
        if (_pendingUnloads.Remove(bundle, out var unload))
            unload.Stop();
        return _library.Load(bundle);
    }

    public void UnloadAudioBundle(string bundle) => _library.Unload(bundle);

    public void UnloadAudioBundle(string bundle, float delaySeconds)
    {
        _pendingUnloads.GetValueOrDefault(bundle)?.Stop();
        _pendingUnloads[bundle] = Run(Later());

        IEnumerator<Step> Later()
        {
            yield return Step.Seconds(delaySeconds);
            _library.Unload(bundle);
        }
    }

    public void PrintLoadedItems() => _library.Print();

    internal static bool IsMusic(string name) => name.Contains("music", StringComparison.OrdinalIgnoreCase);

    private static string NewId(string name) => $"{name}_{Utils.RandomString(IdLetters)}";

    /// <summary>The item of a sound that can be played now; says why when there is none.</summary>
    private AudioItem? FindToPlay(SoundId sound)
    {
        if (sound.IsNone)
            return null;
        if (GetAudioItem(sound) is not { } item)
        {
            // The first screens are up before any sound is.
            if (AudioLibrary.Knows(sound))
                Log.Warning($"Could not Play Sound: {sound} it has not been loaded.", isRoutine: _library.IsEmpty);
            else
                Log.Error($"No Sound: {sound}");
            return null;
        }

        if (item.Clips.Count > 0)
            return item;
        Log.Error($"Audio Clips empty for Sound: {sound}");
        return null;
    }

    private string Play(AudioItem item, int clip, Action? end, Vector3 position, bool priority, bool isMusic)
    {
        if (item.Alone && FindPlaying(item.SoundId) != null)
            return "";
        if (item.SpatialData.Enabled)
            item.SpatialData.Position = position;
        item.PlayCount++;
        var loops = item.Loop && item.ClipType != ClipSelectionType.FirstThenLoop;
        return _pool.Take(item.Clips[clip], item.Volume, loops, item.SpatialData) is var source and >= 0
            ? Begin(new(item.SoundId, NewId(item.SoundId.Name), source, end, priority, isMusic))
            : "";
    }

    private string Begin(AudioInstance instance)
    {
        if (!IsSpeech(instance))
            PlayPass(instance);
        else if (_isInterrupting)
            EndClip(instance, force: false);
        else if (IsAsking && instance.SoundType != _question)
            PlaySilently(instance);
        else
            Speak(instance);
        return instance.InstanceId;
    }

    /// <summary>Plays the clip of an instance once.</summary>
    private void PlayPass(AudioInstance instance)
    {
        if (_priorityClips > 0 && !instance.Priority)
        {
            EndClip(instance, force: false);
            return;
        }

        if (!instance.HasBegun)
        {
            instance.HasBegun = true;
            SoundsBegun++;
            _activeSources[instance.InstanceId] = instance;
            if (instance.Priority)
                _priorityClips++;
        }

        var source = _pool[instance.SourceIndex];
        var isOn = !instance.IsSilent && (instance.IsMusic ? Managers.MusicManager.MusicOn : SFXOn);
        // One that already loops goes on without a seam.
        if (isOn && !source.IsPlaying)
            source.Play();
        Tween.Wait((float)source.Sound!.Seconds, () => EndPass(instance), instance.InstanceId);
    }

    private void EndPass(AudioInstance instance)
    {
        instance.PlayCount++;
        var source = _pool[instance.SourceIndex];
        var item = GetAudioItem(instance.SoundType);
        if (item is { ClipType: ClipSelectionType.FirstThenLoop })
        {
            if (instance.PlayCount == 1)
                (source.Sound, source.Loops) = (Chance.Pick(item.Clips), true);
            PlayPass(instance);
        }
        else if (!source.Loops || item == null && !instance.SoundType.IsNone)
        {
            EndClip(instance, force: false);
        }
    }

    private float BaseVolumeOf(AudioInstance instance) => GetAudioItem(instance.SoundType)?.Volume ?? 1;

    private void StopAll(Func<AudioInstance, bool> isMeant)
    {
        foreach (var instance in _activeSources.Values.Where(isMeant).ToArray())
            EndClip(instance, force: true);
    }
}
