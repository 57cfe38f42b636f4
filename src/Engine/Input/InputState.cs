using System.Numerics;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Input;

/// <summary>
/// What fingers, mouse and keys do in this step. The window feeds it, and so may a test or the snapshot player: nobody
/// after this can tell the difference.
/// </summary>
public sealed class InputState
{
    private readonly List<Touch> _touches = [];
    private readonly List<Touch> _news = [];
    private readonly HashSet<int> _waitingFingers = [];
    private readonly HashSet<string> _keys = [];
    private readonly HashSet<string> _pressed = [];
    private readonly HashSet<string> _released = [];
    private readonly List<(string Key, string Text, bool IsDown)> _keyNews = [];
    private readonly List<Stroke> _strokes = [];
    private readonly PinchMaker _pinches = new();
    private readonly WorkingFingers _working = new();
    private Vector2 _wheelNews;

    public InputState() => App.Current.During(Stage.Input, TakeSnapshot);

    public static InputState Current => App.Current.Get<InputState>();

    /// <summary>All fingers on the screen, and those that have just left it.</summary>
    public IReadOnlyList<Touch> Touches => _touches;

    /// <summary>
    /// For whoever can only follow one finger. The first that does something leads until it is gone, or only rests while another
    /// one does something. It is shown as one that begins in the step in which it takes the lead.
    /// </summary>
    public Touch? Leading => _working.Leading;

    /// <summary>
    /// Two fingers that work together, on the screen or as <see cref="Pinch"/>. A thumb that has held the screen for a while is
    /// none of them.
    /// </summary>
    public (Vector2 First, Vector2 Second)? Pair => Pinch is { } pinch ? (pinch.First, pinch.Second) : _working.Pair;

    /// <summary>
    /// What wheel, touchpad and Ctrl-drag do in the place of two fingers; none while they rest. These two
    /// fingers are never among <see cref="Touches"/>, so nothing is pressed by them.
    /// </summary>
    public Pinch? Pinch { get; private set; }

    /// <summary>Where the mouse or the <see cref="Leading"/> finger was last seen.</summary>
    public Vector2 Pointer { get; private set; }

    /// <summary>Notches in this step; up and right are positive. It also feeds <see cref="Pinch"/>.</summary>
    public Vector2 Wheel { get; private set; }

    /// <summary>The keys that went down in this step and what was typed, in their order.</summary>
    public IReadOnlyList<Stroke> Strokes => _strokes;

    /// <summary>
    /// The text field that is being typed into, on the screen. Whoever sets it gets typed letters among the
    /// <see cref="Strokes"/>, with the help of the computer's own ways to enter letters; none when nobody types.
    /// </summary>
    public Rect? TextField { get; set; }

    /// <summary>One of the <see cref="Touches"/>.</summary>
    public Touch? Find(int finger)
    {
        for (var i = 0; i < _touches.Count; i++)
        {
            if (_touches[i].Finger == finger)
                return _touches[i];
        }

        return null;
    }

    /// <summary>Keys bear the names of the window system: "A", "Space", "Escape", "Left", "Left Ctrl".</summary>
    public bool IsDown(string key) => _keys.Contains(key);
    public bool WasPressed(string key) => _pressed.Contains(key);
    public bool WasReleased(string key) => _released.Contains(key);

    /// <param name="seconds">
    /// When it happened, by the clock's unscaled seconds; a step takes what happened before its end. Without it: now.
    /// </param>
    public void Feed(int finger, TouchPhase phase, Vector2 position, double? seconds = null) =>
        _news.Add(new(finger, phase, position, default, seconds ?? App.Current.Clock.UnscaledSeconds));

    public void FeedPointer(Vector2 position) => Pointer = position;

    public void FeedWheel(Vector2 turn)
    {
        _wheelNews += turn;
        _pinches.Turn(Pointer, turn.Y);
    }

    /// <summary>A touchpad's pinch: how much further apart its fingers are than before.</summary>
    public void FeedZoom(float factor) => _pinches.Zoom(Pointer, factor);

    /// <summary>A mouse that drags in the place of two fingers: it moves them together, or turns and spreads them.</summary>
    public void FeedGrip(TouchPhase phase, Vector2 position, bool turnsAndSpreads)
    {
        Pointer = position;
        _pinches.Grip(phase, position, turnsAndSpreads);
    }

    public void FeedKey(string key, bool isDown) => _keyNews.Add((key, "", isDown));
    public void FeedText(string text) => _keyNews.Add(("", text, true));

    /// <summary>The window hears no more of fingers and keys, so whatever is down is taken back.</summary>
    public void FeedFocusLoss()
    {
        var seconds = App.Current.Clock.UnscaledSeconds;
        Dictionary<int, Touch> last = [];
        foreach (var touch in _touches.Concat(_news))
        {
            last[touch.Finger] = touch;
            seconds = Math.Max(seconds, touch.Seconds);
        }

        foreach (var touch in last.Values)
        {
            if (touch.IsDown)
                _news.Add(touch with { Phase = TouchPhase.Cancelled, Seconds = seconds });
        }

        foreach (var key in _keys.Concat(_keyNews.Select(news => news.Key)).Distinct().ToArray())
            FeedKey(key, false);
        _pinches.Release();
    }

    private bool HasCommand => IsDown("Left Ctrl") || IsDown("Right Ctrl") || IsDown("Left GUI") || IsDown("Right GUI");

    private void TakeSnapshot()
    {
        (Wheel, _wheelNews) = (_wheelNews, default);
        Pinch = _pinches.Take();
        _pressed.Clear();
        _released.Clear();
        _strokes.Clear();
        foreach (var (key, text, isDown) in _keyNews)
        {
            if (!isDown)
            {
                if (_keys.Remove(key))
                    _released.Add(key);
                continue;
            }

            // What is held tells of itself again and again.
            if (text.Length == 0 && !_keys.Add(key))
                continue;
            if (text.Length == 0)
                _pressed.Add(key);
            _strokes.Add(new(key, text, IsDown("Left Shift") || IsDown("Right Shift"), HasCommand));
        }

        _keyNews.Clear();
        TakeTouches();
        _working.Follow(_touches);
        Pointer = Leading?.Position ?? Pointer;
    }

    private void TakeTouches()
    {
        _touches.RemoveAll(static touch => !touch.IsDown);
        for (var i = 0; i < _touches.Count; i++)
            _touches[i] = _touches[i].LieStill();

        // What does not fit into this step waits for the next, and with it all that the same finger did afterwards.
        _waitingFingers.Clear();
        var now = App.Current.Clock.UnscaledSeconds;
        var kept = 0;
        for (var i = 0; i < _news.Count; i++)
        {
            var news = _news[i];
            if (news.Seconds > now || _waitingFingers.Contains(news.Finger) || !Take(news))
            {
                _waitingFingers.Add(news.Finger);
                _news[kept++] = news;
            }
        }

        _news.RemoveRange(kept, _news.Count - kept);
    }

    /// <summary>
    /// Moves run together, but a finger is seen for a whole step where it comes down, and for another when it leaves.
    /// </summary>
    private bool Take(Touch news)
    {
        var place = 0;
        while (place < _touches.Count && _touches[place].Finger != news.Finger)
            place++;
        if (place == _touches.Count)
        {
            if (news.Phase == TouchPhase.Began)
                _touches.Add(news);
        }
        else
        {
            var touch = _touches[place];
            if (touch.Phase == TouchPhase.Began || !touch.IsDown)
                return false;
            _touches[place] = touch.GoOn(news);
        }

        return true;
    }
}
