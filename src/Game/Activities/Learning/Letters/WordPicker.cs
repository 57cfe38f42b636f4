namespace Pelmora.Activities.Learning.Letters;

/// <summary>
/// Gives the words of a pack, each once before any comes again, and none twice in a row while there is another.
/// </summary>
public sealed class WordPicker(IReadOnlyList<LetterWordData> words, Chance chance)
{
    private readonly List<LetterWordData> _usedWords = [];

    /// <summary>That word, if the pack has it. It counts as given.</summary>
    public LetterWordData? Pick(Func<LetterWordData, bool> isWanted) =>
        words.FirstOrDefault(isWanted) is { } word ? Use(word) : null;

    /// <summary>One of this length, or of any where the pack has too few of them. None from an empty pack.</summary>
    /// <param name="minMaxLetters">both ends included</param>
    public LetterWordData? PickRandomWord(Vector2 minMaxLetters)
    {
        var fitting = words.Where(word => word.Word.Length >= minMaxLetters.X && word.Word.Length <= minMaxLetters.Y).ToArray();
        IReadOnlyList<LetterWordData> pool = fitting.Length > 0 ? fitting : words;
        if (PickUnused(pool) is { } fresh)
            return fresh;
        _usedWords.RemoveRange(0, Math.Max(_usedWords.Count - 1, 0));
        return PickUnused(pool) ?? PickUnused(words) ?? _usedWords.FirstOrDefault();
    }

    private LetterWordData? PickUnused(IReadOnlyList<LetterWordData> pool) =>
        pool.Where(word => !_usedWords.Exists(used => used.Word.Equals(word.Word, StringComparison.OrdinalIgnoreCase)))
            .ToArray() is [_, ..] unused
            ? Use(chance.Pick(unused))
            : null;

    private LetterWordData Use(LetterWordData word)
    {
        _usedWords.Add(word);
        return word;
    }
}
