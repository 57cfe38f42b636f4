using System.Runtime.InteropServices;

namespace Pelmora.Engine.Video;

/// <summary>Writes a film picture by picture; nothing can be read of it before <see cref="Finish"/>.</summary>
public sealed class VideoWriter
{
    private readonly Stream _output;
    private readonly int _width;
    private readonly int _height;
    private readonly double _framesPerSecond;
    private readonly List<uint> _lengths = [];

    public VideoWriter(Stream output, int width, int height, double framesPerSecond)
    {
        (_output, _width, _height, _framesPerSecond) = (output, width, height, framesPerSecond);
        output.Write(VideoFile.Mark);
    }

    public void Add(ReadOnlySpan<byte> jpeg)
    {
        _output.Write(jpeg);
        _lengths.Add((uint)jpeg.Length);
    }

    /// <summary>The picture before stays for another frame.</summary>
    public void AddSame() => _lengths.Add(0);

    /// <param name="opus">An Ogg file with Opus; empty for a silent film.</param>
    public void Finish(ReadOnlySpan<byte> opus)
    {
        _output.Write(opus);
        _output.Write(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(_lengths)));
        var end = new VideoFile.Ending
        {
            FramesPerSecond = _framesPerSecond,
            Width = _width,
            Height = _height,
            FrameCount = _lengths.Count,
            SoundLength = opus.Length,
            Mark = BitConverter.ToInt64(VideoFile.Mark),
        };
        _output.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<VideoFile.Ending>(in end)));
        _output.Flush();
    }
}
