/*
 * Encodes a waveform as Opus packets and wraps them in Ogg pages, with the loop kept as two text
 * tags. WriteAll puts the head and the tags on a page each, then encodes packet after packet,
 * taking its samples through FrameAt, which also supplies sound from beyond the seam of a loop.
 * Packets gather in a list until WritePage turns them into one page and empties it. Encoder, page
 * count and list all carry state from step to step, so each file gets a writer of its own and the
 * order of the steps is fixed.
 */
using System.Buffers.Binary;
using System.Globalization;
using System.Text;
using Concentus;
using Concentus.Enums;
using Pelmora.Engine.Audio;

namespace Pelmora.ContentBuilder.Sounds;

/// <summary>Where a sound goes round, in frames.</summary>
public readonly record struct Loop(int Start, int End);

/// <summary>Packs a waveform into an Opus sound file.</summary>
public sealed class OpusWriter
{
    private const int FramesPerPacket = 960;
    /// <summary>
    /// A page counts its length entries in one byte, so 50 packets may need five entries each on
    /// average (250), but not six.
    /// </summary>
    private const int PacketsPerPage = 50;
    // What is encoded before the first sample and never heard: a decoder needs it to settle.
    private const int WarmUpFrames = 4 * FramesPerPacket;
    private const int MonoBitRate = 56_000;
    private const int StereoBitRate = 80_000;
    // Of 10. More takes twice as long, and only tells at much lower rates than these.
    private const int Effort = 3;

    private static readonly uint[] Checksums = MakeChecksums();

    private readonly MemoryStream _file = new();
    private readonly List<byte[]> _packets = [];
    private int _pageCount;

    private OpusWriter() { }

    public static byte[] Write(Waveform wave, Loop? loop = null) => new OpusWriter().WriteAll(wave, loop);

    private byte[] WriteAll(Waveform wave, Loop? loop)
    {
        var channels = wave.IsMono ? 1 : 2;
        var encoder = OpusCodecFactory.CreateEncoder(Sound.FramesPerSecond, channels, OpusApplication.OPUS_APPLICATION_AUDIO);
        encoder.Bitrate = channels == 1 ? MonoBitRate : StereoBitRate;
        encoder.UseVBR = true;
        encoder.Complexity = Effort;
        // The encoder delays sound by its lookahead, so a decoder that drops both parts starts
        // exactly at frame 0 of the wave.
        var preSkip = WarmUpFrames + encoder.Lookahead;

        // Ogg Opus wants the head alone on the first page and the tags to end theirs before any
        // sound; both pages have position 0.
        _packets.Add(Head(channels, preSkip));
        WritePage(position: 0);
        _packets.Add(Tags(loop));
        WritePage(position: 0);

        var samples = new float[FramesPerPacket * channels];
        var packet = new byte[4000];
        var end = preSkip + (long)wave.FrameCount;
        for (var position = 0L; position < end;)
        {
            for (var i = 0; i < FramesPerPacket; i++)
            {
                var (left, right) = FrameAt(wave, loop, (int)(position + i) - WarmUpFrames);
                samples[i * channels] = left;
                // In stereo this is the slot after the left one; in mono it is the same slot,
                // which gets left again.
                samples[(i + 1) * channels - 1] = channels == 1 ? left : right;
            }

            // The range copies the bytes, which matters because the next round overwrites the
            // buffer.
            _packets.Add(packet[..encoder.Encode(samples, FramesPerPacket, packet, packet.Length)]);
            position += FramesPerPacket;
            if (_packets.Count == PacketsPerPage || position >= end)
                WritePage(Math.Min(position, end), isLast: position >= end);
        }

        return _file.ToArray();
    }

    /// <summary>
    /// Around a loop the sound goes on before its beginning and after its end, so that the seam cannot be heard.
    /// </summary>
    private static (float Left, float Right) FrameAt(Waveform wave, Loop? loop, int frame)
    {
        // With a loop from 1000 to 5000, frame 5001 becomes 1001. With one from 0 to 5000, frame
        // -1 becomes 4999; if the start is later, what lies before frame 0 is silent. End must be
        // above Start, as their difference is the divisor.
        if (loop is { } round)
        {
            if (frame >= round.End)
                frame = round.Start + (frame - round.End) % (round.End - round.Start);
            else if (frame < 0 && round.Start == 0)
                frame = round.End - 1 - (-frame - 1) % round.End;
        }

        return frame >= 0 && frame < wave.FrameCount ? (wave.Left[frame], wave.Right[frame]) : default;
    }

