using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Pelmora.Engine.Video;

/// <summary>
/// A film: a mark, its frames, its cels, the sound as Opus, and at the end how long each of them is. So it can be written while
/// it is made, and any frame is found at once. A frame is a JPEG, or says where cels lie, as in a cartoon studio: there a
/// picture that moves about for a minute is stored once.
/// </summary>
public sealed class VideoFile : IDisposable
{
    /// <summary>
    /// Where films lie in the content folder. They are in no bundle, since they are read bit by bit while they play.
    /// </summary>
    public const string Folder = "Videos";

    internal const int LongestSide = 4096;

    internal static ReadOnlySpan<byte> Mark => "PELFILM2"u8;

    private readonly SafeFileHandle? _file;
    private readonly ReadOnlyMemory<byte> _bytes;
    private readonly long[] _offsets;

    private VideoFile(SafeFileHandle? file, ReadOnlyMemory<byte> bytes, string name)
    {
        (_file, _bytes) = (file, bytes);
        var length = file == null ? bytes.Length : RandomAccess.GetLength(file);
        var end = length < Ending.Size ? default : MemoryMarshal.Read<Ending>(Read(length - Ending.Size, Ending.Size).Span);
        if (!end.HasMark)
            throw new InvalidDataException($"{name} is no film, or cut off.");
        var partCount = (long)end.FrameCount + end.CelCount;
        if (end.FrameCount <= 0 || end.CelCount < 0 || end.SoundLength < 0 || end.Width is <= 0 or > LongestSide
            || end.Height is <= 0 or > LongestSide
            || !(end.FramesPerSecond is > 0 and < 1000) || Math.Min(length - Ending.Size, int.MaxValue) < partCount * 4)
            throw new InvalidDataException($"{name} is a damaged film.");

        (Width, Height, FramesPerSecond, FrameCount) = (end.Width, end.Height, end.FramesPerSecond, end.FrameCount);
        var index = length - Ending.Size - partCount * 4;
        var lengths = MemoryMarshal.Cast<byte, uint>(Read(index, (int)partCount * 4).Span);
        _offsets = new long[partCount + 1];
        _offsets[0] = Mark.Length;
        for (var i = 0; i < lengths.Length; i++)
            _offsets[i + 1] = _offsets[i] + lengths[i];
        if (_offsets[^1] + end.SoundLength != index)
            throw new InvalidDataException($"{name} is a damaged film.");
        Sound = end.SoundLength == 0 ? default : Read(_offsets[^1], end.SoundLength);
    }

    public int Width { get; }
    public int Height { get; }
    public double FramesPerSecond { get; }
    public int FrameCount { get; }
    public double Seconds => FrameCount / FramesPerSecond;

    /// <summary>An Ogg file with Opus; empty when the film is silent.</summary>
    public ReadOnlyMemory<byte> Sound { get; }

    public static VideoFile Read(ReadOnlyMemory<byte> bytes, string name) => new(null, bytes, name);

    /// <summary>
    /// Reads a film from the disk, picture by picture. Throws <see cref="InvalidDataException"/> when it is none.
    /// </summary>
    /// <param name="isTemporary">Deletes the file when nobody watches any more.</param>
    public static VideoFile Open(string path, bool isTemporary = false)
    {
        // A film may be deleted while it is being watched.
        const FileShare Others = FileShare.Read | FileShare.Delete;
        var file = File.OpenHandle(path, share: Others, options: isTemporary ? FileOptions.DeleteOnClose : FileOptions.None);
        try
        {
            return new(file, default, path);
        }
        catch (InvalidDataException)
        {
            file.Dispose();
            throw;
        }
    }

    /// <summary>May be called from any thread, like <see cref="ReadCel"/>.</summary>
    internal ReadOnlyMemory<byte> ReadFrame(int frame) => ReadPart(FirstSame(frame));

    internal ReadOnlyMemory<byte> ReadCel(int cel) =>
        cel >= 0 && cel < _offsets.Length - 1 - FrameCount
            ? ReadPart(FrameCount + cel)
            : throw new InvalidDataException($"The film has no cel {cel}.");

    /// <summary>The frame in which a picture is first seen that stands still for a while.</summary>
    internal int FirstSame(int frame)
    {
        while (frame > 0 && _offsets[frame + 1] == _offsets[frame])
            frame--;
        return frame;
    }

    public void Dispose() => _file?.Dispose();

    private ReadOnlyMemory<byte> ReadPart(int part) => Read(_offsets[part], (int)(_offsets[part + 1] - _offsets[part]));

    private ReadOnlyMemory<byte> Read(long offset, int length)
    {
        if (_file == null)
            return _bytes.Slice((int)offset, length);
        var bytes = new byte[length];
        return RandomAccess.Read(_file, bytes, offset) == length ? bytes : throw new InvalidDataException("The film is cut off.");
    }

    /// <summary>The last bytes of a film.</summary>
    [StructLayout(LayoutKind.Sequential, Pack = 4)]
    internal struct Ending
    {
        public const int Size = 36;

        public double FramesPerSecond;
        public int Width;
        public int Height;
        public int FrameCount;
        public int CelCount;
        public int SoundLength;
        public long Mark;

        public readonly bool HasMark => Mark == BitConverter.ToInt64(VideoFile.Mark);
    }
}
