using System.Text;
using HarfBuzzSharp;

namespace Pelmora.Engine.Texts;

/// <summary>
/// Orders lines in which some words run from left to right and others from right to left: each character has a level, and
/// what has an odd one is read from the right. This covers what is typed by hand; marks that set directions are not heeded.
/// </summary>
internal static class WritingDirection
{
    /// <summary>One level for each UTF-16 character; an empty array when everything runs to the right.</summary>
    public static byte[] LevelsOf(string text)
    {
        if (!HasLeftward(text))
            return [];

        var levels = new byte[text.Length];
        for (var start = 0; start < text.Length;)
        {
            var end = text.IndexOf('\n', start);
            end = end < 0 ? text.Length : end + 1;
            FillParagraph(text.AsSpan(start, end - start), levels.AsSpan(start));
            start = end;
        }

        return levels;
    }

    /// <summary>Brings the letters of a line into the order in which they stand from left to right.</summary>
    public static void Order(Span<int> line, ReadOnlySpan<Letter> letters)
    {
        var highest = 0;
        foreach (var index in line)
            highest = Math.Max(highest, letters[index].Level);
        for (var level = highest; level > 0; level--)
        {
            for (var start = 0; start < line.Length; start++)
            {
                var end = start;
                while (end < line.Length && letters[line[end]].Level >= level)
                    end++;
                line[start..end].Reverse();
                start = end;
            }
        }
    }

    private static bool HasLeftward(string text)
    {
        // The first script that runs to the left begins here, so most texts are answered without a look at any table.
        const char firstLeftward = '\u0590';
        foreach (var letter in text.EnumerateRunes())
        {
            if (letter.Value >= firstLeftward && DirectionOf(letter) < 0)
                return true;
        }

        return false;
    }

    private static void FillParagraph(ReadOnlySpan<char> text, Span<byte> levels)
    {
        var first = 0;
        foreach (var letter in text.EnumerateRunes())
        {
            first = DirectionOf(letter);
            if (first != 0)
                break;
        }

        var paragraph = (byte)(first < 0 ? 1 : 0);
        var last = paragraph;
        var (place, open) = (0, 0);
        foreach (var letter in text.EnumerateRunes())
        {
            var direction = DirectionOf(letter);
            var isNumber = Rune.IsDigit(letter);
            if (direction != 0 || isNumber)
            {
                var level = direction < 0 ? (byte)1 : direction > 0 ? (byte)(paragraph * 2)
                    : (byte)(last == 1 ? 2 : paragraph * 2);
                // What stands between two words of one direction goes along with them.
                levels[open..place].Fill(level == last ? level : last == 1 && isNumber ? (byte)1 : paragraph);
                levels.Slice(place, letter.Utf16SequenceLength).Fill(level);
                open = place + letter.Utf16SequenceLength;
                last = direction != 0 ? level : last;
            }

            place += letter.Utf16SequenceLength;
        }

        levels[open..place].Fill(paragraph);
    }

    private static int DirectionOf(Rune letter)
    {
        var script = UnicodeFunctions.Default.GetScript(letter.Value);
        if (script == Script.Common || script == Script.Inherited || script == Script.Unknown || Rune.IsDigit(letter))
            return 0;
        return script.HorizontalDirection == Direction.RightToLeft ? -1 : 1;
    }
}
