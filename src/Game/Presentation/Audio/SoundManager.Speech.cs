using Pelmora.Engine.Audio;

namespace Pelmora.Presentation.Audio;

// The whole game speaks with one voice, since a child understands nobody when two speak at once: a new line ends the one before.
public sealed partial class SoundManager
{
    private const int None = -1;

    /// <summary>Those that still run, by their numbers.</summary>
    private readonly Dictionary<int, FrameTask> _soundSequences = [];
    private int _sequencesBegun;

    /// <summary>What is being said.</summary>
    private AudioInstance? _line;

    /// <summary>The one that has spoken last, unless that was no sequence.</summary>
    private int _speakingSequence = None;
    private bool _isInterrupting;

    /// <summary>Waits for the child's answer, for as long as it is shown.</summary>
    private Node? _asker;
    private SoundId _question;
    private string _voiceOver = "";

    /// <summary>The child is being told something, or is between two lines that belong together.</summary>
    public bool IsSpeaking => _line != null || _soundSequences.ContainsKey(_speakingSequence);

    /// <summary>What the child is being told; none for a clip that has no name.</summary>
    public SoundId LineNow => _line?.SoundType ?? default;

    /// <summary>The child is being asked something.</summary>
    public bool IsAsking => _asker is { IsDestroyed: false, IsActive: true };

    /// <summary>
    /// Asks the child something. Until it answers, nobody else is heard speaking: that would cut the question short, and is about
    /// things that lie behind it.
    /// </summary>
    /// <param name="asker">is shown until the answer is there</param>
    public void Ask(Node asker, SoundId question)
    {
        (_asker, _question) = (asker, question);
        PlaySound(question);
    }

    /// <summary>The answer is there, before the asker is out of sight.</summary>
    public void EndQuestion(Node asker)
    {
        if (_asker != asker)
            return;
        _asker = null;
        StopSounds(_question);
    }

    /// <summary>Whether it belongs to what lies behind a question.</summary>
    public bool IsBehindQuestion(Node node) => IsAsking && !node.IsBelow(_asker!);

    /// <summary>Plays a spoken line and shows who says it.</summary>
    public string PlayVoiceOver(
        SoundId sound, TutorialCharacter character, float seconds, Action? end = null,
        Vector3 position = default, string canvas = "")
    {
        ShowVoiceOverDialog(character, seconds, canvas);
        return _voiceOver = PlaySound(sound, end, position);
    }

    /// <summary>Plays the line of whoever is shown speaking; none when it is over, or cannot be heard.</summary>
    public SoundSource? GetVoiceOverSource() => GetSource(_voiceOver);

    public void ShowVoiceOverDialog(TutorialCharacter character, float seconds, string canvas = "")
    {
        _voiceOver = "";
        if (Managers.DialogManager.GetDialog("VoiceOverDialog") is VoiceOverDialog dialog)
            dialog.AnimateIn(character, seconds);
        else
            Managers.DialogManager.ShowAsync<VoiceOverDialog>("VoiceOverDialog", canvas,
                shown => shown.AnimateIn(character, seconds));
    }

    /// <summary>
    /// Plays sounds one after another and gives the number of this sequence. When somebody else speaks meanwhile, its other lines
    /// are left out.
    /// </summary>
    /// <param name="end">runs after the last sound, also when lines were left out</param>
    public int PlaySoundSequence(IReadOnlyList<SoundId> sounds, Action? end = null)
    {
        var number = _sequencesBegun++;
        var task = Run(PlayAll());
        if (task.Running)
            _soundSequences[number] = task;
        return number;

        IEnumerator<Step> PlayAll()
        {
            var hasSpoken = false;
            foreach (var sound in sounds)
            {
                var isLine = GetAudioItem(sound) is { Clips: [{ IsSpeech: true }, ..] };
                if (isLine && hasSpoken && _speakingSequence != number)
                    continue;
                var id = PlaySound(sound);
                if (_line?.InstanceId == id)
                    _speakingSequence = number;
                hasSpoken |= isLine;
                yield return Step.EndOfFrame;
                while (_activeSources.TryGetValue(id, out var instance) && _pool[instance.SourceIndex].IsPlaying)
                    yield return Step.NextFrame;
            }

            _soundSequences.Remove(number);
            if (hasSpoken && _speakingSequence != number)
                Interrupt(() => end?.Invoke());
            else
                end?.Invoke();
        }
    }

    /// <summary>Plays no further sound of the sequence; the one that is heard now plays on.</summary>
    public void StopSoundSequence(int sequence)
    {
        if (_soundSequences.Remove(sequence, out var task))
            task.Stop();
    }

    public void StopAllStopSoundSequences()
    {
        foreach (var sequence in _soundSequences.Keys.ToArray())
            StopSoundSequence(sequence);
    }

    /// <summary>Ends a sequence together with the line that it is saying.</summary>
    public void HushSequence(int sequence)
    {
        StopSoundSequence(sequence);
        if (sequence != None && sequence == _speakingSequence)
            FallSilent();
    }

    /// <summary>Ends what is being said, as when a film begins.</summary>
    public void FallSilent()
    {
        StopSoundSequence(_speakingSequence);
        if (_line != null)
            EndClip(_line, force: true);
    }

    /// <summary>What comes from a place in the world is chatter, and not meant for the child.</summary>
    private bool IsSpeech(AudioInstance instance) => _pool[instance.SourceIndex] is { SpatialBlend: 0, Sound.IsSpeech: true };

    /// <summary>Whoever waits for its end has to wait as long as ever.</summary>
    private void PlaySilently(AudioInstance instance)
    {
        instance.IsSilent = true;
        PlayPass(instance);
    }

    private void Speak(AudioInstance instance)
    {
        PlayPass(instance);
        if (!instance.HasBegun)
            return;
        var before = _line;
        (_line, _speakingSequence) = (instance, None);
        if (before != null)
            Interrupt(() => EndClip(before, force: true));
    }

    /// <summary>
    /// Ends what was cut short. Whatever waits for its end goes on, but what it says then would be heard over the new line.
    /// </summary>
    private void Interrupt(Action end)
    {
        _isInterrupting = true;
        try
        {
            end();
        }
        finally
        {
            _isInterrupting = false;
        }
    }
}
