namespace Pelmora.Presentation.Audio;

/// <summary>Plays a sound when its node is switched on, or when it is asked to.</summary>
public sealed class SoundTrigger : Component
{
    public SoundId SoundFX { get; set; }

    /// <summary>The number of the clip; -1 leaves the choice to the sound.</summary>
    public int SoundIndex { get; set; } = -1;
    public bool AutoPlay { get; set; } = true;

    /// <summary>Heard from where the node stands.</summary>
    public bool UseSpatialPosition { get; set; }

    /// <summary>A spoken line that is left out while something else is being said.</summary>
    public bool IsGreeting { get; set; }

    /// <summary>Waits for a sound that is not loaded yet.</summary>
    public bool WaitForAudioBundle { get; set; }

    public void PlaySound()
    {
        if (ManagerDirector.Inst == null || Find<TimedObject>() is { IsCurrent: false })
            return;
        if (WaitForAudioBundle && Managers.SoundManager.GetAudioItem(SoundFX) == null)
        {
            Run(PlayWhenLoaded(Managers.SoundManager));
            return;
        }

        if (IsGreeting && Managers.SoundManager.IsSpeaking)
            return;

        var position = UseSpatialPosition ? Node.Position : Vector3.Zero;
        if (SoundIndex < 0)
            Managers.SoundManager.PlaySound(SoundFX, position: position);
        else
            Managers.SoundManager.PlaySound(SoundFX, SoundIndex, position: position);
    }

    protected override void OnEnabled()
    {
        if (AutoPlay)
            PlaySound();
    }

    private IEnumerator<Step> PlayWhenLoaded(SoundManager sounds)
    {
        while (sounds.GetAudioItem(SoundFX) == null)
            yield return Step.Seconds(1);
        PlaySound();
    }
}
