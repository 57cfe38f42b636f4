/*
 * Rewrites a SoundFont with Vorbis samples as one with plain 16-bit samples. Unpack finds the
 * parts with Chunks, decodes the samples in parallel, corrects the sample headers inside the
 * loaded bytes and writes a new RIFF file from them. The headers must keep their old offsets until
 * every sample is decoded, since the decoding reads them.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;
using NVorbis;

namespace Pelmora.ContentBuilder.Sounds;

/// <summary>Unpacks a SoundFont whose samples are compressed into one that the synthesiser can read.</summary>
public static class SoundFontFile
{
    private const int SampleHeaderLength = 46;
    private const int SilenceAfterSample = 46;
    private const int CompressedFlag = 0x10;

    public static void Unpack(string packedPath, string path)
    {
        var file = File.ReadAllBytes(packedPath);
        var chunks = Chunks(file, 12, file.Length).ToDictionary(chunk => chunk.List);
        var samples = Chunks(file, chunks["sdta"].Start, chunks["sdta"].End).First(chunk => chunk.Name == "smpl");
        var headers = Chunks(file, chunks["pdta"].Start, chunks["pdta"].End).First(chunk => chunk.Name == "shdr");

        // The last header only marks the end.
        var count = (headers.End - headers.Start) / SampleHeaderLength - 1;
        var unpacked = new short[count][];
        Parallel.For(0, count, i =>
        {
            var header = file.AsSpan(headers.Start + i * SampleHeaderLength, SampleHeaderLength);
            // In the packed file these are byte offsets into the sample data, where each sample is
            // a Vorbis stream of its own.
            var (from, to) = (Number(header, 20), Number(header, 24));
            unpacked[i] = Decode(new MemoryStream(file, samples.Start + from, to - from));
        });

        // Counts 16-bit samples in the joined data, so each position depends on the lengths before
        // it: after a first sample of 1000, the second starts at 1046.
        var start = 0;
        for (var i = 0; i < count; i++)
        {
            var header = file.AsSpan(headers.Start + i * SampleHeaderLength, SampleHeaderLength);
            // The loop points were relative to the sample's own beginning; adding its start makes
            // them absolute.
            BinaryPrimitives.WriteInt32LittleEndian(header[28..], Number(header, 28) + start);
            BinaryPrimitives.WriteInt32LittleEndian(header[32..], Number(header, 32) + start);
            BinaryPrimitives.WriteInt32LittleEndian(header[20..], start);
            BinaryPrimitives.WriteInt32LittleEndian(header[24..], start + unpacked[i].Length);
            header[44] &= unchecked((byte)~CompressedFlag);
            start += unpacked[i].Length + SilenceAfterSample;
        }

        using var writer = new BinaryWriter(File.Create(path));
        // Start lies behind the list's name, length and type, so going back 12 bytes copies those
        // too.
        var info = file.AsSpan(chunks["INFO"].Start - 12, chunks["INFO"].End - chunks["INFO"].Start + 12);
        var notes = file.AsSpan(chunks["pdta"].Start - 12, chunks["pdta"].End - chunks["pdta"].Start + 12);
        var sampleLength = start * sizeof(short);
        writer.Write("RIFF"u8);
        // 4 is for "sfbk", 20 for the names, lengths and type that stand before the samples.
        writer.Write(4 + info.Length + 20 + sampleLength + notes.Length);
        writer.Write("sfbk"u8);
        writer.Write(info);
        writer.Write("LIST"u8);
        writer.Write(12 + sampleLength);
        writer.Write("sdtasmpl"u8);
        writer.Write(sampleLength);
        var silence = new byte[SilenceAfterSample * sizeof(short)];
        foreach (var sample in unpacked)
        {
            writer.Write(MemoryMarshal.AsBytes(sample.AsSpan()));
            writer.Write(silence);
        }

        writer.Write(notes);
    }

    private static short[] Decode(Stream stream)
    {
        using var vorbis = new VorbisReader(stream);
        // Asked for more than there is, the reader never comes back from some of the samples.
        var buffer = new float[vorbis.TotalSamples];
        var filled = 0;
        while (filled < buffer.Length && vorbis.ReadSamples(buffer, filled, buffer.Length - filled) is > 0 and var read)
            filled += read;
        return [.. buffer.Select(sample => (short)Math.Round(Math.Clamp(sample, -1, 1) * short.MaxValue))];
    }

    private static IEnumerable<(string Name, string List, int Start, int End)> Chunks(byte[] file, int at, int end)
    {
        while (at + 8 <= end)
        {
            var name = Text(file, at);
            var length = Number(file, at + 4);
            // A list's length also counts its four-letter type, so the contents start 12 bytes in
            // but end at 8 plus the length.
            yield return name == "LIST"
                ? (name, Text(file, at + 8), at + 12, at + 8 + length)
                : (name, "", at + 8, at + 8 + length);
            // Chunks are padded to an even length: one of 5 bytes takes 8 + 5 + 1 = 14.
            at += 8 + length + length % 2;
        }
    }

    private static string Text(byte[] file, int at) => System.Text.Encoding.ASCII.GetString(file, at, 4);
    private static int Number(ReadOnlySpan<byte> bytes, int at) => BinaryPrimitives.ReadInt32LittleEndian(bytes[at..]);
}
