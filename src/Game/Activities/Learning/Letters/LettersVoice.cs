using Pelmora.Engine.Audio;

namespace Pelmora.Activities.Learning.Letters;

/// <summary>Names characters and words.</summary>
public sealed class LettersVoice
{
    private static readonly Dictionary<char, SoundId> NumberSounds = new()
    {
        ['0'] = "Numbers_Zero",
        ['1'] = "Numbers_One",
        ['2'] = "Numbers_Two",
        ['3'] = "Numbers_Three",
        ['4'] = "Numbers_Four",
        ['5'] = "Numbers_Five",
        ['6'] = "Numbers_Six",
        ['7'] = "Numbers_Seven",
        ['8'] = "Numbers_Eight",
        ['9'] = "Numbers_Nine",
        ['+'] = "Symbols_Plus",
        ['-'] = "Symbols_Minus",
        ['='] = "Symbols_Equals",
    };

    private int _sequence = -1;
    private string _word = "";

    public static SoundId GetSound(char character) =>
        NumberSounds.TryGetValue(character, out var sound) ? sound : GetLetterSound(character);

    /// <summary>No sound for what is not in the alphabet.</summary>
    public static SoundId GetLetterSound(char letter) =>
        char.IsAsciiLetter(letter) ? new($"Letters_Alphabet_{char.ToUpperInvariant(letter)}") : default;

    public void Say(params SoundId[] lines) => Say(lines, null);

    /// <summary>Character by character, and then as a whole where there is a recording of it.</summary>
    public void SoundOut(string word, Sound? wordClip, Action? end = null)
    {
        SoundId[] characters = [.. word.Select(GetSound)];
        if (wordClip == null)
            Say(characters, end);
        else
            Say([.. characters, "Letters_Spell_YouSpelled"], SayWord);

        void SayWord()
        {
            _word = Managers.SoundManager.PlaySoundClip(wordClip, end: end);
            // With all sources busy nothing is played, and nothing would tell of its end.
            if (_word.Length == 0)
                end?.Invoke();
        }
    }

    public void Hush()
    {
        Managers.SoundManager.HushSequence(_sequence);
        Managers.SoundManager.StopSound(_word);
    }

    private void Say(SoundId[] lines, Action? end) => _sequence = Managers.SoundManager.PlaySoundSequence(lines, end);
}
