using System.Globalization;

namespace Pelmora.ContentBuilder.Videos.Casting;

/// <summary>
/// A line of a film or a cast. Who reads it takes its words out one by one; what is left over in the end is a mistake.
/// </summary>
internal sealed class ScriptLine(string path, int number, string text)
{
    private readonly List<string> _words = [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries)];

    public string Text => text;

    /// <summary>All that is neither empty nor a remark.</summary>
    public static IEnumerable<ScriptLine> ReadAll(string path, string text) => text.Split('\n')
        .Select((line, i) => new ScriptLine(path, i + 1, line.Trim()))
        .Where(line => line.Text is not ("" or ['#', ..]));

    public ContentException Wrong(string message) => new(path, number, message);

    /// <summary>The first word that is left.</summary>
    public string Next(string what) => _words.Count > 0 ? TakeAt(0) : throw Wrong($"{what} is missing");

    /// <summary>The numbers that the rest begins with.</summary>
    public float[] NextNumbers() => TakeNumbersAt(0);

    public bool Has(string flag) => _words.Remove(flag);

    /// <summary>The word behind a setting, split at its commas; none when the setting is not there.</summary>
    public string[] Words(string setting)
    {
        if (_words.IndexOf(setting) is not (>= 0 and var place))
            return [];
        TakeAt(place);
        return place < _words.Count ? TakeAt(place).Split(',') : throw Wrong($"'{setting}' needs a name behind it");
    }

    /// <summary>The numbers behind a setting; none when the setting is not there.</summary>
    public float[] Numbers(string setting, int inGroupsOf = 1)
    {
        if (_words.IndexOf(setting) is not (>= 0 and var place))
            return [];
        TakeAt(place);
        var numbers = TakeNumbersAt(place);
        return numbers.Length > 0 && numbers.Length % inGroupsOf == 0
            ? numbers
            : throw Wrong($"'{setting}' needs {(inGroupsOf == 1 ? "a number" : $"{inGroupsOf} numbers")} behind it");
    }

    public float Number(string setting, float otherwise) => Numbers(setting) switch
    {
        [] => otherwise,
        [var one] => one,
        _ => throw Wrong($"'{setting}' takes only one number"),
    };

    /// <summary>A time or a size, which cannot be nothing.</summary>
    public float Positive(string setting, float otherwise) =>
        Number(setting, otherwise) is > 0 and var value ? value : throw Wrong($"'{setting}' must be more than 0");

    public void End()
    {
        if (_words.Count > 0)
            throw Wrong($"'{_words[0]}' means nothing here");
    }

    private string TakeAt(int place)
    {
        var word = _words[place];
        _words.RemoveAt(place);
        return word;
    }

    private float[] TakeNumbersAt(int place)
    {
        var numbers = new List<float>();
        while (place < _words.Count
            && float.TryParse(_words[place], CultureInfo.InvariantCulture, out var value) && float.IsFinite(value))
        {
            numbers.Add(value);
            TakeAt(place);
        }

        return [.. numbers];
    }
}
