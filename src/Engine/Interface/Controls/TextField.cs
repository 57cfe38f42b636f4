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

/// <summary>
/// A place to type in. It hears the keys from the touch that picks it until another place is touched, or until Enter.
/// </summary>
public sealed class TextField : Control, IPointerClick, IDrag
{
    private const double BlinkSeconds = 0.5;
    private const double DoubleClickSeconds = 0.5;

    private readonly HeldKey _held = new();
    private readonly TypedText _typed = new();
    private (int From, int To) _shownSelection;
    private Vector2 _scrolled;
    private double _lastKeySeconds;
    private double _clickedSeconds = double.NegativeInfinity;

    public string Content
    {
        get => _typed.Content;
        set
        {
            if (SetSilently(value))
                Changed.Invoke(value);
        }
    }

    /// <summary>Shows the content; it moves within its parent when there is more than fits.</summary>
    public Text? Words { get; set; }

    /// <summary>Shown while nothing is typed.</summary>
    public Node? Placeholder { get; set; }

    /// <summary>The line that shows where the next letter goes, below the words in the tree.</summary>
    public Node? Caret { get; set; }

    /// <summary>Of the letters that are selected.</summary>
    public Color SelectionColor { get; set; } = Color.Hex("2F86E6");

    /// <summary>Shows dots in the place of letters.</summary>
    public bool IsPassword { get; set; }
    public bool HasManyLines { get; set; }

    /// <summary>0 is as many as one likes.</summary>
    public int MostCharacters { get; set; }

    public BoundEvent<string> Changed { get; } = new();

    /// <summary>Told with the content when the field no longer hears the keys.</summary>
    public BoundEvent<string> EditEnded { get; } = new();

    /// <summary>Enter has ended the editing.</summary>
    public BoundEvent Submitted { get; } = new();

    /// <summary>The keys of this step belong to somebody who types.</summary>
    public static bool TakesKeys =>
        App.Current.Get<TypingFocus>() is var focus && (focus.Field != null || focus.KeyFrame == App.Current.Clock.Frame);

    public bool HasFocus => App.Current.Get<TypingFocus>().Field == this;

    /// <summary>Sets the content without telling anybody; false when that changes nothing.</summary>
    public bool SetSilently(string content)
    {
        if (Content == content)
            return false;
        _typed.Replace(content);
        ShowContent();
        return true;
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        // A drag has selected something.
        if (!IsUsable || pointer.IsDragging)
            return;
        var index = IndexAt(pointer.Position);
        var now = App.Current.Clock.UnscaledSeconds;
        var isDouble = HasFocus && index == _typed.Caret && now - _clickedSeconds < DoubleClickSeconds;
        _clickedSeconds = now;
        Focus();
        var (from, to) = isDouble ? _typed.WordAt(index) : (index, index);
        Place(from);
        Place(to, selects: true);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (!IsUsable)
            return;
        Focus();
        Place(IndexAt(pointer.PressPosition));
        Place(IndexAt(pointer.Position), selects: true);
    }

    /// <summary>Hears the keys from now on, with the caret behind the last letter.</summary>
    public void Focus()
    {
        var focus = App.Current.Get<TypingFocus>();
        if (focus.Field == this)
            return;
        focus.Field?.Leave();
        focus.Field = this;
        Place(Content.Length);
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
        Place(_typed.Caret);
        EditEnded.Invoke(Content);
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

        // The key that has sent the focus here is not meant for this field.
        var focus = App.Current.Get<TypingFocus>();
        if (focus.KeyFrame == App.Current.Clock.Frame)
            return;
        focus.KeyFrame = App.Current.Clock.Frame;
        // What was typed after it is, even if it comes in the same step.
        var strokes = InputState.Current.Strokes;
        for (var i = 0; i < strokes.Count; i++)
            focus.Field?.Take(strokes[i]);
        if (HasFocus && _held.StrikesAgain(out var again))
            Strike(again);
        ShowCaret();
    }

    private bool IsTouchedElsewhere()
    {
        var touches = InputState.Current.Touches;
        for (var i = 0; i < touches.Count; i++)
        {
            if (touches[i].Phase == TouchPhase.Began
                && PointerRouter.Current.Find(touches[i].Position)?.Node.IsBelow(Node) != true)
                return true;
        }

        return false;
    }

    private void Take(Stroke stroke)
    {
        if (stroke.Text.Length > 0)
            Insert(stroke.Text);
        else if (Strike(stroke))
            _held.Hold(stroke);
        else if (stroke is { HasCommand: true, Key.Length: 1 })
            Command(stroke.Key);
        else
            Go(stroke);
    }

