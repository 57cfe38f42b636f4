using System.Text;
using Pelmora.ContentBuilder.Sounds;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.Videos;

/// <summary>All that is heard in a film: the voices, the sounds, and the music that makes room for the voices.</summary>
internal sealed class Soundtrack(Source source)
{
    /// <summary>Between the lines the music carries a film, so it is louder than in the game.</summary>
    private const float MusicVolume = 1.4f;
    private const float MusicUnderVoice = 0.45f;
    private const float DuckSeconds = 0.4f;
    private const float FadeSeconds = 1.2f;
    private const float HighestPeak = 0.95f;

    /// <summary>How loud a voice is when the mouth is wide open.</summary>
    private const float OpenMouthLevel = 0.16f;
    private const float MouthSeconds = 0.07f;

    private readonly List<(string Speaker, float Start, Waveform Wave)> _lines = [];
    private readonly List<(float Start, Waveform Wave, float Volume)> _sounds = [];
    private readonly Dictionary<string, Waveform[]> _takes = [];

    /// <summary>All that the mix is made of.</summary>
    private readonly List<string> _recipe = [];
    private Sound? _music;

    /// <summary>Where tools/speak puts a line, such as "Pink: Hello!".</summary>
    public static string RecordingOf(string film, string line) =>
        $"/speech/films/{film}/{BuildCache.HashOf(Encoding.UTF8.GetBytes(line))[..12]}.said.opus";

    /// <summary>Gives the seconds that the line takes.</summary>
    public float Say(string speaker, string line, float start)
    {
        var file = RecordingOf(source.Name, line);
        if (!File.Exists(source.Find(file)))
            throw new FormatException("this has not been recorded yet; run tools/speak");
        _lines.Add((speaker, start, WaveOf(Noted(new(Sound.Kind, line, file, source.Read(file))))));
        _recipe.Add($"say {start}");
        return (float)_lines[^1].Wave.Seconds;
    }

    /// <param name="seconds">it is played again and again, one take after another, until these are over</param>
    public void Play(string name, float start, float seconds = 0, float volume = 1)
    {
        if (!_takes.TryGetValue(name, out var takes))
            _takes[name] = takes =
                [.. Read(name.StartsWith('/') ? name + ".sound" : $"/video/sounds/Film_{name}.sound", new SoundBuilder())
                    .Select(WaveOf)];
        _recipe.Add($"play {start} {seconds} {volume} {name}");
        var at = start;
        do
        {
            var take = takes[_sounds.Count % takes.Length];
            _sounds.Add((at, take, volume));
            at += (float)take.Seconds;
        }
        while (at < start + seconds - 0.1f);
    }

    public void PlayMusic(string name) => _music = Sound.Read(Read($"/music/{name}.score", new MusicBuilder()).Single());

    /// <summary>From 0 to 1; none while the speaker is silent.</summary>
    public float? MouthOf(string speaker, float seconds)
    {
        foreach (var (_, start, wave) in _lines.Where(line => line.Speaker == speaker && seconds >= line.Start
            && seconds < line.Start + line.Wave.Seconds))
        {
            var samples = wave.Left.Skip(Waveform.FramesIn(seconds - start)).Take(Waveform.FramesIn(MouthSeconds));
            return MathF.Min(1,
                MathF.Sqrt(samples.Sum(sample => sample * sample) / Waveform.FramesIn(MouthSeconds)) / OpenMouthLevel);
        }

        return null;
    }

    /// <summary>As an Opus file; empty when there is nothing to hear.</summary>
    public byte[] Mix(float seconds)
    {
        if (_music == null && _lines.Count + _sounds.Count == 0)
            return [];
        return BuildCache.KeepPiece(typeof(Soundtrack), [$"{seconds}", .. _recipe], () => MixAnew(seconds));
    }

    private byte[] MixAnew(float seconds)
    {
        var mix = new Waveform(seconds);
        if (_music != null)
            AddMusic(mix, _music);
        foreach (var (start, wave, volume) in _sounds)
            mix.Add(wave, Waveform.FramesIn(start), volume);
        foreach (var (_, start, wave) in _lines)
            mix.Add(wave, Waveform.FramesIn(start), 1);
        mix.Soften(HighestPeak);
        return OpusWriter.Write(mix);
    }

    private static Waveform WaveOf(AssetFile file) => WaveOf(Sound.Read(file));

    private static Waveform WaveOf(Sound sound)
    {
        var samples = sound.Decode();
        var wave = new Waveform(samples.Length / 2);
        for (var i = 0; i < wave.FrameCount; i++)
            (wave.Left[i], wave.Right[i]) = (samples[2 * i], samples[2 * i + 1]);
        return wave;
    }

    private IEnumerable<AssetFile> Read(string file, IBuilder builder) =>
        source.ReadBuilt(file, builder).Where(asset => asset.Kind == Sound.Kind).Select(Noted);

    private AssetFile Noted(AssetFile sound)
    {
        _recipe.Add(BuildCache.HashOf(sound.Bytes.Span));
        return sound;
    }

    private void AddMusic(Waveform mix, Sound music)
    {
        var wave = WaveOf(music);
        var (loopStart, loopEnd) = (Waveform.FramesIn(music.LoopStart), Waveform.FramesIn(music.LoopEnd));
        for (var (i, next) = (0, 0); i < mix.FrameCount; i++, next = next + 1 < loopEnd ? next + 1 : loopStart)
        {
            var now = i / (float)Sound.FramesPerSecond;
            var fromVoice = float.MaxValue;
            foreach (var line in _lines)
                fromVoice = MathF.Min(fromVoice, MathF.Max(line.Start - now, now - line.Start - (float)line.Wave.Seconds));
            // Between two lines it stays low, or it would pump.
            var free = Math.Clamp(fromVoice / DuckSeconds - 1, 0, 1);
            var volume =
                MusicVolume * float.Lerp(MusicUnderVoice, 1, free) * MathF.Min(1, ((float)mix.Seconds - now) / FadeSeconds);
            (mix.Left[i], mix.Right[i]) = (wave.Left[next] * volume, wave.Right[next] * volume);
        }
    }
}
