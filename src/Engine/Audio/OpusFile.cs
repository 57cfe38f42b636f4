using System.Buffers.Binary;
using System.Text;
using Concentus;
using Concentus.Structs;

namespace Pelmora.Engine.Audio;

/// <summary>The packets of an Opus sound, taken out of their Ogg file, and what the file says about itself.</summary>
internal sealed class OpusFile
{
    private const int PageHeaderLength = 27;
    // A decoder that starts in the middle needs 80 ms to sound right.
    private const int PacketsToWarmUp = 4;

    // Looking for another decoder on the computer would take longer than most sounds last.
    static OpusFile() => OpusCodecFactory.AttemptToUseNativeLibrary = false;

    private readonly byte[] _bytes;
    private readonly List<(int Start, int Length)> _packets = [];
    private readonly Dictionary<string, string> _tags = new(StringComparer.OrdinalIgnoreCase);
    private readonly int _preSkip;

    /// <summary>Throws <see cref="InvalidDataException"/> when this is no Opus file or a damaged one.</summary>
    public OpusFile(ReadOnlySpan<byte> file)
    {
        _bytes = new byte[file.Length];
        var lastFrame = Unpack(file);
        if (_packets.Count < 3 || !Packet(0).StartsWith("OpusHead"u8) || Packet(0).Length < 19
            || !Packet(1).StartsWith("OpusTags"u8))
            throw new InvalidDataException("this is no Opus sound.");

        Channels = Packet(0)[9];
        if (Channels is not (1 or 2))
            throw new InvalidDataException($"a sound has one or two channels, not {Channels}.");
        _preSkip = BinaryPrimitives.ReadUInt16LittleEndian(Packet(0)[10..]);
        ReadTags(Packet(1));
        _packets.RemoveRange(0, 2);
        FramesPerPacket = OpusPacketInfo.GetNumSamples(Packet(0), Sound.FramesPerSecond);
        FrameCount = Math.Min(lastFrame, (long)_packets.Count * FramesPerPacket) - _preSkip;
        if (FramesPerPacket <= 0 || FrameCount <= 0)
            throw new InvalidDataException("this sound has nothing to play.");
    }

    public int Channels { get; }
    public long FrameCount { get; }
    public int FramesPerPacket { get; }

    public double? Number(string tag) =>
        _tags.TryGetValue(tag, out var text)
        && double.TryParse(text, System.Globalization.CultureInfo.InvariantCulture, out var number) ? number : null;

    public bool Has(string tag) => _tags.ContainsKey(tag);

    /// <summary>Reads the sound from a frame on.</summary>
    public Decoding DecodeFrom(long frame) => new(this, frame);

    private ReadOnlySpan<byte> Packet(int index) => _bytes.AsSpan(_packets[index].Start, _packets[index].Length);

    /// <summary>Lays the packets one after another and gives the position that the last page ends at.</summary>
    private long Unpack(ReadOnlySpan<byte> file)
    {
        var (filled, start, lastFrame) = (0, 0, 0L);
        while (file.Length >= PageHeaderLength && file.StartsWith("OggS"u8))
        {
            var position = BinaryPrimitives.ReadInt64LittleEndian(file[6..]);
            var segmentCount = file[26];
            var from = PageHeaderLength + segmentCount;
            for (var i = 0; i < segmentCount && from <= file.Length; i++)
            {
                var length = file[PageHeaderLength + i];
                if (from + length > file.Length)
                    throw new InvalidDataException("this sound is cut off.");
                file.Slice(from, length).CopyTo(_bytes.AsSpan(filled));
                filled += length;
                from += length;
                if (length == 255)
                    continue;
                _packets.Add((start, filled - start));
                start = filled;
            }

            if (from > file.Length)
                throw new InvalidDataException("this sound is cut off.");
            if (position > 0)
                lastFrame = position;
            file = file[from..];
        }

        return file.IsEmpty ? lastFrame : throw new InvalidDataException("this is no Ogg file, or a damaged one.");
    }

    private void ReadTags(ReadOnlySpan<byte> packet)
    {
        var rest = packet[8..];
        Text(ref rest);
        if (rest.Length < 4)
            return;
        var count = BinaryPrimitives.ReadInt32LittleEndian(rest);
        rest = rest[4..];
        for (; count > 0 && rest.Length >= 4; count--)
        {
            if (Text(ref rest).Split('=', 2) is [var name, var value])
                _tags[name] = value;
        }

        static string Text(ref ReadOnlySpan<byte> rest)
        {
            var length = rest.Length < 4 ? 0 : BinaryPrimitives.ReadInt32LittleEndian(rest);
            if (length < 0 || length > rest.Length - 4)
                throw new InvalidDataException("this sound has damaged tags.");
            var text = Encoding.UTF8.GetString(rest.Slice(4, length));
            rest = rest[(4 + length)..];
            return text;
        }
    }

    /// <summary>One reading of the sound, front to back.</summary>
    public sealed class Decoding
    {
        private readonly OpusFile _file;
        private readonly IOpusDecoder _decoder;
        private readonly float[] _packet;
        private int _nextPacket;
        private int _framesToDrop;

        internal Decoding(OpusFile file, long frame)
        {
            _file = file;
            _decoder = OpusCodecFactory.CreateDecoder(Sound.FramesPerSecond, file.Channels);
            _packet = new float[file.FramesPerPacket * file.Channels];
            var position = frame + file._preSkip;
            _nextPacket = (int)Math.Max(0, position / file.FramesPerPacket - PacketsToWarmUp);
            _framesToDrop = (int)(position - (long)_nextPacket * file.FramesPerPacket);
        }

        /// <summary>
        /// The next samples, their channels taking turns; empty at the end. They are overwritten by the next call.
        /// </summary>
        public ReadOnlySpan<float> Next()
        {
            while (_nextPacket < _file._packets.Count)
            {
                int frames;
                try
                {
                    frames = _decoder.Decode(_file.Packet(_nextPacket++), _packet, _file.FramesPerPacket, false);
                }
                catch (OpusException)
                {
                    // One damaged packet is 20 ms of silence, not the end of the song.
                    _packet.AsSpan().Clear();
                    frames = _file.FramesPerPacket;
                }

                var dropped = Math.Min(_framesToDrop, frames);
                _framesToDrop -= dropped;
                if (dropped < frames)
                    return _packet.AsSpan(dropped * _file.Channels, (frames - dropped) * _file.Channels);
            }

            return [];
        }
    }
}
