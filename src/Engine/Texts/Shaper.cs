/*
 * Cuts a text into pieces that share font, script, style and direction, and lets HarfBuzz turn
 * each into glyphs. Shape walks through the characters and widens the current piece until one does
 * not fit; AddPiece then shapes it and groups its glyphs into letters. Line breaks and pictures
 * become letters of their own, without glyphs. A letter's start is an index into the text without
 * tags, and it finds its glyphs through FirstGlyph and GlyphCount. One buffer serves all pieces in
 * turn.
 */
using System.Globalization;
using System.Numerics;
using System.Text;
using HarfBuzzSharp;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Texts;

/// <summary>Turns a text into letters with glyphs. Nothing here depends on the size of the text or on its lines.</summary>
internal sealed class Shaper
{
    private const string Ellipsis = "…";
    private const char Nothing = '\u200B';
    private const float PictureAdvance = 1.1f;

    private readonly HarfBuzzSharp.Buffer _buffer = new();

    public static Shaper Current => App.Current.Get<Shaper>();

    /// <summary>Fills both lists. The last letter is an ellipsis that is not part of the text.</summary>
    public void Shape(RichText text, Font? font, List<Letter> letters, List<Glyph> glyphs)
    {
        letters.Clear();
        glyphs.Clear();
        // Each character is replaced by exactly one other, so the places in runs, pictures and
        // links stay right.
        var words = text.Letters.Replace('\t', ' ').Replace('\r', Nothing);
        var levels = WritingDirection.LevelsOf(words);
        var (run, picture) = (0, 0);
        var piece = new Piece(0, null, Script.Common, 0, text.Runs[0].Style);
        for (int place = 0, length; place < words.Length; place += length)
        {
            // A character outside of the basic plane takes two chars; length moves the loop past
            // both.
            Rune.DecodeFromUtf16(words.AsSpan(place), out var letter, out length);
            while (run + 1 < text.Runs.Count && text.Runs[run + 1].Start <= place)
                run++;
            var style = text.Runs[run].Style;
            var level = levels.Length > 0 ? levels[place] : (byte)0;

            if (letter.Value is '\n' or RichText.PictureLetter)
            {
                // The piece so far ends before this letter, and the next one starts behind it.
                AddPiece(words, piece, place, letters, glyphs);
                piece = new(place + 1, null, Script.Common, level, style);
                var single = LetterAt(words, piece, place, 1);
                letters.Add(letter.Value == '\n'
                    ? single with { EndsLine = true }
                    : single with { Picture = picture++, Advance = PictureAdvance * style.Scale, MayBreakAfter = true });
                continue;
            }

            // Accents and joiners belong to the letter before them.
            var script = UnicodeFunctions.Default.GetScript(letter.Value);
            // Such a mark does not ask for a font of its own, which could tear it from its letter.
            // At the start of a piece there is no letter before it, so it is treated like any
            // other.
            if (script == Script.Inherited && place > piece.Start)
                continue;

            var face = Fonts.Current.FaceFor(font, LeavesInk(letter) ? letter.Value : ' ', style.Weight);
            // Digits, spaces and most punctuation have the script Common and go with any other. In
            // "1 a" the piece starts as Common and becomes Latin at the "a".
            var isSameScript = script == piece.Script || script == Script.Common || piece.Script == Script.Common;
            // The first character of a piece never splits it, as the piece has no font to compare
            // with until then.
            if (place > piece.Start && (face != piece.Face || style != piece.Style || level != piece.Level || !isSameScript))
            {
                AddPiece(words, piece, place, letters, glyphs);
                piece = new(place, null, Script.Common, 0, style);
            }

            piece = new(piece.Start, face, script == Script.Common ? piece.Script : script, level, style);
        }

        AddPiece(words, piece, words.Length, letters, glyphs);
        var lastStyle = text.Runs[^1].Style;
        AddPiece(Ellipsis,
            new(0, Fonts.Current.FaceFor(font, Ellipsis[0], lastStyle.Weight), Script.Common, 0, lastStyle), 1, letters, glyphs);
        // The ellipsis was shaped from its own string, where it starts at 0. It is moved behind
        // the text with no length, so it stands for none of its characters.
        letters[^1] = letters[^1] with { Start = words.Length, Length = 0 };
    }

