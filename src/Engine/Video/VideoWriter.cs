using System.Runtime.InteropServices;

namespace Pelmora.Engine.Video;

/// <summary>Writes a film picture by picture; nothing can be read of it before <see cref="Finish"/>.</summary>
public sealed class VideoWriter(Stream output, int width, int height, double framesPerSecond)
{
    private readonly List<uint> _lengths = [];

    public void Add(ReadOnlySpan<byte> jpeg)
    {
        output.Write(jpeg);
        _lengths.Add((uint)jpeg.Length);
    }

    /// <param name="opus">An Ogg file with Opus; empty for a silent film.</param>
    public void Finish(ReadOnlySpan<byte> opus)
    {
        output.Write(opus);
        output.Write(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(_lengths)));
        var end = new VideoFile.Ending
        {
            FramesPerSecond = framesPerSecond,
            Width = width,
            Height = height,
            FrameCount = _lengths.Count,
            SoundLength = opus.Length,
            Mark = BitConverter.ToInt64(VideoFile.Mark),
        };
        output.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<VideoFile.Ending>(in end)));
        output.Flush();
    }
}
