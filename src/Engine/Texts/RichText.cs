/*
 * Splits a text with tags into bare letters and lists of what holds where: styles, pictures and
 * links. Parse copies the letters and hands what stands between brackets to Take, which opens,
 * closes or refuses a tag. Every place in the lists is an index into Letters, so letters are
 * appended before the tag behind them is read. Open tags remember the style before them, which
 * Close brings back. Plain skips all this and leaves tags as visible letters.
 */
using System.Globalization;
using System.Text;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Texts;

/// <summary>How letters differ from the rest of their text.</summary>
internal readonly record struct LetterStyle(int Weight, float Scale, Color? Color, int Link);

/// <summary>From where in the letters a style holds.</summary>
internal readonly record struct StyledRun(int Start, LetterStyle Style);

/// <summary>A picture that stands among the letters, in the place of the letter <see cref="RichText.PictureLetter"/>.</summary>
internal readonly record struct InlinePicture(int Place, string Name, Color Color);

/// <summary>Letters that lead somewhere, such as to an address.</summary>
public sealed record TextLink(string Id, int Start, int Length);

/// <summary>
/// A text without its tags, and what they said: <c>&lt;b&gt;</c>, <c>&lt;br&gt;</c>, <c>&lt;color=red&gt;</c> or
/// <c>&lt;color=#FF8FB0&gt;</c>, <c>&lt;size=80&gt;</c> or <c>&lt;size=120%&gt;</c>, <c>&lt;link="address"&gt;</c>, and
/// <c>&lt;sprite name="Bear" color="#FFFFFFFF"&gt;</c>. Whatever else stands in angle brackets is shown as it is.
/// </summary>
internal sealed class RichText
{
    /// <summary>
    /// The Shaper numbers pictures by counting this letter, so there must be exactly one for each
    /// entry in Pictures, in the same order.
    /// </summary>
    public const char PictureLetter = '\uFFFC';
    private const int BoldWeight = 700;

    private readonly StringBuilder _letters = new();
    private readonly List<(string Tag, LetterStyle Before)> _open = [];
    private readonly float _size;
    private LetterStyle _style;

    private RichText(int weight, float size)
    {
        _style = new(weight, 1, null, -1);
        _size = size;
        // There is a run from the start on, so Use and the Shaper can count on at least one.
        Runs.Add(new(0, _style));
    }

    public string Letters { get; private set; } = "";
    public List<StyledRun> Runs { get; } = [];
    public List<InlinePicture> Pictures { get; } = [];
    public List<TextLink> Links { get; } = [];

    public static RichText Plain(string text, int weight, float size) => new(weight, size) { Letters = WithoutPictures(text) };

    /// <summary>
    /// "a&lt;b&gt;c&lt;/b&gt;" gives the letters "ac" and runs that start at 0, 1 and 2. The last
    /// one starts behind all letters, and the Shaper takes the style of its ellipsis from it. A tag
    /// that is not closed holds to the end.
    /// </summary>
    public static RichText Parse(string text, int weight, float size)
    {
        text = WithoutPictures(text);
        var rich = new RichText(weight, size);
        var place = 0;
        while (place < text.Length)
        {
            var open = text.IndexOf('<', place);
            var close = open < 0 ? -1 : text.IndexOf('>', open);
            if (close < 0)
                break;
            rich._letters.Append(text, place, open - place);
            // "1 < 2" and the like is no tag.
            if (rich.Take(text[(open + 1)..close]))
            {
                place = close + 1;
            }
            else
            {
                // Only the bracket is copied and the search goes on right behind it, so in "<<b>"
                // the second bracket still opens a tag.
                rich._letters.Append('<');
                place = open + 1;
            }
        }

        rich.Letters = rich._letters.Append(text, place, text.Length - place).ToString();
        // Gives a link that was never closed its length, which is only right once the last letters
        // are in.
        rich.CloseLinks(0);
        return rich;
    }

