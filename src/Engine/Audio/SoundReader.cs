namespace Pelmora.Engine.Audio;

/// <summary>
/// Hands the samples of one playing sound to the mixer. Decoding happens in <see cref="Prepare"/>, ahead of the mixing and
/// on another thread, so that the mixing never waits and makes no garbage.
/// </summary>
internal abstract class SoundReader(Sound sound)
{
    protected Sound Sound { get; } = sound;

    /// <summary>Whether it goes back at the loop's end; it may change while it plays.</summary>
    public volatile bool Loops;

    /// <summary>Makes sure that the next part of the sound is ready to be mixed.</summary>
    public abstract void Prepare(int frames);

    /// <summary>
    /// Fills the span with left and right samples, and silence after the end. False when they are not ready yet.
    /// </summary>
    public abstract bool TryRead(Span<float> stereo);
}

/// <summary>Reads a sound whose samples stay in memory.</summary>
internal sealed class KeptReader : SoundReader
{
    private readonly KeptSamples _samples;
    private long _next;

    public KeptReader(Sound sound, KeptSamples samples, long frame, bool loops) : base(sound) =>
        (_samples, _next, Loops) = (samples, frame, loops);

    public override void Prepare(int frames) => _samples.Prepare(Volatile.Read(ref _next) + frames);

    public override bool TryRead(Span<float> stereo)
    {
        var next = _next;
        while (!stereo.IsEmpty)
        {
            if (Loops && next >= Sound.LoopEndFrame)
                next = Sound.LoopStartFrame;
            var end = Loops ? Sound.LoopEndFrame : Sound.FrameCount;
            var count = (int)Math.Min(stereo.Length / 2, end - next);
            if (count <= 0)
            {
                stereo.Clear();
                break;
            }

            if (!_samples.TryCopy(next, stereo[..(count * 2)]))
                return false;
            stereo = stereo[(count * 2)..];
            next += count;
        }

        Volatile.Write(ref _next, next);
        return true;
    }
}

/// <summary>Decodes a long sound while it plays, about a second ahead.</summary>
internal sealed class StreamedReader : SoundReader
{
    private const int Capacity = 1 << 16;
    private const float ToFloat = 1f / short.MaxValue;

    private readonly OpusFile _file;
    private readonly short[] _ring = new short[Capacity * 2];
    private OpusFile.Decoding _decoding;
    private long _frameToDecode;
    private long _written;
    private long _read;
    private volatile bool _hasEnded;

    public StreamedReader(Sound sound, OpusFile file, long frame, bool loops) : base(sound)
    {
        (_file, _frameToDecode, Loops) = (file, frame, loops);
        _decoding = file.DecodeFrom(frame);
    }

    public override void Prepare(int frames)
    {
        var wanted = Math.Min(frames, Capacity - _file.FramesPerPacket);
        while (!_hasEnded && _written - Volatile.Read(ref _read) < wanted)
        {
            var end = Loops ? Sound.LoopEndFrame : Sound.FrameCount;
            var samples = _decoding.Next();
            var count = (int)Math.Min(samples.Length / _file.Channels, end - _frameToDecode);
            Write(samples, count);
            _frameToDecode += count;
            if (_frameToDecode < end && !samples.IsEmpty)
                continue;

            if (Loops)
                (_frameToDecode, _decoding) = (Sound.LoopStartFrame, _file.DecodeFrom(Sound.LoopStartFrame));
            else
                _hasEnded = true;
        }
    }

    public override bool TryRead(Span<float> stereo)
    {
        // The order matters: what was written before the end was announced is seen below.
        var hasEnded = _hasEnded;
        var ready = (int)(Volatile.Read(ref _written) - _read) * 2;
        if (ready < stereo.Length)
        {
            if (!hasEnded)
                return false;
            stereo[ready..].Clear();
            stereo = stereo[..ready];
        }

        var from = (int)(_read % Capacity) * 2;
        for (var i = 0; i < stereo.Length; i++)
            stereo[i] = _ring[(from + i) & (Capacity * 2 - 1)] * ToFloat;
        Volatile.Write(ref _read, _read + stereo.Length / 2);
        return true;
    }

    private void Write(ReadOnlySpan<float> samples, int count)
    {
        var right = _file.Channels - 1;
        var at = (int)(_written % Capacity);
        for (var i = 0; i < count; i++)
        {
            _ring[at * 2] = KeptSamples.ToShort(samples[i * _file.Channels]);
            _ring[at * 2 + 1] = KeptSamples.ToShort(samples[i * _file.Channels + right]);
            at = (at + 1) & (Capacity - 1);
        }

        Volatile.Write(ref _written, _written + count);
    }
}

/// <summary>Stands in for a sound whose file cannot be read any more; the log tells why.</summary>
internal sealed class SilentReader(Sound sound) : SoundReader(sound)
{
    public override void Prepare(int frames) { }

    public override bool TryRead(Span<float> stereo)
    {
        stereo.Clear();
        return true;
    }
}
