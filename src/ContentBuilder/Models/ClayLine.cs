using System.Globalization;
using System.Numerics;

namespace Pelmora.ContentBuilder.Models;

/// <summary>
/// One line of a model text, such as "ball* skin at 0.2 1 0 radius 0.3": what it makes (on both sides, with the star),
/// names, then settings with their numbers.
/// </summary>
internal sealed class ClayLine
{
    private readonly List<string> _names = [];
    private readonly List<(string Word, List<float> Numbers)> _settings = [];

    public ClayLine(string text)
    {
        foreach (var word in WordsOf(text))
        {
            if (Kind.Length == 0)
                (Kind, IsMirrored) = (word.TrimEnd('*'), word.EndsWith('*'));
            else if (float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out var number)
                && _settings.Count > 0)
                _settings[^1].Numbers.Add(number);
            else if (_settings.Count == 0 && !Known.Contains(word))
                _names.Add(word);
            else
                _settings.Add((word, []));
        }
    }

    private static readonly HashSet<string> Known =
        [
            "at", "to", "on", "of", "radius", "size", "height", "thick", "round", "blend", "turn", "around", "portrait",
            "shader", "gloss",
        ];

    public string Kind { get; private set; } = "";
    public bool IsMirrored { get; private set; }
    public IReadOnlyList<string> Names => _names;

    public bool Has(string setting) => _settings.Exists(one => one.Word == setting);

    /// <summary>The numbers of a setting, which is used up by this; none when it is not there.</summary>
    public float[]? Take(string setting, int least, int most)
    {
        var i = _settings.FindIndex(one => one.Word == setting);
        if (i < 0)
            return null;
        var numbers = _settings[i].Numbers.ToArray();
        _settings.RemoveAt(i);
        if (numbers.Length < least || numbers.Length > most)
            throw new FormatException(
                $"'{setting}' wants {(least == most ? least : $"{least} to {most}")} numbers, not {numbers.Length}");
        return numbers;
    }

    public float Number(string setting, float otherwise) => Take(setting, 1, 1)?[0] ?? otherwise;

    public float Number(string setting) => Take(setting, 1, 1)?[0] ?? throw Missing(setting);

    public Vector3 Vector(string setting) => VectorOrNone(setting) ?? throw Missing(setting);

    public Vector3? VectorOrNone(string setting) => Take(setting, 2, 3) is { } numbers
        ? new(numbers[0], numbers[1], numbers.Length > 2 ? numbers[2] : 0)
        : null;

    /// <summary>One number stands for all three.</summary>
    public Vector3 Size(string setting) => Take(setting, 1, 3) switch
    {
        null => throw Missing(setting),
        [var all] => new(all),
        [var x, var y] => new(x, y, y),
        [var x, var y, var z] => new(x, y, z),
        _ => default,
    };

    /// <summary>The name behind a setting word, such as the bone in "on head".</summary>
    public string? TakeName(string setting)
    {
        var i = _settings.FindIndex(one => one.Word == setting);
        if (i < 0)
            return null;
        if (i + 1 >= _settings.Count || _settings[i].Numbers.Count > 0)
            throw new FormatException($"'{setting}' wants a name");
        var name = _settings[i + 1].Word;
        _settings[i] = (name, _settings[i + 1].Numbers);
        _settings.RemoveAt(i + 1);
        if (_settings[i].Numbers.Count == 0)
            _settings.RemoveAt(i);
        return name;
    }

    public string Name(int place, string what) =>
        place < _names.Count ? _names[place] : throw new FormatException($"'{Kind}' wants {what}");

    /// <summary>Nothing may be left that nobody asked for.</summary>
    public void End(int names)
    {
        if (_names.Count > names)
            throw new FormatException($"'{Kind}' does not know '{_names[names]}'");
        if (_settings.Count > 0)
            throw new FormatException($"'{Kind}' does not know '{_settings[0].Word}'");
    }

    private static FormatException Missing(string setting) => new($"'{setting}' is missing");

    /// <summary>A '#' begins a remark at the start of a line or between blanks; right before a colour it belongs to it.</summary>
    private static IEnumerable<string> WordsOf(string text) => text.TrimStart().StartsWith('#')
        ? []
        : text.Split((char[])[' ', '\t', '\r'], StringSplitOptions.RemoveEmptyEntries).TakeWhile(word => word != "#");
}