    private void AddPiece(string text, Piece piece, int end, List<Letter> letters, List<Glyph> glyphs)
    {
        // Happens with an empty text or with two line breaks in a row.
        if (end <= piece.Start)
            return;
        if (piece.Face is not { } face)
        {
            // Nobody can draw them, but they still take their place.
            for (var place = piece.Start; place < end; place++)
                letters.Add(LetterAt(text, piece, place, 1) with { Advance = 0.5f * piece.Style.Scale });
            return;
        }

        _buffer.ClearContents();
        // HarfBuzz gets the whole text and the range to shape, so each cluster it reports is an
        // index into the whole text and can be used as a letter's start.
        _buffer.AddUtf16(text, piece.Start, end - piece.Start);
        _buffer.GuessSegmentProperties();
        // Set after the guess, so that the level decides and not the script: even is left to
        // right, odd is right to left.
        _buffer.Direction = piece.Level % 2 == 1 ? Direction.RightToLeft : Direction.LeftToRight;
        face.Shape(_buffer);

        var infos = _buffer.GetGlyphInfoSpan();
        var positions = _buffer.GetGlyphPositionSpan();
        var firstLetter = letters.Count;
        // Glyphs of one cluster make one letter, such as a base and its accent. The inner loop
        // moves i on, so the outer one has no step.
        for (var i = 0; i < infos.Length;)
        {
            var cluster = (int)infos[i].Cluster;
            var letter = LetterAt(text, piece, cluster, 0) with { FirstGlyph = glyphs.Count };
            for (; i < infos.Length && infos[i].Cluster == cluster; i++)
            {
                var offset = new Vector2(FontFace.ToShare(positions[i].XOffset), FontFace.ToShare(positions[i].YOffset));
                var advance = FontFace.ToShare(positions[i].XAdvance) * piece.Style.Scale;
                // The style's scale is already in offset and advance, so whoever places the glyph
                // multiplies by the text's size only.
                glyphs.Add(new(face, (ushort)infos[i].Codepoint, offset * piece.Style.Scale, advance));
                letter.Advance += advance;
                letter.GlyphCount++;
            }

            letters.Add(letter);
        }

        // Glyphs come from left to right, letters are kept in the order of reading.
        if (piece.Level % 2 == 1)
            letters.Reverse(firstLetter, letters.Count - firstLetter);
        // Lengths come from the start of the next letter, so this needs the order of reading. With
        // starts 0, 2 and 3 and the end at 4, the lengths are 2, 1 and 1; the first may be a
        // ligature such as "fi".
        for (var i = firstLetter; i < letters.Count; i++)
        {
            var next = i + 1 < letters.Count ? letters[i + 1].Start : end;
            letters[i] = letters[i] with { Length = next - letters[i].Start };
        }
    }

    /// <summary>What does not needs no other font, even if this one has never heard of it.</summary>
    private static bool LeavesInk(Rune letter) =>
        !Rune.IsWhiteSpace(letter) && Rune.GetUnicodeCategory(letter) is not (UnicodeCategory.Format or UnicodeCategory.Control);

    private static Letter LetterAt(string text, Piece piece, int place, int length) => new()
    {
        Start = place,
        Length = length,
        Picture = -1,
        Style = piece.Style,
        Level = piece.Level,
        IsSpace = char.IsWhiteSpace(text[place]),
        MayBreakAfter = MayBreakAfter(text, place),
    };

    /// <summary>Between words, after a hyphen inside a word, and between the signs of scripts without spaces.</summary>
    private static bool MayBreakAfter(string text, int place)
    {
        const char unbreakableSpace = '\u00A0';
        var (letter, next) = (text[place], place + 1 < text.Length ? text[place + 1] : ' ');
        if (char.IsWhiteSpace(letter))
            return letter != unbreakableSpace;
        // "well-known" may break after the hyphen, "3-4" may not. With a space behind the hyphen,
        // the break comes after that space.
        if (letter is '-' or Nothing or '\u2013' or '\u2014')
            return char.IsLetter(next);
        if (!IsSign(letter) && !IsSign(next))
            return false;
        // Keeps a full stop such as '。' from starting a line and an opening bracket such as '「'
        // from ending one.
        return char.GetUnicodeCategory(next) is not (UnicodeCategory.ClosePunctuation or UnicodeCategory.OtherPunctuation)
            && char.GetUnicodeCategory(letter) is not UnicodeCategory.OpenPunctuation
            && !char.IsWhiteSpace(next);
    }

    /// <summary>
    /// Kana, Chinese characters, their punctuation and the wide forms of Latin letters. The wide
    /// space U+3000 is left out because MayBreakAfter has already dealt with white space.
    /// </summary>
    private static bool IsSign(char letter) =>
        letter is >= '\u3001' and <= '\u30FF' or >= '\u3400' and <= '\u9FFF' or >= '\uFF01' and <= '\uFF60';

    /// <summary>Letters that can be shaped together.</summary>
    private readonly record struct Piece(int Start, FontFace? Face, Script Script, byte Level, LetterStyle Style);
}
