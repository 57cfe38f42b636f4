using Pelmora.Engine.Audio;
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.Sounds;

/// <summary>Plays scores into endless music.</summary>
public sealed class MusicBuilder : IBuilder
{
    private const float HighestPeak = 0.95f;

    // The piece begins without an echo of its end; by this time the echo would have faded, and the loop can close here.
    private const double LoopStartSeconds = 3;

    public IReadOnlyList<string> Endings => [".score"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        var score = Score.Parse(source);
        var (wave, loop) = Play(score);
        yield return source.Asset(Sound.Kind, OpusWriter.Write(wave, loop));
        yield return new SoundItem([source.Name], score.Level, Loops: true).ToAsset(source);
    }

    public static (Waveform Wave, Loop Loop) Play(Score score)
    {
        var arranger = new Arranger(score);
        var parts = arranger.Arrange().Select(part => part with
        {
            Notes = [.. part.Notes, .. part.Notes.Where(note => note.Start < LoopStartSeconds)
                .Select(note => note with { Start = note.Start + arranger.Seconds })],
        });
        var start = Waveform.FramesIn(LoopStartSeconds);
        var end = start + Waveform.FramesIn(arranger.Seconds);
        var wave = Orchestra.Play([.. parts]).Part(0, end);
        // The pack's instruments are recorded from afar, and small loudspeakers swallow what is left of their brightness.
        wave.Pass(() => Filter.HighShelf(2200, 4));
        // What the game plays at a lower level is recorded louder, so that all music is heard alike.
        wave.Scale((float)Math.Pow(10, (Loudness.Music - Loudness.Average(wave)) / 20) / score.Level);
        wave.Soften(HighestPeak);
        return (wave, new(start, end));
    }
}
