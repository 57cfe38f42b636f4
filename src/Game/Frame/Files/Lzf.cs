/*
 * Packs bytes by replacing repeats with references to earlier bytes, and unpacks them again.
 * Compress goes through the input once, keeps in a hash table where three bytes were last met, and
 * hands its finds to AddLiterals and AddMatch, which write the two kinds of block. Decompress
 * reads those blocks back, so the constants and the bit layout have to change on both sides
 * together.
 */
namespace Pelmora.Frame.Files;

/// <summary>
/// Fast compression in the LZF format. A control byte below 32 is followed by that many literal bytes and one more; any
/// other gives length and distance of bytes that have come before.
/// </summary>
public static class Lzf
{
    private const int HashBits = 14;
    private const int LongestLiteral = 32;
    /// <summary>
    /// The extra length byte holds up to 255, on top of the 7 in the control byte and the 2 that
    /// are left out: 255 + 7 + 2 = 264.
    /// </summary>
    private const int LongestMatch = 264;
    private const int FarthestMatch = 1 << 13;

    public static byte[] Compress(ReadOnlySpan<byte> data)
    {
        var output = new List<byte>(data.Length / 2 + 16);
        var seenAt = new int[1 << HashBits];
        var literalStart = 0;
        var at = 0;
        while (at + 2 < data.Length)
        {
            var hash = (uint)(data[at] << 16 | data[at + 1] << 8 | data[at + 2]) * 0x9E3779B1u >> (32 - HashBits);
            // Places are kept one higher, so that 0 says "not seen".
            var match = seenAt[hash] - 1;
            seenAt[hash] = at + 1;
            var distance = at - match - 1;
            // Different bytes can share a slot of the table, so the three bytes themselves are
            // compared before a match counts.
            if (match < 0 || distance >= FarthestMatch || !data.Slice(match, 3).SequenceEqual(data.Slice(at, 3)))
            {
                at++;
                continue;
            }

            // A match may run into the bytes it repeats. Six equal bytes become one literal and a
            // match of 5 at distance 0, written as 0, the byte, 96, 0.
            var length = 3;
            while (length < LongestMatch && at + length < data.Length && data[match + length] == data[at + length])
                length++;
            AddLiterals(output, data[literalStart..at]);
            AddMatch(output, length - 2, distance);
            at += length;
            literalStart = at;
        }

        AddLiterals(output, data[literalStart..]);
        return [.. output];
    }

    /// <summary>Throws <see cref="InvalidDataException"/> when the data is damaged.</summary>
    public static byte[] Decompress(ReadOnlySpan<byte> data)
    {
        var output = new List<byte>(data.Length * 2);
        for (var at = 0; at < data.Length;)
        {
            int control = data[at++];
            if (control < LongestLiteral)
            {
                if (at + control >= data.Length)
                    throw new InvalidDataException("The data is cut off.");
                output.AddRange(data.Slice(at, control + 1));
                at += control + 1;
                continue;
            }

            var length = control >> 5;
            if (at + (length == 7 ? 1 : 0) >= data.Length)
                throw new InvalidDataException("The data is cut off.");
            if (length == 7)
                length += data[at++];
            var from = output.Count - 1 - ((control & 31) << 8 | data[at++]);
            if (from < 0)
                throw new InvalidDataException("The data refers to what lies before its start.");
            // What is copied may reach into what this very copy adds.
            for (var i = 0; i < length + 2; i++)
                output.Add(output[from + i]);
        }

        return [.. output];
    }

    private static void AddLiterals(List<byte> output, ReadOnlySpan<byte> literals)
    {
        while (literals.Length > 0)
        {
            var count = Math.Min(literals.Length, LongestLiteral);
            output.Add((byte)(count - 1));
            output.AddRange(literals[..count]);
            literals = literals[count..];
        }
    }

    private static void AddMatch(List<byte> output, int length, int distance)
    {
        // The length arrives 2 lower, so the shortest match of 3 gives 1 and a control byte of at
        // least 32, which Decompress can tell from a literal.
        output.Add((byte)(Math.Min(length, 7) << 5 | distance >> 8));
        if (length >= 7)
            output.Add((byte)(length - 7));
        output.Add((byte)distance);
    }
}
