/*
 * Turns shaped letters into lines and places, and finds letters and carets from points. Shape must
 * come first, then Arrange, and only then do the lookups have lines to work on; TextBlock keeps
 * that order. Arrange picks a size, breaks the lines, shortens them if asked, and places each
 * line's letters from the top down. Advances, line widths and font measures are shares of the
 * text's size and are multiplied by Size to reach the node's space, where y points up.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Texts;

/// <summary>How a text makes do with the room that it has.</summary>
/// <param name="SmallestSize">The letters shrink down to it, so that everything fits in; 0 keeps their size.</param>
internal readonly record struct TextFit(float Size, float SmallestSize, bool Wraps, bool EndsWithEllipsis);

/// <summary>A letter of the text, by its left end on the base line.</summary>
internal readonly record struct PlacedLetter(int Letter, int Line, Vector2 Place);

/// <summary>The places of all letters in a rectangle, and the way back from a place to a letter.</summary>
internal sealed class TextLayout
{
    // Words that fit exactly must not be wrapped for the last digit.
    private const float Tolerance = 0.001f;
    private const int SizeSteps = 8;

    private readonly List<Letter> _letters = [];
    private readonly List<Glyph> _glyphs = [];
    private readonly List<TextLine> _lines = [];
    /// <summary>
    /// Scratch lines for measuring and trying sizes, kept apart so that the arranged lines stay as
    /// they are.
    /// </summary>
    private readonly List<TextLine> _tried = [];
    private readonly List<PlacedLetter> _placed = [];
    private readonly List<int> _order = [];
    private float _ascent;
    private float _descent;
    private float _lineHeight;
    private float _lineStep;

    /// <summary>
    /// A view into the list itself, so it must not be kept across the next Shape.
    /// </summary>
    public ReadOnlySpan<Letter> Letters => CollectionsMarshal.AsSpan(_letters);
    public ReadOnlySpan<Glyph> Glyphs => CollectionsMarshal.AsSpan(_glyphs);
    public ReadOnlySpan<PlacedLetter> Placed => CollectionsMarshal.AsSpan(_placed);
    public int LineCount => _lines.Count;

    /// <summary>The size of the letters, which may have shrunk.</summary>
    public float Size { get; private set; }

    /// <summary>What the lines take up.</summary>
    public Rect Area { get; private set; }

    /// <summary>
    /// Replaces the letters but not the lines and places, which still point at the old ones until
    /// Arrange has run.
    /// </summary>
    public void Shape(RichText text, Font? font, int weight, float lineSpacing)
    {
        Shaper.Current.Shape(text, font, _letters, _glyphs);
        var face = Fonts.Current.FaceFor(font, 'x', weight);
        (_ascent, _descent, _lineHeight) = (face?.Ascent ?? 0.95f, face?.Descent ?? 0.25f, face?.LineHeight ?? 1.2f);
        _lineStep = _lineHeight * lineSpacing;
    }

    /// <summary>What the text takes up when no line is longer than the given width.</summary>
    public Vector2 Measure(float size, float width)
    {
        TextLine.Break(_letters, width / size + Tolerance, _tried);
        return SizeOf(_tried) * size;
    }

    public void Arrange(Rect area, TextFit fit, TextAnchor anchor)
    {
        Size = fit.SmallestSize > 0 ? LargestThatFits(area.Size, fit) : fit.Size;
        var width = area.Width / Size + Tolerance;
        TextLine.Break(_letters, fit.Wraps ? width : float.PositiveInfinity, _lines);
        if (fit.EndsWithEllipsis)
            Shorten(width, area.Height / Size + Tolerance);

        // The anchor's number holds both directions: LowerLeft is 6, so column 0 and row 2. Column
        // 0, 1 or 2 puts none, half or all of the spare width on the left; row 0 puts all spare
        // height below.
        var (column, row) = ((int)anchor % 3, (int)anchor / 3);
        var size = SizeOf(_lines) * Size;
        Area = new(area.X + (area.Width - size.X) * column / 2, area.Y + (area.Height - size.Y) * (2 - row) / 2, size.X, size.Y);
        _placed.Clear();
        // With a line height of 1.2 and a descent of 0.25, the first base line lies 0.95 sizes
        // below the top. Later lines go down by their own step.
        var baseLine = Area.Y + Area.Height - (_lineHeight - _descent) * _lines[0].Scale * Size;
        for (var i = 0; i < _lines.Count; i++)
        {
            if (i > 0)
                baseLine -= _lineStep * _lines[i].Scale * Size;
            // PlaceLetters reads this start, so it has to be set before.
            _lines[i] = _lines[i] with { Start = new(area.X + (area.Width - _lines[i].Width * Size) * column / 2, baseLine) };
            PlaceLetters(i);
        }
    }

    /// <summary>The upright line, without width, where a caret stands before a character.</summary>
    public Rect CaretAt(int index)
    {
        // Stays the answer when no letter touches the index, as in an empty text.
        var line = _lines[^1];
        var place = line.Start;
        foreach (var placed in _placed)
        {
            var letter = _letters[placed.Letter];
            var isInside = letter.Start <= index && index < letter.Start + letter.Length;
            // A letter that ends at the index is only a second choice, and the search goes on for
            // one that begins there. So a caret at a wrap stands on the new line. A letter that
            // ends its line is no choice, as what follows it is further down.
            if (!isInside && (letter.Start + letter.Length != index || letter.EndsLine))
                continue;
            (line, place) = (_lines[placed.Line], new(EdgeOf(placed, isAfter: !isInside), placed.Place.Y));
            if (isInside)
                break;
        }

        return new(place.X, place.Y - _descent * line.Scale * Size, 0, (_ascent + _descent) * line.Scale * Size);
    }

    /// <summary>The gap between characters that is nearest to a point.</summary>
    public int IndexAt(Vector2 point)
    {
        var line = LineAt(point.Y);
        // On an empty last line, First is the index of the ellipsis, which ends the list of
        // letters, so this read stays in range.
        var best = _letters[_lines[line].First].Start;
        var distance = float.PositiveInfinity;
        foreach (var placed in _placed)
        {
            var letter = _letters[placed.Letter];
            // Leaving out the line's end keeps a touch far to the side before the break, not on
            // the next line.
            if (placed.Line != line || letter.EndsLine)
                continue;
            Try(letter.Start, EdgeOf(placed, isAfter: false));
            Try(letter.Start + letter.Length, EdgeOf(placed, isAfter: true));
        }

        return best;

        void Try(int index, float x)
        {
            if (Math.Abs(x - point.X) >= distance)
                return;
            distance = Math.Abs(x - point.X);
            best = index;
        }
    }

    /// <summary>The character under a point, or -1.</summary>
    public int CharacterAt(Vector2 point)
    {
        var line = LineAt(point.Y);
        foreach (var placed in _placed)
        {
            var letter = _letters[placed.Letter];
            if (placed.Line == line && Area.Contains(point) && point.X >= placed.Place.X
                && point.X < placed.Place.X + letter.Advance * Size)
                return letter.Start;
        }

        return -1;
    }

    /// <summary>
    /// Points above the first line count as the first, those below the last as the last. With a
    /// base line at 100, size 40 and descent 0.25, a line reaches down to 90.
    /// </summary>
    private int LineAt(float y)
    {
        var line = 0;
        while (line + 1 < _lines.Count && y < _lines[line].Start.Y - _descent * _lines[line].Scale * Size)
            line++;
        return line;
    }

    /// <summary>Where a letter begins or ends in the order of reading.</summary>
    private float EdgeOf(PlacedLetter placed, bool isAfter)
    {
        var letter = _letters[placed.Letter];
        // Letters with an even level begin at their left edge, those with an odd one at their
        // right.
        return placed.Place.X + (isAfter == (letter.Level % 2 == 0) ? letter.Advance * Size : 0);
    }

    private Vector2 SizeOf(List<TextLine> lines)
    {
        // The first line counts with its full height and the others with their step. For height
        // 1.2 and step 1.8, two lines take -0.6 + 3.6 = 3, which is 1.2 + 1.8.
        var size = new Vector2(0, (_lineHeight - _lineStep) * lines[0].Scale);
        foreach (var line in lines)
            size = new(Math.Max(size.X, line.Width), size.Y + _lineStep * line.Scale);
        return size;
    }

    /// <summary>
    /// Halves the gap between a size that is taken to fit and one that does not. From 12 to 52 it
    /// tries 32 first and ends within 40 / 256, about 0.16. The smallest size itself is not tried,
    /// so it comes back even if the text is too large for it.
    /// </summary>
    private float LargestThatFits(Vector2 room, TextFit fit)
    {
        if (Fits(fit.Size))
            return fit.Size;
        var (fitting, tooLarge) = (fit.SmallestSize, fit.Size);
        for (var i = 0; i < SizeSteps; i++)
        {
            var size = (fitting + tooLarge) / 2;
            if (Fits(size))
                fitting = size;
            else
                tooLarge = size;
        }

        return fitting;

        bool Fits(float size)
        {
            var cutsWord = TextLine.Break(_letters, fit.Wraps ? room.X / size + Tolerance : float.PositiveInfinity, _tried);
            var needed = SizeOf(_tried) * size;
            // A size that cuts a word is refused even if the pieces would fit.
            return !cutsWord && needed.X <= room.X + Tolerance * size && needed.Y <= room.Y + Tolerance * size;
        }
    }

    /// <summary>
    /// Drops lines from the bottom until the height fits, but keeps one. The last line left then
    /// gets the ellipsis, as does any that is too wide, which happens without wrapping.
    /// </summary>
    private void Shorten(float width, float height)
    {
        var isCut = false;
        while (_lines.Count > 1 && SizeOf(_lines).Y > height)
        {
            _lines.RemoveAt(_lines.Count - 1);
            isCut = true;
        }

        for (var i = 0; i < _lines.Count; i++)
        {
            if (_lines[i].Width > width || isCut && i == _lines.Count - 1)
                _lines[i] = _lines[i].Shortened(_letters, width);
        }
    }

    private void PlaceLetters(int index)
    {
        var line = _lines[index];
        // Spaces at the end are kept out of the reordering, which could otherwise move them
        // between or before the words. They do not count in the line's width either.
        var wordsEnd = line.End;
        while (wordsEnd > line.First && _letters[wordsEnd - 1].IsSpace)
            wordsEnd--;

        _order.Clear();
        for (var i = line.First; i < wordsEnd; i++)
            _order.Add(i);
        WritingDirection.Order(CollectionsMarshal.AsSpan(_order), Letters);
        var (left, right) = (line.Start.X, line.Start.X);
        foreach (var letter in _order)
        {
            _placed.Add(new(letter, index, new(right, line.Start.Y)));
            right += _letters[letter].Advance * Size;
        }

        // What follows the last word goes on in its direction.
        var isLeftward = wordsEnd > line.First && _letters[wordsEnd - 1].Level % 2 == 1;
        for (var i = wordsEnd; i < line.End; i++)
            PlaceBehind(i);
        if (line.EndsWithEllipsis)
            PlaceBehind(_letters.Count - 1);

        // Moves both ends outwards, though a line uses only the one on its side.
        void PlaceBehind(int letter)
        {
            var advance = _letters[letter].Advance * Size;
            left -= advance;
            _placed.Add(new(letter, index, new(isLeftward ? left : right, line.Start.Y)));
            right += advance;
        }
    }
}
