using System.Runtime.InteropServices;
using System.Text;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Audio;

/// <summary>A sound that could be heard, and when it began on the mixer's clock.</summary>
public readonly record struct HeardSound(string Name, double Seconds);

/// <summary>
/// Listens to a game without a sound device, from the moment it is first asked for: what was played, and how it sounded.
/// </summary>
public sealed class SoundRecorder
{
    private readonly List<HeardSound> _heard = [];
    private readonly List<float> _samples = [];

    /// <summary>Voices are used again and again: here is which use of each was heard last.</summary>
    private readonly Dictionary<Voice, int> _lastUses = [];

    public SoundRecorder() => App.Current.Get<Mixer>().Recorder = this;

    /// <summary>In the order in which they began. Muted sounds are not among them.</summary>
    public IReadOnlyList<HeardSound> Heard => _heard;

    /// <summary>Switched off, only the names are kept; a minute of the mix takes 23 MB.</summary>
    public bool KeepsMix { get; set; } = true;

    /// <summary>The mix since the last <see cref="ClearMix"/>: left and right take turns.</summary>
    public ReadOnlySpan<float> Samples => CollectionsMarshal.AsSpan(_samples);

    public void ClearHeard() => _heard.Clear();
    public void ClearMix() => _samples.Clear();

    /// <summary>Writes the mix as a 16-bit WAV file.</summary>
    public void WriteWave(string path)
    {
        const short channels = 2, bytesPerSample = 2, bytesPerFrame = channels * bytesPerSample, plainSamples = 1;
        const int lengthOfHeader = 44, lengthOfFormat = 16;
        var length = _samples.Count * bytesPerSample;
        using var writer = new BinaryWriter(File.Create(path), Encoding.ASCII);
        writer.Write("RIFF"u8);
        writer.Write(lengthOfHeader - 8 + length);
        writer.Write("WAVEfmt "u8);
        writer.Write(lengthOfFormat);
        writer.Write(plainSamples);
        writer.Write(channels);
        writer.Write(Sound.FramesPerSecond);
        writer.Write(Sound.FramesPerSecond * bytesPerFrame);
        writer.Write(bytesPerFrame);
        writer.Write((short)(bytesPerSample * 8));
        writer.Write("data"u8);
        writer.Write(length);
        foreach (var sample in _samples)
            writer.Write(KeptSamples.ToShort(sample));
    }

    internal void Hear(IReadOnlyList<Voice> voices, ReadOnlySpan<float> mix)
    {
        if (KeepsMix)
            _samples.AddRange(mix);
        var before = _heard.Count;
        for (var i = 0; i < voices.Count; i++)
        {
            var voice = voices[i];
            if (voice.IsFree || !voice.WasHeard || _lastUses.GetValueOrDefault(voice, -1) == voice.Use)
                continue;
            _lastUses[voice] = voice.Use;
            _heard.Add(new(voice.Name, voice.StartsAt / (double)Sound.FramesPerSecond));
        }

        if (_heard.Count > before + 1)
            _heard.Sort(before, _heard.Count - before,
                Comparer<HeardSound>.Create((one, other) => one.Seconds.CompareTo(other.Seconds)));
    }
}
