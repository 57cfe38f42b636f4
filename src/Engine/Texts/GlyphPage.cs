using Pelmora.Engine.Drawing;

namespace Pelmora.Engine.Texts;

/// <summary>One texture full of glyphs, filled row by row. It has one byte for each pixel, here and on the card.</summary>
internal sealed class GlyphPage : Texture
{
    private readonly byte[] _values;
    private int _x;
    private int _y;
    private int _rowHeight;

    public GlyphPage(int size)
        : base(size, size)
    {
        HasSmallCopies = false;
        _values = new byte[size * size];
    }

    private protected override bool IsBlank => false;

    /// <summary>Keeps a place free and says where its lower left corner is; false when the page is full.</summary>
    public bool TryReserve(int width, int height, out (int X, int Y) place)
    {
        if (_x + width > Width)
            (_x, _y, _rowHeight) = (0, _y + _rowHeight, 0);
        place = (_x, _y);
        if (_x + width > Width || _y + height > Height)
            return false;
        _x += width;
        _rowHeight = Math.Max(_rowHeight, height);
        return true;
    }

    /// <summary>Writes alpha values, first row on top.</summary>
    public void Write((int X, int Y) place, int width, ReadOnlySpan<byte> values)
    {
        var rows = values.Length / width;
        for (var row = 0; row < rows; row++)
            values.Slice(row * width, width).CopyTo(_values.AsSpan((place.Y + rows - 1 - row) * Width + place.X));
        PixelsChanged();
    }

    private protected override void Upload(TextureOnCard onCard) => onCard.WriteAlpha(_values);
}
