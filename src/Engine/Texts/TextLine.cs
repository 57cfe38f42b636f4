using System.Numerics;
using System.Runtime.InteropServices;

namespace Pelmora.Engine.Texts;

/// <summary>The letters that stand side by side. Width and scale are shares of the text's size.</summary>
internal record struct TextLine(int First, int End)
{
    /// <summary>Without the spaces at the end.</summary>
    public float Width;

    /// <summary>The scale of its largest letter.</summary>
    public float Scale;

    /// <summary>Its left end on the base line, once it has its place.</summary>
    public Vector2 Start;

    /// <summary>The rest did not fit in.</summary>
    public bool EndsWithEllipsis;

    /// <summary>
    /// Fills the list with the lines that fit a width; there is always at least one. Says whether a word had to be cut
    /// because it is wider than that.
    /// </summary>
    public static bool Break(List<Letter> allLetters, float width, List<TextLine> lines)
    {
        lines.Clear();
        // The last one is the ellipsis.
        var letters = CollectionsMarshal.AsSpan(allLetters)[..^1];
        var cutsWord = false;
        var (first, lastBreak, reached) = (0, -1, 0f);
        for (var i = 0; i < letters.Length; i++)
        {
            reached += letters[i].Advance;
            if (!letters[i].IsSpace && reached > width && i > first)
            {
                cutsWord |= lastBreak < 0;
                var next = lastBreak < 0 ? i : lastBreak + 1;
                lines.Add(Of(letters, first, next));
                (first, lastBreak, reached) = (next, -1, 0);
                i = next - 1;
                continue;
            }

            if (letters[i].EndsLine)
            {
                lines.Add(Of(letters, first, i + 1));
                (first, lastBreak, reached) = (i + 1, -1, 0);
            }
            else if (letters[i].MayBreakAfter)
            {
                lastBreak = i;
            }
        }

        lines.Add(Of(letters, first, letters.Length));
        return cutsWord;
    }

    /// <summary>Leaves out letters until the ellipsis fits in behind the others.</summary>
    public TextLine Shortened(List<Letter> letters, float width)
    {
        var end = End;
        var left = width - letters[^1].Advance;
        var line = Of(CollectionsMarshal.AsSpan(letters), First, end);
        while (end > First && line.Width > left)
            line = Of(CollectionsMarshal.AsSpan(letters), First, --end);
        return line with { Width = line.Width + letters[^1].Advance, EndsWithEllipsis = true };
    }

    private static TextLine Of(ReadOnlySpan<Letter> letters, int first, int end)
    {
        var line = new TextLine(first, end) { Scale = first < end ? 0 : 1 };
        var reached = 0f;
        for (var i = first; i < end; i++)
        {
            reached += letters[i].Advance;
            line.Scale = Math.Max(line.Scale, letters[i].Style.Scale);
            if (!letters[i].IsSpace)
                line.Width = reached;
        }

        return line;
    }
}