    /// <summary>False for a key that does nothing more when it is held.</summary>
    private bool Strike(Stroke stroke)
    {
        var (from, to) = _typed.Selection;
        switch (stroke.Key)
        {
            case "Backspace":
                Remove(from == to ? _typed.Before : from, to);
                return true;
            case "Delete":
                Remove(from, from == to ? _typed.After : to);
                return true;
            case "Left":
                Place(from == to || stroke.HasShift ? _typed.Before : from, stroke.HasShift);
                return true;
            case "Right":
                Place(from == to || stroke.HasShift ? _typed.After : to, stroke.HasShift);
                return true;
            case "Up":
                MoveLine(1, stroke.HasShift);
                return true;
            case "Down":
                MoveLine(-1, stroke.HasShift);
                return true;
            default:
                return false;
        }
    }

    private void Command(string key)
    {
        var (from, to) = _typed.Selection;
        if (key is "C" or "X" && from < to && !IsPassword)
        {
            Device.Current.Clipboard = Content[from..to];
            if (key == "X")
                Remove(from, to);
        }
        else if (key == "V")
        {
            Insert(Device.Current.Clipboard);
        }
        else if (key == "A")
        {
            Place(0);
            Place(Content.Length, selects: true);
        }
    }

    /// <summary>The keys that lead to another place.</summary>
    private void Go(Stroke stroke)
    {
        switch (stroke.Key)
        {
            case "Home":
                Place(0, stroke.HasShift);
                break;
            case "End":
                Place(Content.Length, stroke.HasShift);
                break;
            case "Tab":
                FocusNext(stroke.HasShift ? -1 : 1);
                break;
            case "Escape":
                Leave();
                break;
            case "Return" or "Keypad Enter" when HasManyLines:
                Insert("\n");
                break;
            case "Return" or "Keypad Enter":
                Submit();
                break;
        }
    }

    private void Submit()
    {
        Leave();
        Submitted.Invoke();
    }

    private void Insert(string typed)
    {
        _typed.Insert(HasManyLines ? typed.Replace("\r", "") : typed.ReplaceLineEndings(" "), MostCharacters);
        TellChange();
    }

    private void Remove(int from, int to)
    {
        if (from == to)
            return;
        _typed.Remove(from, to);
        TellChange();
    }

    private void TellChange()
    {
        _lastKeySeconds = App.Current.Clock.UnscaledSeconds;
        ShowContent();
        Changed.Invoke(Content);
    }

    private void Place(int caret, bool selects = false)
    {
        _typed.Move(caret, selects);
        _lastKeySeconds = App.Current.Clock.UnscaledSeconds;
        ShowSelection();
        ShowCaret();
    }

    private int IndexAt(Vector2 screen) =>
        Words.Exists() && Node.FindInParents<Canvas>()?.PointOn(Words.Node, screen) is { } point
            ? Words.IndexAt(point)
            : _typed.Caret;

    private void MoveLine(int up, bool selects)
    {
        if (Words == null)
            return;
        var line = Words.CaretAt(_typed.Caret);
        Place(Words.IndexAt(line.Center + new Vector2(0, up * line.Height)), selects);
    }

    private void FocusNext(int steps)
    {
        var root = Node.FindInParents<Canvas>()?.Node ?? Node;
        var fields = root.FindAll<TextField>();
        var next = fields[(fields.IndexOf(this) + steps + fields.Count) % fields.Count];
        if (next == this)
            Leave();
        else
            next.Focus();
    }

    private void ShowContent()
    {
        if (Placeholder.Exists())
            Placeholder.IsSwitchedOn = Content.Length == 0;
        if (Words.Exists())
            Words.Content = IsPassword ? new string('•', Content.Length) : Content;
        ShowSelection();
        ShowCaret();
    }

    private void ShowSelection()
    {
        if (!Words.Exists() || _shownSelection == _typed.Selection)
            return;
        Words.ColorCharacters(_shownSelection.From, _shownSelection.To - _shownSelection.From, null);
        _shownSelection = _typed.Selection;
        if (_shownSelection.From < _shownSelection.To)
            Words.ColorCharacters(_shownSelection.From, _shownSelection.To - _shownSelection.From, SelectionColor);
    }

    private void ShowCaret()
    {
        if (!Words.Exists() || Words.Node.Parent?.Box is not { } window)
            return;
        var line = Words.CaretAt(_typed.Caret);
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
        // A field may be narrower than its edges until its parent has found its size.
        var (farthest, least) = (Math.Max(-left, free.X), Math.Max(0, -low));
        var scrolled = new Vector2(
            Math.Clamp(_scrolled.X, farthest, Math.Max(farthest, Math.Min(0, window.X - left))),
            Math.Clamp(_scrolled.Y, least, Math.Max(least, Math.Min(window.Y - high, corner.Y - all.Y))));
        words.Place += scrolled - _scrolled;
        _scrolled = scrolled;
    }
}
