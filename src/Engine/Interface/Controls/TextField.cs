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
    private readonly TypedText _typed = new();
    private Vector2 _scrolled;
    private double _lastKeySeconds;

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
    public static bool TakesKeys => App.Current.Get<TypingFocus>() is var focus && (focus.Field != null || focus.KeyFrame == App.Current.Clock.Frame);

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
        ShowCaret();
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
        if (App.Current.Get<TypingFocus>().KeyFrame == App.Current.Clock.Frame)
            return;
        App.Current.Get<TypingFocus>().KeyFrame = App.Current.Clock.Frame;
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
            Remove(_typed.Before, _typed.Caret);
        if (_held.Strikes("Delete"))
            Remove(_typed.Caret, _typed.After);
        if (_held.Strikes("Left"))
            Place(_typed.Before);
        if (_held.Strikes("Right"))
            Place(_typed.After);
        if (_held.Strikes("Up"))
            MoveLine(1);
        if (_held.Strikes("Down"))
            MoveLine(-1);
        if (input.WasPressed("Home"))
            Place(0);
        if (input.WasPressed("End"))
            Place(Content.Length);
        if (input.WasPressed("V") && IsCommand(input))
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
            Submit();
    }

    private void Submit()
    {
        Leave();
        Submitted.Invoke();
    }

    private static bool IsCommand(InputState input) =>
        input.IsDown("Left Ctrl") || input.IsDown("Right Ctrl") || input.IsDown("Left GUI") || input.IsDown("Right GUI");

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

    private void Place(int caret)
    {
        _typed.Caret = caret;
        _lastKeySeconds = App.Current.Clock.UnscaledSeconds;
        ShowCaret();
    }

    private void MoveLine(int up)
    {
        if (Words == null)
            return;
        var line = Words.CaretAt(_typed.Caret);
        Place(Words.IndexAt(line.Center + new Vector2(0, up * line.Height)));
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
            Placeholder.IsSwitchedOn = Content.Length == 0;
        if (Words.Exists())
            Words.Content = IsPassword ? new string('•', Content.Length) : Content;
        ShowCaret();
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
