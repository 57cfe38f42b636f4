using Pelmora.Engine.Audio;

namespace Pelmora.Presentation.Audio;

/// <summary>
/// Plays music of its own on a source of the scene, for whoever wants more than one track for the whole screen.
/// </summary>
public sealed class MusicController : Component
{
    private const string FadeTag = "FadeIn";

    private float _targetVolume = 1;

    public IReadOnlyList<Sound> Clips { get; set; } = [];

    /// <summary>Played once before the first track.</summary>
    public Sound? Intro { get; set; }
    public required SoundSource Source { get; set; }

    /// <summary>The number of the track that was played last.</summary>
    public int CurrentClip { get; private set; }

    /// <summary>Takes the source's volume for the full one.</summary>
    public void Initialize() => _targetVolume = Source.Volume;

    public void Terminate() => Tween.Kill(FadeTag);

    public void PlayIntro()
    {
        if (Intro is not { } intro)
        {
            PlayMusic(0);
            return;
        }

        Source.PlayOnce(intro);
        Tween.Wait((float)intro.Seconds, () => PlayMusic(0));
    }

    public void PlayMusic(int index, float fadeInSeconds = 0)
    {
        if (index < 0 || index >= Clips.Count)
            return;
        CurrentClip = index;
        (Source.Sound, Source.Loops) = (Clips[index], true);
        Source.Play();
        if (fadeInSeconds <= 0)
            return;
        Source.Volume = 0;
        Fade(progress => progress, fadeInSeconds, null);
    }

    public void PlayMusic(string name, float fadeInSeconds = 0)
    {
        for (var i = 0; i < Clips.Count; i++)
        {
            if (Clips[i].Name != name)
                continue;
            PlayMusic(i, fadeInSeconds);
            return;
        }
    }

    public void StopMusic(float fadeOutSeconds = 0)
    {
        if (fadeOutSeconds > 0)
            Fade(progress => 1 - progress, fadeOutSeconds, () => Source.Stop());
        else
            Source.Stop();
    }

    private void Fade(Func<float, float> shareAt, float seconds, Action? end) => Tween.StepFunction(
        progress => Source.Volume = Math.Clamp(shareAt(progress), 0, 1) * _targetVolume, seconds, EaseType.EaseInQuad, end,
        tag: FadeTag);
}
