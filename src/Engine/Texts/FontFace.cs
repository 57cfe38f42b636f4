using System.Buffers.Binary;
using HarfBuzzSharp;
using SkiaSharp;

namespace Pelmora.Engine.Texts;

/// <summary>
/// One weight of a font: how letters become glyphs, and what the glyphs look like. All measures are shares of the size.
/// </summary>
internal sealed class FontFace
{
    // Fine enough that whole numbers are exact for any size.
    private const int Grid = 4096;

    // Children learn letters one by one, and carets stand between them, so none melt into one.
    private static readonly Feature[] Features = [new(Tag.Parse("liga"), 0), new(Tag.Parse("clig"), 0)];

    private readonly HarfBuzzSharp.Font _font;

    private FontFace(Blob file, int index)
    {
        using var face = new Face(file, index);
        if (face.GlyphCount == 0)
            throw new InvalidDataException("this is no TrueType font");
        Weight = WeightOf(face);
        _font = new(face);
        _font.SetFunctionsOpenType();
        _font.SetScale(Grid, Grid);
        _font.TryGetHorizontalFontExtents(out var extents);
        Ascent = ToShare(extents.Ascender);
        Descent = -ToShare(extents.Descender);
        LineHeight = Ascent + Descent + ToShare(extents.LineGap);
    }

    /// <summary>400 is regular, 700 bold.</summary>
    public int Weight { get; }

    /// <summary>From the base line up to the highest letters, and down to the lowest.</summary>
    public float Ascent { get; }
    public float Descent { get; }
    public float LineHeight { get; }

    public static FontFace[] ReadAll(ReadOnlyMemory<byte> file)
    {
        using var blob = Copy(file.Span);
        return blob.FaceCount > 0
            ? [.. Enumerable.Range(0, blob.FaceCount).Select(index => new FontFace(blob, index))]
            : throw new InvalidDataException("this is no TrueType font");
    }

    /// <summary>One face of a file that may hold several.</summary>
    public static FontFace Read(byte[] file, int index)
    {
        using var blob = Copy(file);
        return new(blob, index);
    }

    public static float ToShare(int fontUnits) => fontUnits / (float)Grid;

    public bool Has(int letter) => _font.TryGetNominalGlyph(letter, out _);

    /// <summary>Turns the letters in the buffer into glyphs, whose measures <see cref="ToShare"/> understands.</summary>
    public void Shape(HarfBuzzSharp.Buffer letters) => _font.Shape(letters, Features);

    /// <summary>The outline of a glyph at the given size, y down; empty for a space.</summary>
    public SKPath OutlineOf(ushort glyph, float size)
    {
        var outline = GlyphDrawing.Draw(_font, glyph);
        outline.Transform(SKMatrix.CreateScale(size / Grid, -size / Grid));
        return outline;
    }

    private static int WeightOf(Face face)
    {
        const int regular = 400;
        using var table = face.ReferenceTable(Tag.Parse("OS/2"));
        var bytes = table.AsSpan();
        return bytes.Length >= 6 ? BinaryPrimitives.ReadUInt16BigEndian(bytes[4..]) : regular;
    }

    /// <summary>The bytes stay where the font can find them; those of an array move when memory is tidied up.</summary>
    private static unsafe Blob Copy(ReadOnlySpan<byte> file)
    {
        fixed (byte* bytes = file)
            return new((nint)bytes, file.Length, MemoryMode.Duplicate);
    }
}
