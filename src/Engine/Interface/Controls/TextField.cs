using System.Globalization;
using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Input;
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Texts;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Interface.Controls;

/// <summary>A place to type in. It hears the keys from the touch that picks it until another place is touched, or until Enter.</summary>
public sealed class TextField : Control, IPointerClick
{
    private const double BlinkSeconds = 0.5;

    private readonly HeldKey _held = new();
    private string _content = "";
    private int _caret;
    private Vector2 _scrolled;
    private double _lastKeySeconds;

    public string Content
    {
        get => _content;
        set
        {
            if (SetSilently(value))
                Changed.Invoke(_content);
        }
    }

    /// <summary>Shows the content; it moves within its parent when there is more than fits.</summary>
    public Text? Words { get; set; }

    /// <summary>Shown while nothing is typed.</summary>
    public Node? Placeholder { get; set; }

    /// <summary>The line that shows where the next letter goes, below the words in the tree.</summary>
    public Node? Caret { get; set; }

    /// <summary>Shows dots in the place of letters.</summary>
    public bool IsPassword { get; set; }
    public bool HasManyLines { get; set; }

    /// <summary>0 is as many as one likes.</summary>
    public int MostCharacters { get; set; }

    public BoundEvent<string> Changed { get; } = new();

    /// <summary>Told with the content when the field no longer hears the keys.</summary>
    public BoundEvent<string> EditEnded { get; } = new();

    public bool HasFocus => App.Current.Get<TypingFocus>().Field == this;

    /// <summary>Sets the content without telling anybody; false when that changes nothing.</summary>
    public bool SetSilently(string content)
    {
        if (_content == content)
            return false;
        _content = content;
        _caret = Math.Min(_caret, content.Length);
        ShowContent();
        return true;
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (!IsUsable)
            return;
        Focus();
        if (Words.Exists() && Node.FindInParents<Canvas>()?.PointOn(Words.Node, pointer.Position) is { } point)
            Place(Words.IndexAt(point));
    }

    /// <summary>Hears the keys from now on, with the caret behind the last letter.</summary>
    public void Focus()
    {
        var focus = App.Current.Get<TypingFocus>();
        if (focus.Field == this)
            return;
        focus.Field?.Leave();
        focus.Field = this;
        Place(_content.Length);
        if (Node.FindInParents<Canvas>() is not { } canvas)
            return;
        // Where the system shows what else belongs to typing, such as a choice of signs.
        var rect = Node.UseBox().Rect;
        InputState.Current.TextField = Rect.Between(canvas.ScreenPoint(Node, rect.Min), canvas.ScreenPoint(Node, rect.Max));
    }

    /// <summary>Hears no more keys.</summary>
    public void Leave()
    {
        if (!HasFocus)
            return;
        App.Current.Get<TypingFocus>().Field = null;
        InputState.Current.TextField = null;
        ShowCaret();
        EditEnded.Invoke(_content);
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        ShowContent();
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        Leave();
    }

    protected internal override void Update()
    {
        if (!HasFocus)
            return;
        if (!IsUsable || IsTouchedElsewhere())
        {
            Leave();
            return;
        }

        if (InputState.Current.Text.Length > 0)
            Insert(InputState.Current.Text);
        ReadKeys();
        ShowCaret();
    }

    private bool IsTouchedElsewhere()
    {
        var touches = InputState.Current.Touches;
        for (var i = 0; i < touches.Count; i++)
        {
            if (touches[i].Phase == TouchPhase.Began && PointerRouter.Current.Find(touches[i].Position)?.Node.IsBelow(Node) != true)
                return true;
        }

        return false;
    }

    private void ReadKeys()
    {
        var input = InputState.Current;
        if (_held.Strikes("Backspace"))
            Remove(Before(_caret), _caret);
        if (_held.Strikes("Delete"))
            Remove(_caret, After(_caret));
        if (_held.Strikes("Left"))
            Place(Before(_caret));
        if (_held.Strikes("Right"))
            Place(After(_caret));
        if (_held.Strikes("Up"))
            MoveLine(1);
        if (_held.Strikes("Down"))
            MoveLine(-1);
        if (input.WasPressed("Home"))
            Place(0);
        if (input.WasPressed("End"))
            Place(_content.Length);
        if (input.WasPressed("V") && (input.IsDown("Left Ctrl") || input.IsDown("Right Ctrl") || input.IsDown("Left GUI") || input.IsDown("Right GUI")))
            Insert(Device.Current.Clipboard);
        if (input.WasPressed("Tab"))
            FocusNext();
        else if (input.WasPressed("Escape"))
            Leave();
        else if (!input.WasPressed("Return") && !input.WasPressed("Keypad Enter"))
            return;
        else if (HasManyLines)
            Insert("\n");
        else
            Leave();
    }

