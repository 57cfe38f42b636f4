namespace Pelmora.Presentation.Audio;

/// <summary>The crayon who stays on stage and says one thing at a time.</summary>
public sealed class CrayonTeacher : Component
{
    private string _line = "";

    public required SpeakingMouth Mouth { get; set; }

    /// <summary>Lines that others have it say. They take the place of what it is saying.</summary>
    public IReadOnlyList<SoundId> Reminders { get; set; } = [];

    public void Say(SoundId words)
    {
        FallSilent();
        _line = this.PlayOwnSound(words);
        Mouth.Speak(Managers.SoundManager.GetAudioLength(words));
    }

    /// <summary>Lets another speak.</summary>
    public void FallSilent()
    {
        Managers.SoundManager.StopSound(_line);
        foreach (var reminder in Reminders)
            Managers.SoundManager.StopSounds(reminder);
        Mouth.Speak(0);
    }

    protected override void Update()
    {
        for (var i = 0; i < Reminders.Count; i++)
        {
            if (Managers.SoundManager.FindPlaying(Reminders[i]) is not { } id || id == _line)
                continue;
            Managers.SoundManager.StopSound(_line);
            _line = id;
            Mouth.Speak(Managers.SoundManager.GetAudioLength(Reminders[i]));
        }
    }
}
