namespace Pelmora.Progression.Events.RaredIvera;

// Whatever the room says, it says one line after another.
public sealed partial class RaredIveraLocation
{
    private const float SecondsBetweenLines = 0.2f;

    private readonly Queue<SoundId> _queuedSounds = [];
    private FrameTask? _voice;

    public bool PlayingSound => _voice is { Running: true };

    public void PlaySoundQueued(SoundId sound)
    {
        _queuedSounds.Enqueue(sound);
        if (!PlayingSound)
            _voice = Run(Speak());
    }

    /// <summary>Says it when the room has nothing else to say.</summary>
    public void PlaySoundIfSilent(SoundId sound)
    {
        if (!PlayingSound)
            this.Greet(sound);
    }

    /// <summary>For what opens on another day.</summary>
    public void SayLocked()
    {
        Managers.SoundManager.PlaySound("General_Locked_Activity");
        if (!PlayingSound)
            PlaySoundQueued("RaredIvera_LockedTask");
    }

    /// <summary>Not every day has a line of its own.</summary>
    private void PlayIfKnown(string name)
    {
        var sound = new SoundId(name);
        if (Managers.SoundManager.GetAudioItem(sound) != null)
            PlaySoundQueued(sound);
    }

    private IEnumerator<Step> Speak()
    {
        var sounds = Managers.SoundManager;
        while (_queuedSounds.Count > 0)
        {
            yield return Step.Seconds(SecondsBetweenLines);
            yield return Step.Until(() => !sounds.IsSpeaking);
            var line = this.PlayOwnSound(_queuedSounds.Dequeue());
            yield return Step.Until(() => sounds.GetSource(line) == null);
            // A child who is quicker is told about the next thing already, and what waits here would lead it back.
            if (sounds.IsSpeaking)
                _queuedSounds.Clear();
            yield return Step.Seconds(SecondsBetweenLines);
        }
    }
}