    private void Insert(string typed)
    {
        typed = HasManyLines ? typed.Replace("\r", "") : typed.ReplaceLineEndings(" ");
        if (MostCharacters > 0)
            typed = typed[..Math.Clamp(MostCharacters - _content.Length, 0, typed.Length)];
        if (typed.Length == 0)
            return;
        var caret = _caret + typed.Length;
        Content = _content.Insert(_caret, typed);
        Place(caret);
    }

    private void Remove(int from, int to)
    {
        if (from >= to)
            return;
        Content = _content.Remove(from, to - from);
        Place(from);
    }

    private void Place(int caret)
    {
        _caret = Math.Clamp(caret, 0, _content.Length);
        _lastKeySeconds = App.Current.Clock.UnscaledSeconds;
        ShowCaret();
    }

    private void MoveLine(int up)
    {
        if (Words == null)
            return;
        var line = Words.CaretAt(_caret);
        Place(Words.IndexAt(line.Center + new Vector2(0, up * line.Height)));
    }

    // What looks like one letter may be several characters.
    private int After(int index) => index + StringInfo.GetNextTextElementLength(_content.AsSpan(index));

    private int Before(int index)
    {
        var before = 0;
        for (var next = 0; next < index; next = After(next))
            before = next;
        return before;
    }

    private void FocusNext()
    {
        var root = Node.FindInParents<Canvas>()?.Node ?? Node;
        var fields = root.FindAll<TextField>();
        var next = fields[(fields.IndexOf(this) + 1) % fields.Count];
        if (next == this)
            Leave();
        else
            next.Focus();
    }

    private void ShowContent()
    {
        if (Placeholder.Exists())
            Placeholder.IsSwitchedOn = _content.Length == 0;
        if (Words.Exists())
            Words.Content = IsPassword ? new string('•', _content.Length) : _content;
        ShowCaret();
    }

    private void ShowCaret()
    {
        if (!Words.Exists() || Words.Node.Parent?.Box is not { } window)
            return;
        var line = Words.CaretAt(_caret);
        if (Caret.Exists())
        {
            var isLit = (App.Current.Clock.UnscaledSeconds - _lastKeySeconds) % (2 * BlinkSeconds) < BlinkSeconds;
            Caret.IsSwitchedOn = HasFocus && isLit;
            Caret.UseBox().Size = Caret.UseBox().Size with { Y = line.Height };
            Caret.LocalPosition = new(line.Center, 0);
        }

        Scroll(Words.Node.UseBox(), window.Size, line, Words.WordArea);
    }

    /// <summary>Moves the words just so far that the caret stays in the window, and no room is wasted.</summary>
    private void Scroll(Box words, Vector2 window, Rect caret, Rect all)
    {
        var (corner, free) = (words.Rect.Min, Vector2.Min(window - (all.Max - words.Rect.Min), Vector2.Zero));
        var (left, low, high) = (caret.X - corner.X, caret.Y - corner.Y, caret.Max.Y - corner.Y);
        var least = Math.Max(0, -low);
        var scrolled = new Vector2(
            Math.Clamp(_scrolled.X, Math.Max(-left, free.X), Math.Min(0, window.X - left)),
            Math.Clamp(_scrolled.Y, least, Math.Max(least, Math.Min(window.Y - high, corner.Y - all.Y))));
        words.Place += scrolled - _scrolled;
        _scrolled = scrolled;
    }
}

/// <summary>Strikes a key again and again while it is held.</summary>
internal sealed class HeldKey
{
    private const double FirstSeconds = 0.45;
    private const double NextSeconds = 0.045;

    private string _key = "";
    private double _nextSeconds;

    public bool Strikes(string key)
    {
        var (input, now) = (InputState.Current, App.Current.Clock.UnscaledSeconds);
        if (input.WasPressed(key))
        {
            (_key, _nextSeconds) = (key, now + FirstSeconds);
            return true;
        }

        if (_key != key || !input.IsDown(key) || now < _nextSeconds)
            return false;
        _nextSeconds = now + NextSeconds;
        return true;
    }
}
