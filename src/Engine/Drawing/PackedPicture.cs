using System.Buffers.Binary;
using System.IO.Compression;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// Pixels in a form that is read within a fraction of a frame, for pictures that a child waits for: a sign, width and height,
/// then the deflated rows.
/// </summary>
internal static class PackedPicture
{
    private const int HeadLength = 12;
    private const int MostPixels = 1 << 26;

    private static ReadOnlySpan<byte> Sign => "PPIC"u8;

    public static bool IsOne(ReadOnlySpan<byte> file) => file.Length > HeadLength && file.StartsWith(Sign);

    public static byte[] Write(ReadOnlySpan<byte> pixels, int width, int height)
    {
        var file = new MemoryStream();
        Span<byte> head = stackalloc byte[HeadLength];
        Sign.CopyTo(head);
        BinaryPrimitives.WriteInt32LittleEndian(head[4..], width);
        BinaryPrimitives.WriteInt32LittleEndian(head[8..], height);
        file.Write(head);
        using (var rows = new DeflateStream(file, CompressionLevel.Fastest))
            rows.Write(pixels);
        return file.ToArray();
    }

    /// <summary>None when the file is damaged.</summary>
    public static (int Width, int Height)? SizeOf(ReadOnlySpan<byte> file)
    {
        var (width, height) =
            (BinaryPrimitives.ReadInt32LittleEndian(file[4..]), BinaryPrimitives.ReadInt32LittleEndian(file[8..]));
        return width > 0 && height > 0 && (long)width * height <= MostPixels ? (width, height) : null;
    }

    /// <summary>None when the file is damaged.</summary>
    public static byte[]? Read(ReadOnlySpan<byte> file)
    {
        if (SizeOf(file) is not var (width, height))
            return null;
        var pixels = new byte[width * height * 4];
        try
        {
            using var rows = new DeflateStream(new MemoryStream(file[HeadLength..].ToArray()), CompressionMode.Decompress);
            rows.ReadExactly(pixels);
            return pixels;
        }
        catch (Exception exception) when (exception is InvalidDataException or EndOfStreamException)
        {
            return null;
        }
    }
}
