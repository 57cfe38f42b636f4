/*
 * Reads the words the program was started with into an immutable record. Parse begins with the
 * defaults and takes one or two words off the front per round, copying the record with each
 * setting, so a repeated option keeps its last value. One word that fits no case makes the whole
 * result null, upon which the program prints Usage and ends with code 2.
 */
using System.Globalization;
using Pelmora.Engine.Platform;

namespace Pelmora.Desktop;

/// <summary>What the program was started with.</summary>
public sealed record CommandLine
{
    public const string Usage = """
        pelmora [--data FOLDER] [--size WIDTHxHEIGHT] [--fullscreen] [--location NAME] [--debug CODE] [LINK]
          --data        where saves and drawings are kept
          --size        of the window, such as 1280x800
          --location    where to begin, such as World
          --debug       four digits of your choice: F1 asks for them, and opens the tools of those who work on the game
        """;

    public string DataFolder { get; private init; } = GameFolders.Data;
    /// <summary>
    /// Null when no size was given, and handed to the window as it is.
    /// </summary>
    public (int Width, int Height)? Size { get; private init; }
    public bool IsFullScreen { get; private init; }
    public string Location { get; private init; } = "";
    public string AdminCode { get; private init; } = "";

    /// <summary>What the system opens the game with, such as "pelmora://open?World".</summary>
    public string Link { get; private init; } = "";

    /// <summary>None when it cannot be understood.</summary>
    public static CommandLine? Parse(ReadOnlySpan<string> words)
    {
        var line = new CommandLine();
        // The guards decide what a word counts as: in "--size 1280" the size does not parse, and
        // the dash keeps "--size" from being taken as a link, so nothing fits. A value may itself
        // begin with a dash: "--location --fullscreen" names a location.
        while (words.Length > 0)
        {
            (line, var used) = words switch
            {
                ["--data", var folder, ..] => (line with { DataFolder = Path.GetFullPath(folder) }, 2),
                ["--size", var size, ..] when ParseSize(size) is { } pixels => (line with { Size = pixels }, 2),
                ["--fullscreen", ..] => (line with { IsFullScreen = true }, 1),
                ["--location", var name, ..] => (line with { Location = name }, 2),
                ["--debug", { Length: 4 } code, ..] when code.All(char.IsAsciiDigit) => (line with { AdminCode = code }, 2),
                [var link, ..] when !link.StartsWith('-') => (line with { Link = link }, 1),
                _ => (null!, 0),
            };
            if (used == 0)
                return null;
            words = words[used..];
        }

        return line;
    }

    /// <summary>
    /// Only plain digits around one small x are taken: "1280x800" gives (1280, 800), while "1280x",
    /// "-5x5", "1x2x3" and numbers too large for an int give null.
    /// </summary>
    private static (int Width, int Height)? ParseSize(string size) =>
        size.Split('x') is [var width, var height]
        && int.TryParse(width, NumberStyles.None, CultureInfo.InvariantCulture, out var w)
        && int.TryParse(height, NumberStyles.None, CultureInfo.InvariantCulture, out var h)
            ? (w, h)
            : null;
}
