/*
 * Keeps the words and settings of one text and works out its layout only when somebody asks. The
 * setters go through Change, which tells the owner; Reshape also marks the letters as outdated,
 * and Rearrange only their places and the measured size. LayoutIn, Measure, Letters and Links call
 * Shaped first, which parses and shapes again if needed. Text forwards its properties here and
 * passes the layout on when it fills its mesh.
 */
using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Texts;

/// <summary>
/// A text with all its settings, for whatever shows it. It is shaped when its words or its font have changed, arranged when
/// its rectangle has too, and setting the same again costs nothing.
/// </summary>
internal sealed class TextBlock(Component owner, Action changed)
{
    private readonly TextLayout _layout = new();
    private readonly List<(Picture Picture, Color Color)> _pictures = [];
    private readonly List<(int Start, int Length, Color Color)> _ownColors = [];
    private RichText _text = RichText.Plain("", 0, 1);
    private bool _isShaped;
    private bool _isArranged;
    private Rect _area;
    /// <summary>
    /// Holds only the last width asked for; -1 stands for nothing measured.
    /// </summary>
    private (float Width, Vector2 Size) _measured;

    public string Content
    {
        get;
        set
        {
            if (field == value)
                return;
            // These ranges count characters of the old words, so they go with them. The check
            // above keeps them when the same words are set again.
            _ownColors.Clear();
            Reshape(ref field, value);
        }
    } = "";

    public bool IsRich { get; set => Reshape(ref field, value); } = true;
    public Font? Font { get; set => Reshape(ref field, value); }
    public int Weight { get; set => Reshape(ref field, value); } = 500;
    /// <summary>
    /// Parsing takes the size too, so a new size needs shaping and not just new places.
    /// </summary>
    public float Size { get; set => Reshape(ref field, value); }
    public float LineSpacing { get; set => Reshape(ref field, value); } = 1;
    public float SmallestSize { get; set => Rearrange(ref field, value); }
    public bool Wraps { get; set => Rearrange(ref field, value); } = true;
    public bool EndsWithEllipsis { get; set => Rearrange(ref field, value); }
    public TextAnchor Anchor { get; set => Rearrange(ref field, value); } = TextAnchor.Middle;
    public float OutlineWidth { get; set => Change(ref field, value); }
    public Color OutlineColor { get; set => Change(ref field, value); } = Color.Black;
    public Vector2 ShadowOffset { get; set => Change(ref field, value); }
    public Color ShadowColor { get; set => Change(ref field, value); } = Color.Clear;
    public float ShadowSoftness { get; set => Change(ref field, value); }

    /// <summary>The text as it is read, without tags.</summary>
    public string Letters => Shaped()._text.Letters;
    public IReadOnlyList<TextLink> Links => Shaped()._text.Links;

    /// <summary>
    /// Reading this starts no shaping, so the layout has to be asked for first.
    /// </summary>
    public IReadOnlyList<(Picture Picture, Color Color)> Pictures => _pictures;

    /// <summary>
    /// Returns the same object each time and fills it anew for another area, so places read from it
    /// hold only until then.
    /// </summary>
    public TextLayout LayoutIn(Rect area)
    {
        Shaped();
        if (_isArranged && area == _area)
            return _layout;
        _layout.Arrange(area, new(Size, SmallestSize, Wraps, EndsWithEllipsis), Anchor);
        (_isArranged, _area) = (true, area);
        return _layout;
    }

    /// <summary>What the text takes up when no line may be longer than the width.</summary>
    public Vector2 Measure(float width)
    {
        Shaped();
        if (!Wraps)
            width = float.PositiveInfinity;
        if (_measured.Width != width)
            _measured = (width, _layout.Measure(Size, width));
        return _measured.Size;
    }

    /// <summary>Gives some characters another colour until the text changes; none takes it back.</summary>
    public void ColorCharacters(int start, int length, Color? color)
    {
        // Replaces only a range with the same start and length; others may overlap it. With red on
        // 0 to 4 and then blue on 2 to 3, taking back the blue shows red there again.
        _ownColors.RemoveAll(own => own.Start == start && own.Length == length);
        if (color is { } own)
            _ownColors.Add((start, length, own));
        changed();
    }

    /// <summary>
    /// Searches from the newest range to the oldest, so the latest colour wins, then the tag's,
    /// then the given one. The given alpha still fades the others: 0.5 on 0.5 gives 0.25.
    /// </summary>
    public Color ColorOf(in Letter letter, Color color)
    {
        for (var i = _ownColors.Count - 1; i >= 0; i--)
        {
            if (letter.Start >= _ownColors[i].Start && letter.Start < _ownColors[i].Start + _ownColors[i].Length)
                return _ownColors[i].Color with { A = _ownColors[i].Color.A * color.A };
        }

        return letter.Style.Color is { } styled ? styled with { A = styled.A * color.A } : color;
    }

    private TextBlock Shaped()
    {
        if (_isShaped)
            return this;
        _text = IsRich ? RichText.Parse(Content, Weight, Size) : RichText.Plain(Content, Weight, Size);
        _layout.Shape(_text, Font, Weight, LineSpacing);
        _pictures.Clear();
        foreach (var picture in _text.Pictures)
            _pictures.Add((Assets.Current.FindOrPlaceholder<Picture>(picture.Name, owner.ToString())!, picture.Color));
        _measured = (-1, default);
        (_isShaped, _isArranged) = (true, false);
        return this;
    }

    private void Reshape<T>(ref T field, T value)
    {
        if (Change(ref field, value))
            _isShaped = false;
    }

    private void Rearrange<T>(ref T field, T value)
    {
        if (Change(ref field, value))
            (_isArranged, _measured) = (false, (-1, default));
    }

    private bool Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return false;
        field = value;
        // Runs before Reshape and Rearrange drop their marks, so the callback should only note the
        // change and read the layout later.
        changed();
        return true;
    }
}
