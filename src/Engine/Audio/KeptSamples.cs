namespace Pelmora.Engine.Audio;

/// <summary>The samples of a short sound. They are decoded when it is first played, and shared by all that play it.</summary>
internal sealed class KeptSamples
{
    private const float ToFloat = 1f / short.MaxValue;

    /// <summary>
    /// Most sounds of a scene are made ready and never played, so at first there is room for their beginning alone.
    /// </summary>
    private const int BeginningFrames = Sound.FramesPerSecond / 5;

    private readonly Lock _decodingLock = new();
    private readonly int _channels;
    private short[] _samples = [];
    private OpusFile? _file;
    private OpusFile.Decoding? _decoding;
    private long _framesReady;

    public KeptSamples(ReadOnlySpan<float> samples, int channels)
    {
        _channels = channels;
        FrameCount = samples.Length / channels;
        Append(samples);
    }

    public KeptSamples(OpusFile file)
    {
        _file = file;
        _channels = file.Channels;
        FrameCount = file.FrameCount;
    }

    private long FrameCount { get; }

    /// <summary>Decodes up to a frame, unless that has been done.</summary>
    public void Prepare(long upToFrame)
    {
        if (Volatile.Read(ref _framesReady) >= Math.Min(upToFrame, FrameCount))
            return;

        lock (_decodingLock)
        {
            while (_file != null && _framesReady < upToFrame)
            {
                _decoding ??= _file.DecodeFrom(0);
                var samples = _decoding.Next();
                if (samples.IsEmpty)
                    Volatile.Write(ref _framesReady, FrameCount);
                else
                    Append(samples);
                if (_framesReady >= FrameCount)
                    (_file, _decoding) = (null, null);
            }
        }
    }

    public bool TryCopy(long frame, Span<float> stereo)
    {
        if (Volatile.Read(ref _framesReady) < frame + stereo.Length / 2)
            return false;

        var from = (int)frame * _channels;
        for (var i = 0; i < stereo.Length; i += 2)
        {
            stereo[i] = _samples[from] * ToFloat;
            stereo[i + 1] = _samples[from + _channels - 1] * ToFloat;
            from += _channels;
        }

        return true;
    }

    public static short ToShort(float sample) => (short)MathF.Round(Math.Clamp(sample, -1, 1) * short.MaxValue);

    private void Append(ReadOnlySpan<float> samples)
    {
        var at = (int)_framesReady * _channels;
        var count = Math.Min(samples.Length, (int)FrameCount * _channels - at);
        if (at + count > _samples.Length)
            Array.Resize(ref _samples,
                (int)Math.Min(at + count > BeginningFrames * _channels ? FrameCount : BeginningFrames, FrameCount) * _channels);
        for (var i = 0; i < count; i++)
            _samples[at + i] = ToShort(samples[i]);
        Volatile.Write(ref _framesReady, _framesReady + count / _channels);
    }
}
