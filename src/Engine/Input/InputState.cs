using System.Numerics;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Input;

/// <summary>
/// What fingers, mouse and keys do in this step. The window feeds it, and so may a test or the snapshot player: nobody
/// after this can tell the difference.
/// </summary>
public sealed class InputState
{
    private readonly List<Touch> _touches = [];
    private readonly List<Touch> _news = [];
    private readonly HashSet<string> _keys = [];
    private readonly HashSet<string> _pressed = [];
    private readonly HashSet<string> _released = [];
    private readonly List<(string Key, bool IsDown)> _keyNews = [];
    private string _textNews = "";
    private Vector2 _wheelNews;

    public InputState() => App.Current.During(Stage.Input, TakeSnapshot);

    public static InputState Current => App.Current.Get<InputState>();

    /// <summary>All fingers on the screen, and those that have just left it.</summary>
    public IReadOnlyList<Touch> Touches => _touches;

    /// <summary>Where the mouse or the first finger was last seen.</summary>
    public Vector2 Pointer { get; private set; }
    public Vector2 Wheel { get; private set; }

    /// <summary>What was typed in this step.</summary>
    public string Text { get; private set; } = "";

    /// <summary>Keys bear the names of the window system: "A", "Space", "Escape", "Left", "Left Ctrl".</summary>
    public bool IsDown(string key) => _keys.Contains(key);
    public bool WasPressed(string key) => _pressed.Contains(key);
    public bool WasReleased(string key) => _released.Contains(key);

    public void Feed(int finger, TouchPhase phase, Vector2 position) =>
        _news.Add(new(finger, phase, position, default, App.Current.Clock.UnscaledSeconds));
    public void FeedPointer(Vector2 position) => Pointer = position;
    public void FeedWheel(Vector2 turn) => _wheelNews += turn;
    public void FeedKey(string key, bool isDown) => _keyNews.Add((key, isDown));
    public void FeedText(string text) => _textNews += text;

    private void TakeSnapshot()
    {
        (Wheel, _wheelNews) = (_wheelNews, default);
        (Text, _textNews) = (_textNews, "");
        _pressed.Clear();
        _released.Clear();
        foreach (var (key, isDown) in _keyNews)
        {
            if (isDown ? _keys.Add(key) : _keys.Remove(key))
                (isDown ? _pressed : _released).Add(key);
        }

        _keyNews.Clear();
        _touches.RemoveAll(static touch => touch.Phase is TouchPhase.Ended or TouchPhase.Cancelled);
        for (var i = 0; i < _touches.Count; i++)
            _touches[i] = _touches[i] with { Phase = TouchPhase.Still, Movement = default };

        // A finger that comes and goes between two steps is seen for one step before it leaves.
        var kept = 0;
        for (var i = 0; i < _news.Count; i++)
        {
            if (!Take(_news[i]))
                _news[kept++] = _news[i];
        }

        _news.RemoveRange(kept, _news.Count - kept);
    }

    private bool Take(Touch news)
    {
        var place = _touches.FindIndex(touch => touch.Finger == news.Finger);
        if (place < 0)
        {
            if (news.Phase == TouchPhase.Began)
                _touches.Add(news);
        }
        else
        {
            var touch = _touches[place];
            var hasNews = touch.Phase is TouchPhase.Began or TouchPhase.Ended or TouchPhase.Cancelled;
            if (hasNews && news.Phase != TouchPhase.Moved)
                return false;
            _touches[place] = news with
            {
                Phase = touch.Phase == TouchPhase.Began ? TouchPhase.Began : news.Phase,
                Movement = touch.Movement + news.Position - touch.Position,
            };
        }

        Pointer = news.Finger == 0 ? news.Position : Pointer;
        return true;
    }
}