    private static byte[] Head(int channels, int preSkip)
    {
        // The last three bytes stay 0: no gain, and the plain mapping for one or two channels.
        var head = new byte[19];
        "OpusHead"u8.CopyTo(head);
        head[8] = 1;
        head[9] = (byte)channels;
        BinaryPrimitives.WriteUInt16LittleEndian(head.AsSpan(10), (ushort)preSkip);
        BinaryPrimitives.WriteInt32LittleEndian(head.AsSpan(12), Sound.FramesPerSecond);
        return head;
    }

    private static byte[] Tags(Loop? loop)
    {
        List<string> tags = [];
        if (loop is { } round)
            tags = [Tag("LOOP_START", round.Start), Tag("LOOP_END", round.End)];

        using var bytes = new MemoryStream();
        using var writer = new BinaryWriter(bytes);
        writer.Write("OpusTags"u8);
        WriteText("pelmora");
        writer.Write(tags.Count);
        tags.ForEach(WriteText);
        return bytes.ToArray();

        // Ogg tags want a four-byte length before the text, which BinaryWriter does not write for
        // a string.
        void WriteText(string text)
        {
            writer.Write(Encoding.UTF8.GetByteCount(text));
            writer.Write(Encoding.UTF8.GetBytes(text));
        }

        static string Tag(string name, int frame) =>
            string.Create(CultureInfo.InvariantCulture, $"{name}={frame / (double)Sound.FramesPerSecond:0.000000}");
    }

    private void WritePage(long position, bool isLast = false)
    {
        // A length below 255 ends a packet: 600 bytes give 255, 255, 90. So 510 bytes need 255,
        // 255, 0, or the next packet would be joined on.
        var lengths = _packets.SelectMany(packet => Enumerable.Repeat((byte)255, packet.Length / 255)
            .Append((byte)(packet.Length % 255))).ToArray();
        var page = new byte[27 + lengths.Length + _packets.Sum(packet => packet.Length)];
        "OggS"u8.CopyTo(page);
        // 2 marks the first page and 4 the last. This must read the page count before it is raised
        // below.
        page[5] = (byte)((_pageCount == 0 ? 2 : 0) | (isLast ? 4 : 0));
        BinaryPrimitives.WriteInt64LittleEndian(page.AsSpan(6), position);
        BinaryPrimitives.WriteInt32LittleEndian(page.AsSpan(14), 1);
        BinaryPrimitives.WriteInt32LittleEndian(page.AsSpan(18), _pageCount++);
        page[26] = (byte)lengths.Length;
        lengths.CopyTo(page, 27);
        var at = 27 + lengths.Length;
        foreach (var packet in _packets)
        {
            packet.CopyTo(page, at);
            at += packet.Length;
        }

        // The checksum covers the whole page with its own field still 0, so it must be written
        // last.
        var checksum = 0u;
        foreach (var part in page)
            checksum = checksum << 8 ^ Checksums[checksum >> 24 ^ part];
        BinaryPrimitives.WriteUInt32LittleEndian(page.AsSpan(22), checksum);
        _file.Write(page);
        _packets.Clear();
    }

    /// <summary>
    /// Remainders for each possible top byte, highest bit first, so that WritePage can take a byte
    /// per step. Entry 1 is shifted out at the eighth bit and gives 0x04c11db7.
    /// </summary>
    private static uint[] MakeChecksums()
    {
        var table = new uint[256];
        for (var i = 0u; i < 256; i++)
        {
            var value = i << 24;
            for (var bit = 0; bit < 8; bit++)
                value = value << 1 ^ ((value & 0x80000000) != 0 ? 0x04c11db7u : 0u);
            table[i] = value;
        }

        return table;
    }
}
