/*
 * Checks the songs of the content folder and the notation they are written in. One test goes
 * through the scores found on disk and looks for wrong lengths and clashing notes in what Arranger
 * makes of them. The others write small scores into a Workshop: two listen to the built sound, and
 * one compares the arranged notes as text, which Played puts together.
 */
using System.Text.Json.Nodes;
using Pelmora.ContentBuilder.Sounds;
using Pelmora.Engine.Audio;

namespace Pelmora.ContentBuilder.Tests.Sounds;

public sealed class MusicTests
{
    private static readonly string ContentFolder = Path.Combine(Repository.Folder, "content");

    /// <summary>
    /// A new .score file under the music folder becomes a test case by itself. Its path is kept
    /// relative to the content folder because Source takes the two apart.
    /// </summary>
    private static IEnumerable<TestCaseData> Scores => Directory
        .EnumerateFiles(Path.Combine(ContentFolder, "music"), "*.score", SearchOption.AllDirectories)
        .Select(path => new TestCaseData(Path.GetRelativePath(ContentFolder, path))
            .SetArgDisplayNames(Path.GetFileNameWithoutExtension(path)));

    [TestCaseSource(nameof(Scores))]
    public void SongIsLongEnoughAndInHarmony(string path)
    {
        var score = Score.Parse(
            new(ContentFolder, path, Path.GetFileNameWithoutExtension(path), ".score", new Dictionary<string, string>()));
        var arranger = new Arranger(score);
        // The kit is left out because its keys choose drums, not pitches, and would be reported as
        // clashes.
        var notes = arranger.Arrange().Where(part => part.Instrument != score.Kit).SelectMany(part => part.Notes).ToArray();

        // The instruments of the pets' band play together, so each has a loop of exactly 32 beats.
        var isInBand = Path.GetFileName(path).StartsWith("Band_", StringComparison.Ordinal);
        // At 184 beats a minute, 32 beats last 10.43 seconds; other songs must run for 40 to 90
        // seconds.
        Assert.That(arranger.Seconds, isInBand ? Is.EqualTo(32 * 60 / 184.0).Within(0.001) : Is.InRange(40, 90));
        var clashes = new List<string>();
        for (var eighth =
            0; eighth < arranger.Harmony.EighthCount; eighth += score.EighthsPerBeat * (score.BeatsPerBar == 3 ? 3 : 2))
        {
            var chord = arranger.Harmony.At(eighth);
            // The moment lies 0.03 seconds after the beat, and a note counts only if it sounds for
            // more than 0.05 seconds beyond it. Notes that are just fading out or merely touched
            // are thus passed over.
            var time = arranger.TimeOf(eighth) + 0.03;
            var strange = notes.Where(note => note.Start <= time && note.Start + note.Seconds > time + 0.05)
                .Select(note => note.Key).Distinct().ToArray();
            // Two keys clash when they are a semitone apart, give or take octaves: 60 against 71
            // leaves 11, 60 against 73 leaves 1. The pair is allowed when both belong to the
            // chord, as C and B do in a major seventh.
            clashes.AddRange(
                from low in strange
                from high in strange
                where high > low && (high - low) % 12 is 1 or 11 && !(chord.Has(low) && chord.Has(high))
                select $"bar {eighth / score.EighthsPerBar + 1}: {low} against {high}");
        }

        Assert.That(clashes, Is.Empty);
    }

    [Test]
    public void SongGoesRoundWithoutASeam()
    {
        using var workshop = new Workshop();
        var file = workshop.Build("Song.score", """
            tempo 60
            voice tune Ocarina
            [A]
            chords | C | F | G | C |
            tune | c8 | f8 | g8 | c8 |
            """)[0];
        var song = Sound.Read(file);
        // Four bars of four beats at 60 beats a minute make 16 seconds.
        Assert.That(song.LoopEnd - song.LoopStart, Is.EqualTo(16).Within(0.001));

        // Half a second up to the end, half a second after it: one long note that was already sounding when the loop began.
        var heard = workshop.Listen(file, 1, loops: true, from: song.LoopEnd - 0.5);
        // Listening begins half a second before the loop's end, so at 48000 samples a second the
        // seam falls near sample 24000. The steps around it may be hardly larger than those of the
        // same note before it.
        Assert.That(StepsIn(heard, 23900, 24100), Is.LessThan(StepsIn(heard, 18000, 23900) * 1.1f));
        Assert.That(heard[^4800..].Max(), Is.GreaterThan(0.02f), "it goes on");
    }

