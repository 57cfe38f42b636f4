using Pelmora.Engine.Audio;

namespace Pelmora.ContentBuilder.Sounds;

/// <summary>A sound in the making: left and right samples at the game's rate.</summary>
public sealed class Waveform(int frameCount)
{
    public Waveform(double seconds) : this(FramesIn(seconds)) { }

    public float[] Left { get; private init; } = new float[frameCount];
    public float[] Right { get; private init; } = new float[frameCount];
    public int FrameCount => Left.Length;
    public double Seconds => FrameCount / (double)Sound.FramesPerSecond;

    /// <summary>Both ears hear the same, so one channel is enough.</summary>
    public bool IsMono => Left.AsSpan().SequenceEqual(Right);

    public static int FramesIn(double seconds) => (int)Math.Round(seconds * Sound.FramesPerSecond);

    public float Peak
    {
        get
        {
            var peak = 0f;
            for (var i = 0; i < FrameCount; i++)
                peak = Math.Max(peak, Math.Max(Math.Abs(Left[i]), Math.Abs(Right[i])));
            return peak;
        }
    }

    /// <summary>Adds another sound; what reaches beyond this one's end is cut off.</summary>
    public void Add(Waveform other, int atFrame = 0, float volume = 1)
    {
        for (var i = Math.Max(0, -atFrame); i < other.FrameCount && atFrame + i < FrameCount; i++)
        {
            Left[atFrame + i] += other.Left[i] * volume;
            Right[atFrame + i] += other.Right[i] * volume;
        }
    }

    public void Scale(float volume)
    {
        for (var i = 0; i < FrameCount; i++)
        {
            Left[i] *= volume;
            Right[i] *= volume;
        }
    }

    /// <summary>Sends both ears through a filter of their own.</summary>
    public void Pass(Func<Filter> makeFilter)
    {
        foreach (var ear in new[] { Left, Right })
        {
            var filter = makeFilter();
            for (var i = 0; i < ear.Length; i++)
                ear[i] = filter.Next(ear[i]);
        }
    }

    /// <summary>Rounds off the few peaks that would rise above a height.</summary>
    public void Soften(float highest)
    {
        var knee = highest * 0.7f;
        foreach (var ear in new[] { Left, Right })
        {
            for (var i = 0; i < ear.Length; i++)
            {
                var over = (Math.Abs(ear[i]) - knee) / (highest - knee);
                if (over > 0)
                    ear[i] = MathF.CopySign(knee + (highest - knee) * MathF.Tanh(over), ear[i]);
            }
        }
    }

    public Waveform Part(int fromFrame, int toFrame) =>
        new(0) { Left = Left[fromFrame..toFrame], Right = Right[fromFrame..toFrame] };

    /// <summary>Played faster, and so higher, by a ratio.</summary>
    public Waveform Resampled(float ratio)
    {
        if (ratio == 1)
            return this;
        var resampled = new Waveform((int)((FrameCount - 1) / ratio));
        for (var i = 0; i < resampled.FrameCount; i++)
        {
            var at = i * (double)ratio;
            var (frame, part) = ((int)at, (float)(at - (int)at));
            resampled.Left[i] = Left[frame] + (Left[frame + 1] - Left[frame]) * part;
            resampled.Right[i] = Right[frame] + (Right[frame + 1] - Right[frame]) * part;
        }

        return resampled;
    }

    /// <summary>Lays everything behind a length over the beginning, so that the rest goes round without a seam.</summary>
    public Waveform WrappedAt(int length)
    {
        var wrapped = new Waveform(length);
        for (var i = 0; i < FrameCount; i++)
        {
            wrapped.Left[i % length] += Left[i];
            wrapped.Right[i % length] += Right[i];
        }

        return wrapped;
    }

    /// <summary>Cuts off the silence at the end, with a last short fade.</summary>
    public Waveform Trimmed()
    {
        var quiet = Peak * 0.001f;
        var end = FrameCount;
        while (end > 1 && Math.Abs(Left[end - 1]) <= quiet && Math.Abs(Right[end - 1]) <= quiet)
            end--;
        var trimmed = Part(0, end);
        var fade = Math.Min(end, FramesIn(0.005));
        for (var i = 0; i < fade; i++)
        {
            trimmed.Left[end - 1 - i] *= i / (float)fade;
            trimmed.Right[end - 1 - i] *= i / (float)fade;
        }

        return trimmed;
    }
}
