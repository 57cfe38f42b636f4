namespace Pelmora.Engine.Video;

/// <summary>Unpacks the pictures of a film, always one ahead on another thread.</summary>
internal sealed class VideoFrames(VideoFile film) : IDisposable
{
    private readonly VideoPainter _painter = new(film);
    private byte[] _shown = new byte[film.Width * film.Height * 4];
    private byte[] _next = new byte[film.Width * film.Height * 4];
    private Task? _unpacking;
    private int _nextFrame = -1;

    /// <summary>
    /// r, g, b, a bytes, bottom row first, until the next call. Throws <see cref="InvalidDataException"/> for a damaged one.
    /// </summary>
    public ReadOnlySpan<byte> Unpack(int frame)
    {
        if (_nextFrame != frame)
            Begin(frame);
        try
        {
            _unpacking!.GetAwaiter().GetResult();
        }
        finally
        {
            _nextFrame = -1;
        }

        (_shown, _next) = (_next, _shown);
        var next = frame + 1;
        while (next < film.FrameCount && film.FirstSame(next) == frame)
            next++;
        if (next < film.FrameCount)
            Begin(next);
        return _shown;
    }

    /// <summary>Lets the other thread finish, before the film is closed.</summary>
    public void Dispose()
    {
        Stop();
        _painter.Dispose();
    }

    private void Stop()
    {
        try
        {
            _unpacking?.Wait();
        }
        catch (AggregateException)
        {
            // A damaged picture that nobody will look at any more.
        }
    }

    private void Begin(int frame)
    {
        Stop();
        _nextFrame = frame;
        _unpacking = Task.Run(() => Unpack(frame, _next));
    }

    private void Unpack(int frame, byte[] pixels)
    {
        var picture = _painter.Paint(frame);
        var stride = film.Width * 4;
        for (var row = 0; row < film.Height; row++)
            picture.Slice(row * stride, stride).CopyTo(pixels.AsSpan((film.Height - 1 - row) * stride));
    }
}
