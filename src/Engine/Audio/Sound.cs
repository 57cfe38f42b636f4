using Pelmora.Engine.Content;

namespace Pelmora.Engine.Audio;

/// <summary>Something that can be heard: an effect, a spoken line or a piece of music.</summary>
public sealed class Sound : IAsset<Sound>
{
    public const int FramesPerSecond = 48_000;

    /// <summary>
    /// Longer ones are decoded while they play. Kept in memory, the hum of a place would take a megabyte or two.
    /// </summary>
    private const double LongestKeptSeconds = 4;

    private readonly AssetFile? _file;
    private readonly KeptSamples? _kept;

    /// <summary>A sound made while the game runs; with two channels their samples take turns.</summary>
    public Sound(string name, ReadOnlySpan<float> samples, int channels = 1)
    {
        Name = name;
        FrameCount = samples.Length / channels;
        LoopEndFrame = FrameCount;
        _kept = new KeptSamples(samples, channels);
    }

    private Sound(AssetFile file)
    {
        var opus = new OpusFile(file.Bytes.Span);
        Name = file.Name;
        FrameCount = opus.FrameCount;
        IsSpeech = opus.Has("TITLE");
        LoopStartFrame = Math.Clamp((long)Math.Round((opus.Number("LOOP_START") ?? 0) * FramesPerSecond), 0, FrameCount - 1);
        LoopEndFrame =
            Math.Clamp((long)Math.Round((opus.Number("LOOP_END") ?? Seconds) * FramesPerSecond), LoopStartFrame + 1, FrameCount);
        if (Seconds <= LongestKeptSeconds)
            _kept = new KeptSamples(opus);
        else
            _file = file.LeaveInBundle();
    }

    public static string Kind => "sound";

    public string Name { get; }
    public double Seconds => FrameCount / (double)FramesPerSecond;

    /// <summary>Where a looping source goes on after <see cref="LoopEnd"/>, in seconds.</summary>
    public double LoopStart => LoopStartFrame / (double)FramesPerSecond;
    public double LoopEnd => LoopEndFrame / (double)FramesPerSecond;

    /// <summary>Somebody says something. The title of such a recording is its words; no other sound has one.</summary>
    public bool IsSpeech { get; }

    internal long FrameCount { get; }
    internal long LoopStartFrame { get; }
    internal long LoopEndFrame { get; }

    public static Sound Read(AssetFile file) => new(file);

    /// <summary>Decodes the beginning beside the game, so that the sound can start at once.</summary>
    public void Prepare()
    {
        if (_kept != null)
            Task.Run(() => _kept.Prepare(FramesPerSecond / 10));
    }

    /// <summary>All samples at once, left and right taking turns, for whoever mixes them into another sound.</summary>
    public float[] Decode()
    {
        const int FramesAtOnce = 4096;
        var samples = new float[FrameCount * 2];
        var reader = Open(0, loops: false);
        for (var done = 0; done < samples.Length; done += FramesAtOnce * 2)
        {
            reader.Prepare(FramesAtOnce);
            reader.TryRead(samples.AsSpan(done, Math.Min(FramesAtOnce * 2, samples.Length - done)));
        }

        return samples;
    }

    public override string ToString() => Name;

    /// <summary>Short sounds are decoded once and kept, long ones are read from their file again for every reader.</summary>
    internal SoundReader Open(long frame, bool loops)
    {
        if (_kept != null)
            return new KeptReader(this, _kept, frame, loops);
        return _file!.Bytes is { IsEmpty: false } bytes
            ? new StreamedReader(this, new OpusFile(bytes.Span), frame, loops)
            : new SilentReader(this);
    }
}
