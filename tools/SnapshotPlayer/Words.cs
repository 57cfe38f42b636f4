/*
 * Splits a line into words in the constructor and then hands them out from left to right. The Take
 * methods move _next on, while Left and NextIsNumber just look. A caller takes what its command
 * needs and calls End, which refuses leftovers; each failure is a ScriptException.
 */
using System.Globalization;
using System.Numerics;
using System.Text;

namespace Pelmora.SnapshotPlayer;

/// <summary>What follows the command in a line of a script. Quotes keep words together; # begins a comment.</summary>
public sealed class Words
{
    private readonly List<string> _words = [];
    private int _next;

    public Words(string line)
    {
        var word = new StringBuilder();
        var isQuoted = false;
        var hasWord = false;
        // The added blank ends the last word, so it needs no code after the loop.
        foreach (var letter in line + ' ')
        {
            if (letter == '"')
            {
                isQuoted = !isQuoted;
                // Makes "" an empty word instead of nothing.
                hasWord = true;
            }
            else if (isQuoted || !char.IsWhiteSpace(letter) && (letter != '#' || hasWord))
            {
                word.Append(letter);
                hasWord = true;
            }
            else
            {
                if (hasWord)
                    _words.Add(word.ToString());
                word.Clear();
                hasWord = false;
                // Reached with # only outside quotes and at the start of a word: "a #b" gives a,
                // while "a#b" stays one word.
                if (letter == '#')
                    break;
            }
        }

        if (isQuoted)
            throw new ScriptException("a quote is not closed");
    }

    public int Left => _words.Count - _next;
    public bool NextIsNumber => Left > 0 && TryNumber(_words[_next], out _);

    public string Take(string what) => Left > 0 ? _words[_next++] : throw new ScriptException($"{what} is missing");
    /// <summary>
    /// Range reads Left once, before the first word is taken, so the moving _next does not cut the
    /// count short.
    /// </summary>
    public string TakeRest() => string.Join(' ', Enumerable.Range(0, Left).Select(_ => _words[_next++]));

    public float TakeNumber(string what)
    {
        var word = Take(what);
        return TryNumber(word, out var number) ? number : throw new ScriptException($"'{word}' is no number for {what}");
    }

    public Vector2 TakePlace() => new(TakeNumber("X"), TakeNumber("Y"));

    public void End()
    {
        if (Left > 0)
            throw new ScriptException($"'{_words[_next]}' is one word too many");
    }

    /// <summary>
    /// The decimal sign is a point on every computer; "1,5" is refused, and so are NaN and
    /// infinity.
    /// </summary>
    private static bool TryNumber(string word, out float number) =>
        float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out number) && float.IsFinite(number);
}

/// <summary>A line of a script that cannot be played, or whose play went wrong.</summary>
public sealed class ScriptException(string message) : Exception(message);
