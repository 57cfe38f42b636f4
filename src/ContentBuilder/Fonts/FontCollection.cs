using System.Buffers.Binary;

namespace Pelmora.ContentBuilder.Fonts;

/// <summary>Puts the weights and letter sets of a font into one TrueType collection.</summary>
public static class FontCollection
{
    private const int HeaderLength = 12;
    private const int EntryLength = 16;

    public static byte[] Join(IReadOnlyList<byte[]> fonts)
    {
        var start = HeaderLength + fonts.Count * 4;
        var collection = new byte[start + fonts.Sum(font => font.Length)];
        "ttcf\0\u0001\0\0"u8.CopyTo(collection);
        BinaryPrimitives.WriteInt32BigEndian(collection.AsSpan(8), fonts.Count);
        for (var i = 0; i < fonts.Count; i++)
        {
            BinaryPrimitives.WriteInt32BigEndian(collection.AsSpan(HeaderLength + i * 4), start);
            fonts[i].CopyTo(collection, start);
            ShiftTables(collection.AsSpan(start), start);
            start += fonts[i].Length;
        }

        return collection;
    }

    /// <summary>In a collection, the places of the tables count from the start of the whole file.</summary>
    private static void ShiftTables(Span<byte> font, int by)
    {
        var tableCount = BinaryPrimitives.ReadUInt16BigEndian(font[4..]);
        for (var i = 0; i < tableCount; i++)
        {
            var place = font[(HeaderLength + i * EntryLength + 8)..];
            BinaryPrimitives.WriteInt32BigEndian(place, BinaryPrimitives.ReadInt32BigEndian(place) + by);
        }
    }
}
