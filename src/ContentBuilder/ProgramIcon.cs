/*
 * Draws one SVG of the content at several sizes and packs the PNGs into an .ico and an .icns file.
 * Write reads the drawing once and hands it to both packers, which get their pictures from Draw.
 * The Windows file has a table with lengths and offsets before the pictures; the macOS file is a
 * chunk that holds one chunk for each picture.
 */
using System.Buffers.Binary;
using System.Text;
using Pelmora.ContentBuilder.Pictures;
using SkiaSharp;

namespace Pelmora.ContentBuilder;

/// <summary>The game's sign in several sizes, as Windows and macOS want it for a program.</summary>
public static class ProgramIcon
{
    private const string Name = "ProgramIcon";

    /// <summary>
    /// A table entry has one byte for each side, so 256 is the largest size that can stand here.
    /// </summary>
    private static readonly int[] WindowsSizes = [16, 24, 32, 48, 64, 256];
    private static readonly (string Kind, int Size)[] MacSizes =
    [
        ("ic11", 32), ("ic12", 64), ("ic07", 128), ("ic08", 256), ("ic09", 512), ("ic10", 1024),
    ];

    public static void Write(string folder, string contentFolder)
    {
        var source = new Source(contentFolder, $"startup/{Name}.svg", Name, ".svg", new Dictionary<string, string>());
        using var drawing = SvgDrawing.Read(source, source.Text);
        Directory.CreateDirectory(folder);
        File.WriteAllBytes(Path.Combine(folder, "Pelmora.ico"), ForWindows(drawing));
        File.WriteAllBytes(Path.Combine(folder, "Pelmora.icns"), ForMac(drawing));
    }

    /// <summary>
    /// BinaryWriter writes the low byte first, as this format wants it. The widths of the casts are
    /// part of the format.
    /// </summary>
    private static byte[] ForWindows(SvgDrawing drawing)
    {
        const short Icon = 1;
        const int HeadLength = 6, EntryLength = 16;
        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write((short)0);
        writer.Write(Icon);
        writer.Write((short)WindowsSizes.Length);
        // All pictures are made before the table is written, because it needs their lengths.
        var pictures = WindowsSizes.Select(size => Draw(drawing, size)).ToArray();
        // Offsets count from the start of the file: with six sizes the first picture lies at 6 +
        // 16 * 6 = 102, and each next one follows the end of the last.
        var start = HeadLength + EntryLength * pictures.Length;
        foreach (var (size, picture) in WindowsSizes.Zip(pictures))
        {
            // 256 does not fit into its byte and is written as 0.
            writer.Write((byte)size);
            writer.Write((byte)size);
            // Two single bytes in one: the number of palette colours, and a reserved one.
            writer.Write((short)0);
            writer.Write((short)1);
            writer.Write((short)32);
            writer.Write(picture.Length);
            writer.Write(start);
            start += picture.Length;
        }

        // The order has to be that of the table, whose offsets assume it.
        Array.ForEach(pictures, writer.Write);
        return file.ToArray();
    }

    private static byte[] ForMac(SvgDrawing drawing)
    {
        var pictures = MacSizes.SelectMany(picture => Chunk(picture.Kind, Draw(drawing, picture.Size)));
        return Chunk("icns", [.. pictures]);
    }

    private static byte[] Chunk(string kind, byte[] content)
    {
        var length = new byte[sizeof(int)];
        // The length counts its own header: 100 bytes of content with a kind of four letters give
        // 4 + 4 + 100 = 108. The high byte comes first, unlike in the Windows file.
        BinaryPrimitives.WriteInt32BigEndian(length, kind.Length + length.Length + content.Length);
        return [.. Encoding.ASCII.GetBytes(kind), .. length, .. content];
    }

    private static byte[] Draw(SvgDrawing drawing, int size)
    {
        using var picture = drawing.Draw(size, size);
        using var png = picture.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }
}
