/*
 * Finds a font for one letter, through fontconfig's fc-match on Linux and through Skia elsewhere.
 * Both ways read the whole font file and hand it to FontFace with the number of the face in it.
 * Find checks the result and turns the expected failures into a warning and null.
 */
using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using Pelmora.Engine.Running;
using SkiaSharp;

namespace Pelmora.Engine.Texts;

/// <summary>Asks this computer for a font with a letter that the game's own fonts lack.</summary>
internal static class SystemFonts
{
    public const int BoldFrom = 600;

    /// <summary>None when there is no such font.</summary>
    public static FontFace? Find(int letter, bool isBold)
    {
        try
        {
            var found = OperatingSystem.IsLinux() ? AskFontconfig(letter, isBold) : AskSystem(letter, isBold);
            // A match is only the nearest font that could be found and may still lack the letter.
            return found != null && found.Has(letter) ? found : null;
        }
        catch (Exception exception) when (exception is Win32Exception or IOException or InvalidDataException)
        {
            Log.Warning($"No letter '{char.ConvertFromUtf32(letter)}' in the fonts of this computer: {exception.Message}");
            return null;
        }
    }

    private static FontFace? AskSystem(int letter, bool isBold)
    {
        var style = isBold ? SKFontStyle.Bold : SKFontStyle.Normal;
        using var typeface = SKFontManager.Default.MatchCharacter(null, style, null, letter);
        var index = 0;
        // A file can hold several fonts; index says which one this is.
        using var stream = typeface?.OpenStream(out index);
        if (stream == null)
            return null;
        var file = new byte[stream.Length];
        stream.Read(file, file.Length);
        return FontFace.Read(file, index);
    }

    /// <summary>Here the picture library could only read through all fonts, which takes seconds where there are many.</summary>
    private static FontFace? AskFontconfig(int letter, bool isBold)
    {
        // For a bold "é" this is "sans:bold:charset=e9", with the letter's number in hexadecimal.
        var wanted = $"sans{(isBold ? ":bold" : "")}:charset={letter.ToString("x", CultureInfo.InvariantCulture)}";
        using var process =
            Process.Start(new ProcessStartInfo("fc-match", ["-f", "%{index} %{file}", wanted]) { RedirectStandardOutput = true });
        // Split in two at most, so a path with spaces stays whole.
        var answer = process?.StandardOutput.ReadToEnd().Split(' ', 2);
        // The lower 16 bits number the face, and the upper ones can name a variation: 65538
        // becomes 2.
        return answer is [var index, var path] && File.Exists(path)
            ? FontFace.Read(File.ReadAllBytes(path), int.Parse(index, CultureInfo.InvariantCulture) & 0xFFFF)
            : null;
    }
}