    /// <summary>
    /// When it returns false it has changed nothing, and the caller shows the bracket as text.
    /// Names must be in small letters.
    /// </summary>
    private bool Take(string tag)
    {
        if (tag.StartsWith('/'))
            return Close(tag[1..]);
        // The slash ends a name too, so "br/" and "br /" work like "br".
        var nameLength = tag.AsSpan().IndexOfAny(" =/");
        var name = nameLength < 0 ? tag : tag[..nameLength];
        var value = tag[name.Length..].TrimStart('=').Trim('"');
        switch (name)
        {
            case "br":
                _letters.Append('\n');
                return true;
            case "sprite":
                Pictures.Add(new(_letters.Length, Setting(tag, "name"), ColorOf(Setting(tag, "color")) ?? Color.White));
                _letters.Append(PictureLetter);
                return true;
            // Letters that are already heavier than bold keep their weight.
            case "b" when value.Length == 0:
                return Open(name, _style with { Weight = Math.Max(BoldWeight, _style.Weight) });
            case "color" when ColorOf(value) is { } color:
                return Open(name, _style with { Color = color });
            // The scale replaces that of an outer size tag and is not multiplied with it: 50%
            // within 50% is still 0.5. Zero, negative and unreadable sizes are refused.
            case "size" when ScaleOf(value) is > 0 and var scale:
                return Open(name, _style with { Scale = scale });
            // A link within a link is refused, so at most one is open and it is the last in Links.
            // Its length stays 0 until CloseLinks.
            case "link" when _style.Link < 0:
                Links.Add(new(value, _letters.Length, 0));
                return Open(name, _style with { Link = Links.Count - 1 });
            default:
                return false;
        }
    }

    private bool Open(string tag, LetterStyle style)
    {
        _open.Add((tag, _style));
        Use(style);
        return true;
    }

    /// <summary>Ends the tag and whatever was opened within it.</summary>
    private bool Close(string tag)
    {
        // Takes the innermost tag of that name. In "<b><color=red>x</b>" both end, and the style
        // from before the b returns. Without an open tag of that name, the closing one is shown as
        // text.
        var index = _open.FindLastIndex(open => open.Tag == tag);
        if (index < 0)
            return false;
        // Must come before the open tags are removed, since it looks for the link among them.
        CloseLinks(index);
        Use(_open[index].Before);
        _open.RemoveRange(index, _open.Count - index);
        return true;
    }

    private void CloseLinks(int from)
    {
        if (_open.Skip(from).Any(open => open.Tag == "link"))
            Links[^1] = Links[^1] with { Length = _letters.Length - Links[^1].Start };
    }

    private void Use(LetterStyle style)
    {
        _style = style;
        // A run that has no letters yet is replaced, so each run starts behind the one before it,
        // even when several tags stand side by side.
        if (Runs[^1].Start == _letters.Length)
            Runs.RemoveAt(Runs.Count - 1);
        Runs.Add(new(_letters.Length, style));
    }

    /// <summary>Somebody may type or paste that letter itself, for which there is no picture.</summary>
    private static string WithoutPictures(string text) => text.Replace(PictureLetter, ' ');

    /// <summary>
    /// In a text of size 40, "80" gives 2, while "120%" gives 1.2 at any size. What is no number
    /// gives 0, which Take refuses.
    /// </summary>
    private float ScaleOf(string value)
    {
        var isShare = value.EndsWith('%');
        return float.TryParse(value.TrimEnd('%'), NumberStyles.Float, CultureInfo.InvariantCulture, out var number)
            ? number / (isShare ? 100 : _size)
            : 0;
    }

    /// <summary>
    /// Finds only values in double quotes; a missing one gives an empty string.
    /// </summary>
    private static string Setting(string tag, string name)
    {
        var start = tag.IndexOf(name + "=\"", StringComparison.Ordinal);
        if (start < 0)
            return "";
        start += name.Length + 2;
        var end = tag.IndexOf('"', start);
        return end < 0 ? "" : tag[start..end];
    }

    private static Color? ColorOf(string text) => text switch
    {
        "red" => Color.Hex("FF0000"),
        "green" => Color.Hex("008000"),
        "blue" => Color.Hex("0000FF"),
        "yellow" => Color.Hex("FFEB04"),
        "orange" => Color.Hex("FFA500"),
        "purple" => Color.Hex("800080"),
        "black" => Color.Black,
        "white" => Color.White,
        _ => text.StartsWith('#') && Color.TryParse(text, out var color) ? color : null,
    };
}
