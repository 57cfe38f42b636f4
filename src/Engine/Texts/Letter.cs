using System.Numerics;

namespace Pelmora.Engine.Texts;

/// <summary>
/// The smallest piece of a text that has a place of its own, mostly one character. Measures are shares of the text's size.
/// </summary>
internal record struct Letter
{
    /// <summary>In the text without its tags.</summary>
    public int Start;
    public int Length;
    public int FirstGlyph;
    public int GlyphCount;

    /// <summary>The picture that it stands for, or -1.</summary>
    public int Picture;
    public LetterStyle Style;
    public float Advance;

    /// <summary>Odd when it belongs to words that run from right to left.</summary>
    public byte Level;
    public bool IsSpace;
    public bool EndsLine;
    public bool MayBreakAfter;
}

/// <summary>The drawing of a letter or a part of it.</summary>
internal readonly record struct Glyph(FontFace Face, ushort Id, Vector2 Offset, float Advance);