    [Test]
    public void TrackWithRoomToSwellIsAsLoudAsOthers()
    {
        Assert.That(Heard("level 0.5"), Is.EqualTo(Heard("")).Within(0.005f));

        static float Heard(string level)
        {
            using var workshop = new Workshop();
            var built =
                workshop.Build("Song.score", $"{level}\ntempo 60\nvoice tune Ocarina\n[A]\nchords | C | F |\ntune | c8 | f8 |");
            // The second asset is the item that carries the volume. Listen plays the bare sound,
            // so the volume is multiplied in here to compare what a player would hear.
            var volume = JsonNode.Parse(built[1].Bytes.Span)!["Volume"]!.GetValue<float>();
            return workshop.Listen(built[0], 4).Max() * volume;
        }
    }

    /// <summary>
    /// The largest jump between neighbouring samples, where a click would show. It looks one sample
    /// back, so from must be at least 1.
    /// </summary>
    private static float StepsIn(float[] samples, int from, int to) =>
        Enumerable.Range(from, to - from).Max(i => Math.Abs(samples[i] - samples[i - 1]));

    [Test]
    public void NotationMeansWhatItSays()
    {
        using var workshop = new Workshop();
        var song = workshop.Write("Song.score", """
            tempo 60
            key G
            form A A2
            voice tune Marimba
            voice low Marimba
            drum kick x...
            [A]
            chords | G | D |
            tune | F2 =F2 c'4- | c'2 (3Bcd [GB]4 |
            [A2 from A]
            tune | % | d8 |
            low follows tune
            """);
        // An eighth lasts half a second here. Key G turns F into 66, and =F takes it back to 65;
        // the tied c' begins at 2.0 and is not struck again at 4.0; the triplet shares the second
        // from 5.0 to 6.0. From 8.0 on, % repeats the first bar and low adds notes of the chord 3
        // to 5 semitones beneath the tune.
        Assert.That(Played(song, "Marimba"), Is.EqualTo(
            "0.0:66 1.0:65 2.0:84 5.0:71 5.3:72 5.7:74 6.0:67 6.0:71 8.0:62 8.0:66 9.0:62 9.0:65 10.0:79 10.0:84 12.0:69 12.0:74"));
        Assert.That(Played(song, "Standard"), Is.EqualTo("0.0:36 4.0:36 8.0:36 12.0:36"));

        var ghosts = workshop.Write("Ghosts.score", "like Song\ntempo 120\nmode minor\nform A\nwithout kick");
        // Twice the tempo halves the times, so the triplet moves from 5.0 to 2.5. Minor lowers F
        // sharp to 65 and B to 70, while the F written as natural stays at 65.
        Assert.That(Played(ghosts, "Marimba"), Is.EqualTo("0.0:65 0.5:65 1.0:84 2.5:70 2.7:72 2.8:74 3.0:67 3.0:70"));
        Assert.That(Played(ghosts, "Standard"), Is.Empty);
    }

    /// <summary>Seconds and keys of all notes of an instrument.</summary>
    private static string Played(Source score, string instrument) => string.Join(' ', new Arranger(Score.Parse(score)).Arrange()
        .Where(part => part.Instrument == instrument)
        .SelectMany(part => part.Notes)
        .Select(note => FormattableString.Invariant($"{note.Start:0.0}:{note.Key}"))
        .OrderBy(note => float.Parse(note.Split(':')[0], System.Globalization.CultureInfo.InvariantCulture))
        .ThenBy(note => note.Split(':')[1]));
}
