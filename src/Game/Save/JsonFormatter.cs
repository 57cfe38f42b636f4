/*
 * Goes through the text once, letter by letter, and copies quoted text as it is. Outside quotes it
 * drops the white space and breaks lines at brackets and commas, with a depth count that sets the
 * indent: {"a":1} becomes three lines.
 */
using System.Text;

namespace Pelmora.Save;

/// <summary>Lays JSON out for people, without judging whether it is right.</summary>
public static class JsonFormatter
{
    private const int Indent = 4;

    public static string PrettyPrint(string json)
    {
        var text = new StringBuilder(json.Length * 2);
        var isInText = false;
        var depth = 0;
        for (var i = 0; i < json.Length; i++)
        {
            var letter = json[i];
            if (letter is '"' or '\'')
                isInText = !isInText || IsEscaped(json, i);

            // The quote is tested again because a closing one has just switched isInText off, and
            // it must still be copied.
            if (isInText || letter is '"' or '\'')
                text.Append(letter);
            else if (letter is '{' or '[')
                NewLine(text.Append(letter), ++depth);
            else if (letter is '}' or ']')
                NewLine(text, --depth).Append(letter);
            else if (letter == ',')
                NewLine(text.Append(letter), depth);
            else if (letter == ':')
                text.Append(" : ");
            else if (!char.IsWhiteSpace(letter))
                text.Append(letter);
        }

        return text.ToString();
    }

    /// <summary>An odd number of backslashes stands before the place.</summary>
    private static bool IsEscaped(string text, int place)
    {
        var start = place;
        while (start > 0 && text[start - 1] == '\\')
            start--;
        // One backslash before a quote escapes it; two are an escaped backslash, and the quote
        // ends the text.
        return (place - start) % 2 == 1;
    }

    /// <summary>
    /// Surplus closing brackets make the depth negative, and Append would throw on a negative
    /// count.
    /// </summary>
    private static StringBuilder NewLine(StringBuilder text, int depth) =>
        text.AppendLine().Append(' ', Indent * Math.Max(depth, 0));
}
