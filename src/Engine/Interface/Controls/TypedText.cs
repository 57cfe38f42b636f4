using System.Globalization;

namespace Pelmora.Engine.Interface.Controls;

/// <summary>A text that grows and shrinks at its caret.</summary>
internal sealed class TypedText
{
    private int _caret;

    public string Content { get; private set; } = "";

    /// <summary>The place before which the next letter goes.</summary>
    public int Caret
    {
        get => _caret;
        set => _caret = Math.Clamp(value, 0, Content.Length);
    }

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

    public void Replace(string content)
    {
        Content = content;
        Caret = _caret;
    }

    /// <param name="most">How long the whole may become; 0 for as long as one likes.</param>
    public void Insert(string typed, int most)
    {
        if (most > 0)
            typed = typed[..Math.Clamp(most - Content.Length, 0, typed.Length)];
        Content = Content.Insert(_caret, typed);
        _caret += typed.Length;
    }

    public void Remove(int from, int to)
    {
        Content = Content.Remove(from, to - from);
        Caret = from;
    }
}
