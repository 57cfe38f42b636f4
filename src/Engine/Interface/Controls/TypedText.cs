using System.Globalization;

namespace Pelmora.Engine.Interface.Controls;

/// <summary>
/// A text that grows and shrinks at its caret. What lies between there and the <see cref="Anchor"/> is selected.
/// </summary>
internal sealed class TypedText
{
    private int _caret;

    public string Content { get; private set; } = "";

    /// <summary>The place before which the next letter goes.</summary>
    public int Caret => _caret;

    /// <summary>Where the selection began; without one, the place of the caret.</summary>
    public int Anchor { get; private set; }

    public (int From, int To) Selection => (Math.Min(_caret, Anchor), Math.Max(_caret, Anchor));

    // What looks like one letter may be several characters.
    public int After => _caret + StringInfo.GetNextTextElementLength(Content.AsSpan(_caret));

    public int Before
    {
        get
        {
            var (before, next) = (0, 0);
            while (next < _caret)
            {
                before = next;
                next += StringInfo.GetNextTextElementLength(Content.AsSpan(next));
            }

            return before;
        }
    }

    /// <summary>What lies around a place between two blanks.</summary>
    public (int From, int To) WordAt(int index)
    {
        var (from, to) = (index, index);
        while (from > 0 && !char.IsWhiteSpace(Content[from - 1]))
            from--;
        while (to < Content.Length && !char.IsWhiteSpace(Content[to]))
            to++;
        return (from, to);
    }

    public void Replace(string content)
    {
        Content = content;
        Move(_caret);
    }

    public void Move(int caret, bool selects = false)
    {
        _caret = Math.Clamp(caret, 0, Content.Length);
        if (!selects)
            Anchor = _caret;
    }

    /// <summary>Takes the place of what is selected.</summary>
    /// <param name="most">How long the whole may become; 0 for as long as one likes.</param>
    public void Insert(string typed, int most)
    {
        Remove(Selection.From, Selection.To);
        if (most > 0)
            typed = typed[..Math.Clamp(most - Content.Length, 0, typed.Length)];
        Content = Content.Insert(_caret, typed);
        Move(_caret + typed.Length);
    }

    public void Remove(int from, int to)
    {
        Content = Content.Remove(from, to - from);
        Move(from);
    }
}
