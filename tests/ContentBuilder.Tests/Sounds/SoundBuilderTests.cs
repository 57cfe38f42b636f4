/*
 * Builds short sound recipes and checks what comes out by ear and by text. Workshop writes a
 * recipe to a file, finds its builder and, where needed, plays the result in a headless game. The
 * tests then measure pitch, seams and loudness in the samples, or compare the asset names and the
 * JSON of items and bundle lists. The last test collects mistakes from recipes, scores and spoken
 * lines, which must name their line.
 */
using Pelmora.ContentBuilder.Sounds;
using Pelmora.Engine.Audio;

namespace Pelmora.ContentBuilder.Tests.Sounds;

public sealed class SoundBuilderTests
{
    /// <summary>
    /// A4 is 440, and 12 semitones up double it to 880. The sliding tone reaches 880 after 0.1
    /// seconds, before the counting starts at 0.2, and the shortest tone lasts beyond its end at
    /// 0.4.
    /// </summary>
    [TestCase("sine 440 for 0.5 hold 0.5", 440, 0.5f)]
    [TestCase("triangle A4 for 0.5 hold 0.5 up 12", 880, 0.5f)]
    [TestCase("sine 220>880@0.1 for 1 hold 1", 880, 1f)]
    [TestCase("play Ocarina A5 for 1", 880, 1f)]
    public void RecipeSoundsAtItsPitch(string recipe, int frequency, float seconds)
    {
        using var workshop = new Workshop();
        var file = workshop.Build("Tone.sound", "# a test\n" + recipe)[0];
        var heard = workshop.Listen(file, 2);

        // A played instrument is held to its written length only within a second, a plain tone
        // within a hundredth.
        Assert.That(Sound.Read(file).Seconds, Is.EqualTo(seconds).Within(recipe.StartsWith("play") ? 1 : 0.01));
        // What swings up in the second fifth of a second, long after the attack.
        var swings = Enumerable.Range(9600, 9600).Count(i => heard[i - 1] < 0 && heard[i] >= 0);
        // The samples from 9600 to 19199 are a fifth of a second, so 88 upward swings mean 440 a
        // second. One swing more or less changes the result by 5.
        Assert.That(swings * 5, Is.EqualTo(frequency).Within(15));
    }

    [Test]
    public void LoopHasNoSeam()
    {
        using var workshop = new Workshop();
        // Half a second holds exactly 100 swings of 200 a second, so the end of the loop can meet
        // its beginning.
        var file = workshop.Build("Hum.sound", "sine 200 for 0.5\nloop 0.5")[0];
        var heard = workshop.Listen(file, 2, loops: true);

        Assert.That(Sound.Read(file).LoopEnd, Is.EqualTo(0.5));
        var loudest = heard.Max();
        var steps = heard.Skip(1).Zip(heard, (next, sample) => Math.Abs(next - sample));
        // A sine's steepest step is its peak times Tau times frequency over sample rate, here
        // about 0.026 of the loudest sample; 1.3 leaves some room. The first two steps are skipped
        // because the sound sets in there.
        Assert.That(steps.Skip(2).Max(), Is.LessThan(loudest * MathF.Tau * 200 / 48000 * 1.3f),
            "no jump larger than the tone's own");
    }

    [Test]
    public void TakesDifferAndTheirItemNamesThem()
    {
        using var workshop = new Workshop();
        var files = workshop.Build("Pop.sound", "sine 300>900 for 0.1\ntakes 3\nloose 2\nheard 2 12");

        // The first take keeps the plain name and the others are numbered from 2. The item comes
        // last and shares the name Pop, so only the kind tells it from the first sound.
        Assert.That(files.Select(file => (file.Kind, file.Name)), Is.EqualTo(new[]
        {
            ("sound", "Pop"), ("sound", "Pop-2"), ("sound", "Pop-3"), ("audio item", "Pop"),
        }));
        Assert.That(files[0].Bytes.Span.SequenceEqual(files[1].Bytes.Span), Is.False);
        // The whole text is compared, so the order of the properties counts too. The two numbers
        // of heard become MinDist and MaxDist.
        Assert.That(files[3].Text, Is.EqualTo(
            """{"Clips":["Pop","Pop-2","Pop-3"],"Volume":1,"ClipType":1,"Loop":false,"Alone":false,"SpatialData":{"Enabled":true,"SpatialBlend":1,"Doppler":0,"MinDist":2,"MaxDist":12,"RolloffMode":1}}"""));
    }

