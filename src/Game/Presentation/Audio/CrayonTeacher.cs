namespace Pelmora.Presentation.Audio;

/// <summary>The crayon who stays on stage, and whose mouth moves while its lines are heard.</summary>
public sealed class CrayonTeacher : Component
{
    private string _line = "";

    public required SpeakingMouth Mouth { get; set; }

    /// <summary>Lines that others have it say.</summary>
    public IReadOnlyList<SoundId> Reminders { get; set; } = [];

    public void Say(SoundId words) => Mime(words, this.PlayOwnSound(words));

    protected override void Update()
    {
        // Somebody else may have the word before it has ended.
        if (_line.Length > 0 && Managers.SoundManager.GetSource(_line) == null)
            Mime(default, "");
        for (var i = 0; i < Reminders.Count; i++)
        {
            if (Managers.SoundManager.FindPlaying(Reminders[i]) is { } id && id != _line)
                Mime(Reminders[i], id);
        }
    }

    private void Mime(SoundId words, string line)
    {
        _line = line;
        Mouth.Speak(Managers.SoundManager.GetAudioLength(words));
    }
}
