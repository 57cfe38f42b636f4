/*
 * Plays music through a single looping SoundSource, made for the first track that is found and
 * used again for later ones. PlayMusic goes through StopMusic, which clears CurrMusic and kills
 * running fades by their shared tag. Fade then moves the source's volume on from wherever it
 * stands.
 */
using Pelmora.Engine.Audio;

namespace Pelmora.Presentation;

/// <summary>Plays one track of music at a time.</summary>
public sealed class MusicManager : ManagerBase
{
    public const float DefaultFadeTime = 0.75f;

    private SoundSource? _source;

    public MusicId CurrMusic { get; private set; }

    /// <summary>Changes the track; the one that is playing plays on.</summary>
    public void PlayMusic(MusicId music, float fadeSeconds = 0)
    {
        if (music == CurrMusic)
            return;
        StopMusic(fadeSeconds);
        // StopMusic has already set CurrMusic to Unknown, so a track without a sound is not taken
        // for the current one.
        if (Assets.Current.Find<Sound>(music.ToString()) is not { } sound)
            return;
        CurrMusic = music;
        _source ??= Node.Add<SoundSource>();
        (_source.Sound, _source.Loops, _source.Volume) = (sound, true, fadeSeconds > 0 ? 0 : 1);
        _source.Play();
        Fade(1, fadeSeconds);
    }

    public void StopMusic(float fadeSeconds)
    {
        CurrMusic = MusicId.Unknown;
        KivTween.KillTweensWithTag("MusicFadeAnim");
        if (fadeSeconds > 0)
            Fade(0, fadeSeconds);
        else
            _source?.Stop();
    }

    private void Fade(float volume, float seconds)
    {
        // Zero seconds need no tween, since PlayMusic has already set the volume to 1.
        if (_source is not { } source || seconds <= 0)
            return;
        var from = source.Volume;
        KivTween.StepFunction(share => source.Volume = float.Lerp(from, volume, share), seconds, EaseType.Linear, tag: "MusicFadeAnim");
    }
}