    [TestCase("sine 300>900 for 0.1", -24, TestName = "An effect is as loud as all others")]
    [TestCase("noise for 0.6 band 1500 volume 0.1\nlevel own", -20,
        TestName = "What a child does itself is louder, however softly it is written")]
    public void Level(string recipe, double decibels)
    {
        using var workshop = new Workshop();
        var samples = Sound.Read(workshop.Build("Pop.sound", recipe)[0]).Decode();
        // The decoded samples alternate between left and right, so there are half as many frames.
        // The whole number given here counts frames, not seconds.
        var wave = new Waveform(samples.Length / 2);
        for (var i = 0; i < wave.FrameCount; i++)
            (wave.Left[i], wave.Right[i]) = (samples[2 * i], samples[2 * i + 1]);

        Assert.That(Loudness.Lasting(wave), Is.EqualTo(decibels).Within(1.5));
    }

    [Test]
    public void BundlesListTheSoundsOfTheirFolders()
    {
        using var workshop = new Workshop();
        // The score and the sounds may be empty since only their names matter here, whereas
        // Guide.lines yields Hello from its text.
        workshop.Write("music/halloween/Song_Halloween.score", "");
        workshop.Write("sounds/world/cave/Bat.sound", "");
        workshop.Write("sounds/world/cave/Bat-2.opus", "");
        workshop.Write("speech/world/cave/Guide.lines", "speaker Blue\nHello Hi! | Hello!");
        var list =
            workshop.Build("AudioData.bundles", "audio/musichalloween music/halloween\naudio/* sounds speech\naudio/quiet")[0];

        // The star makes a bundle from the folder world/cave, which sounds and speech share, so
        // both end up in one list. Bat-2 is a take of Bat and gets no entry of its own, and a
        // bundle without a folder stays as an empty one.
        Assert.That(list.Text, Is.EqualTo(
            """{"Bundles":[{"Id":"audio/musichalloween","Items":[],"ItemInfo":[{"Id":"Song","AssetName":"Song_Halloween"}]},"""
            + """{"Id":"audio/quiet","Items":[],"ItemInfo":[]},{"Id":"audio/world/cave","Items":["Bat","Hello"],"ItemInfo":[]}]}"""));
    }

    [TestCase("Bad.sound", "sine 440\n\nsien 300", 3, "unknown word 'sien'")]
    [TestCase("Bad.sound", "sine 440 fro 3", 1, "'fro' is no number")]
    [TestCase("Bad.sound", "play Vuvuzela C4", 1, "no instrument 'Vuvuzela'")]
    [TestCase("Bad.score", "voice tune Marimba\n[A]\nchords | C |\ntune | c2 e2 g2 |", 4, "lasts 6 eighths, not 8")]
    [TestCase("Bad.score", "voice tune Marimba\n[A]\nchords | Q |", 3, "unknown chord 'Q'")]
    [TestCase("Bad.score", "voice tune Marimba\nform A B\n[A]\nchords | C |", 0, "section 'B'")]
    [TestCase("Bad.lines", "# kind words\nHello_Child  Hello!", 2, "'Hello!' has not been recorded yet")]
    public void MistakeIsNamedWithItsLine(string file, string text, int line, string message)
    {
        using var workshop = new Workshop();
        var error = Assert.Throws<ContentException>(() => workshop.Build(file, text))!;
        Assert.That(error.Line, Is.EqualTo(line));
        Assert.That(error.Message, Does.Contain(message));
    }
}
