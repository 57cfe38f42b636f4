using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Debug;

/// <summary>A text of any length in a list that scrolls. Only the lines in view are ever laid out.</summary>
public sealed class LongText : Component
{
    // Of the letters' size. Few lines are as wide as that throughout, and one that is goes on below.
    private const float LetterWidth = 0.6f;

    private readonly List<string> _lines = [];
    private float _width;
    private float _step;
    private (int First, int Count) _shown;

    /// <summary>Shows the lines in view. It lies on this node, which is as high as all lines.</summary>
    public required Text Lines { get; set; }

    public string Content
    {
        get;
        set => (field, _width) = (value, 0);
    } = "";

    protected override void LateUpdate()
    {
        var box = Node.UseBox();
        if (_width != box.Rect.Width)
        {
            _width = box.Rect.Width;
            Break();
        }

        var window = Node.Parent!.UseBox().Rect.Height;
        var first = Math.Clamp((int)(box.Place.Y / _step), 0, _lines.Count - 1);
        Show(first, Math.Min((int)(window / _step) + 2, _lines.Count - first));
    }

    private void Break()
    {
        // Two lines tell how far they are apart.
        Lines.Content = "X\nX";
        _step = Lines.PreferredHeight / 2;
        _shown = default;
        _lines.Clear();
        var longest = Math.Max(1, (int)(_width / (Lines.Size * LetterWidth)));
        foreach (var line in Content.ReplaceLineEndings("\n").Split('\n'))
        {
            for (var start = 0; start == 0 || start < line.Length; start += longest)
                _lines.Add(line.Substring(start, Math.Min(longest, line.Length - start)));
        }

        Node.UseBox().Size = Node.UseBox().Size with { Y = _step * _lines.Count };
    }

    private void Show(int first, int count)
    {
        if (_shown == (first, count))
            return;
        _shown = (first, count);
        Lines.Content = string.Join('\n', _lines.GetRange(first, count));
        Lines.Node.UseBox().Place = new(0, -_step * first);
    }
}
