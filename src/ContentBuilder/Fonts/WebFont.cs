/*
 * Turns a WOFF file back into a plain TrueType font in memory. Unpack writes the header and the
 * table directory into one stream while it gathers the unpacked tables in another, then appends
 * the second to the first. Open makes a SkiaSharp typeface of the result.
 */
using System.Buffers.Binary;
using System.IO.Compression;
using System.Numerics;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Fonts;

/// <summary>A WOFF file is a TrueType font whose tables are packed one by one.</summary>
public static class WebFont
{
    private const int WebHeaderLength = 44;
    private const int WebEntryLength = 20;
    private const int HeaderLength = 12;
    private const int EntryLength = 16;

    /// <summary>A font to draw with. Only on Linux would the picture library take the packed file.</summary>
    public static SKTypeface Open(ReadOnlySpan<byte> file)
    {
        using var data = SKData.CreateCopy(Unpack(file));
        return SKTypeface.FromData(data);
    }

    /// <summary>The TrueType font, or none when the file is no WOFF.</summary>
    public static byte[]? Unpack(ReadOnlySpan<byte> file)
    {
        if (!file.StartsWith("wOFF"u8))
            return null;

        var tableCount = BinaryPrimitives.ReadUInt16BigEndian(file[12..]);
        // The header wants the largest power of two that is not above the table count: 10 tables
        // give 3 steps, a range of 16 << 3 = 128 and a rest of 160 - 128 = 32.
        var searchSteps = BitOperations.Log2(tableCount);
        var searchRange = EntryLength << searchSteps;
        var font = new MemoryStream();
        font.Write(file[4..8]);
        var searchRest = tableCount * EntryLength - searchRange;
        WriteNumbers(font, tableCount, (ushort)searchRange, (ushort)searchSteps, (ushort)searchRest);

        var tables = new MemoryStream();
        Span<byte> fontEntry = stackalloc byte[EntryLength];
        for (var i = 0; i < tableCount; i++)
        {
            var entry = file.Slice(WebHeaderLength + i * WebEntryLength, WebEntryLength);
            var place = BinaryPrimitives.ReadInt32BigEndian(entry[4..]);
            var packedLength = BinaryPrimitives.ReadInt32BigEndian(entry[8..]);
            var length = BinaryPrimitives.ReadInt32BigEndian(entry[12..]);

            entry[..4].CopyTo(fontEntry);
            // The checksum comes last in a WOFF entry, but right after the tag in a TrueType one.
            entry[16..20].CopyTo(fontEntry[4..]);
            // Read before this table is written, as its length so far is where the table begins:
            // with 10 tables the first one stands at 12 + 160 = 172.
            BinaryPrimitives.WriteInt32BigEndian(fontEntry[8..], HeaderLength + tableCount * EntryLength + (int)tables.Length);
            BinaryPrimitives.WriteInt32BigEndian(fontEntry[12..], length);
            font.Write(fontEntry);

            var packed = file.Slice(place, packedLength);
            // Equal lengths mean that the table was stored as it is, without zlib.
            if (packedLength == length)
                tables.Write(packed);
            else
                using (var unpacking = new ZLibStream(new MemoryStream(packed.ToArray()), CompressionMode.Decompress))
                    unpacking.CopyTo(tables);
            // Tables begin at multiples of four: a length of 10 gets 2 zero bytes, one of 12 gets
            // none.
            tables.Write(new byte[-length & 3]);
        }

        tables.WriteTo(font);
        return font.ToArray();
    }

    private static void WriteNumbers(Stream stream, params ReadOnlySpan<ushort> numbers)
    {
        Span<byte> bytes = stackalloc byte[2];
        foreach (var number in numbers)
        {
            BinaryPrimitives.WriteUInt16BigEndian(bytes, number);
            stream.Write(bytes);
        }
    }
}
