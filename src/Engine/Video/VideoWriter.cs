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
    private readonly List<byte[]> _cels = [];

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

    /// <summary>A frame that is made of cels, from back to front.</summary>
    public void Add(ReadOnlySpan<PlacedCel> cels) => Add([.. PlacedCel.Mark, .. MemoryMarshal.AsBytes(cels)]);

    /// <summary>A picture that frames can place, as PNG or WebP; gives its number.</summary>
    public int AddCel(byte[] picture)
    {
        _cels.Add(picture);
        return _cels.Count - 1;
    }

    /// <summary>The picture before stays for another frame.</summary>
    public void AddSame() => _lengths.Add(0);

    /// <param name="opus">An Ogg file with Opus; empty for a silent film.</param>
    public void Finish(ReadOnlySpan<byte> opus)
    {
        var frameCount = _lengths.Count;
        foreach (var cel in _cels)
            Add(cel);
        _output.Write(opus);
        _output.Write(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(_lengths)));
        var end = new VideoFile.Ending
        {
            FramesPerSecond = _framesPerSecond,
            Width = _width,
            Height = _height,
            FrameCount = frameCount,
            CelCount = _cels.Count,
            SoundLength = opus.Length,
            Mark = BitConverter.ToInt64(VideoFile.Mark),
        };
        _output.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<VideoFile.Ending>(in end)));
        _output.Flush();
    }
}
