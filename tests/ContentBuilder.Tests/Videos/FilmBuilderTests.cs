/*
 * Builds short film scripts and looks at single pictures, the sound and the files that come out.
 * The set-up lays props and a drawing into a temporary content folder, and Build writes a script
 * beside them and opens the finished film, which the test must dispose of. Colors reads places of
 * a picture at a given second, and Record stands in for a speaker by writing a tone where the
 * builder looks for a line. Two further tests cover the leftovers of renamed films and what a
 * film's cache key depends on.
 */
using System.Text;
using Pelmora.ContentBuilder.Sounds;
using Pelmora.ContentBuilder.Videos;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Content;
using Pelmora.Engine.Video;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Tests.Videos;

public sealed class FilmBuilderTests
{
    /// <summary>
    /// The root for one test. Sources lie in its content folder, so that built files can go beside
    /// them.
    /// </summary>
    private string _folder = "";

    [SetUp]
    public void MakeFolder()
    {
        _folder = Directory.CreateTempSubdirectory("pelmora-films-").FullName;
        Write("video/props/Plain.props", """
            <Props>
              <Prop name="Blue" size="1280 720"><rect width="1280" height="720" fill="#00f"/></Prop>
              <Prop name="Box" size="100 100"><rect width="100" height="100" fill="#fff"/></Prop>
            </Props>
            """);
        // The boxes overlap from 600 to 800 across and from 400 to 600 down, so the second one
        // covers a corner of the first.
        Write("video/Boxes.shape.xml",
            """<Shape><rect x="200" y="200" width="600" height="400" /><rect x="600" y="400" width="400" height="400" /></Shape>""");
    }

    [TearDown]
    public void RemoveFolder() => Directory.Delete(_folder, recursive: true);

    [Test]
    public void ThingsMoveWithWhatIsOnThemUntilTheSceneChanges()
    {
        using var film = Build("""
            props Plain
            put Car as Box tint FF0000 at 100 100
            put Load as Box tint 00FF00 on Car at 0 100
            put Host as Box tint 000000 at 100 600 front
            wait 1
            wait 2
              move Car by 800 0 for 1 linear after 0.5
            wait 1
              scene Blue
            """);

        Assert.That(film.Seconds, Is.EqualTo(4));
        // The move begins at 1.5, half a second into the second wait, so at 1.4 the car still
        // stands at 100 and its load 100 below it.
        Assert.That(Colors(film, 1.4, (100, 100), (100, 200), (500, 100)), Is.EqualTo("f00 0f0 fff"));
        // Half of the move is over at 2.0: 100 plus half of 800 makes 500, and the load has come
        // along.
        Assert.That(Colors(film, 2.0, (100, 100), (500, 100), (500, 200)), Is.EqualTo("fff f00 0f0"));
        // The scene changed at 3 and took the car and its load away, while the host, put in front,
        // is still there.
        Assert.That(Colors(film, 3.9, (900, 100), (900, 200), (100, 600)), Is.EqualTo("00f 00f 000"));
    }

    [Test]
    public void DrawingsAreDrawnBitByBitAndColouredWithinTheirLines()
    {
        // At this size and place, half of a point of the drawing is a point of the stage.
        using var film = Build("""
            put Art drawing Boxes.shape at 400 300 size 800
            wait 2
              draw Art 1 tint 000000 width 30 for 1.8
            wait 2
              colour Art tint 00FF00 at 300 300
            """);

        // Twice a place on the stage gives the place in the drawing: (100, 200) is (200, 400) on
        // the first box's left edge, and (350, 100) is (700, 200) on its upper edge.
        Assert.That(Colors(film, 0.7, (100, 200), (350, 100)), Is.EqualTo("000 fff"), "the left edge comes before the upper one");
        Assert.That(Colors(film, 1.9, (100, 200), (400, 250), (500, 300)), Is.EqualTo("000 fff fff"),
            "the second box hides a corner, and is not drawn");
        // The colour starts from (300, 300) in the drawing and fills the first box up to its
        // lines. The overlap at (350, 250) belongs to the second box and stays white, as does the
        // paper outside.
        Assert.That(Colors(film, 3.9, (200, 280), (100, 200), (350, 250), (50, 50)), Is.EqualTo("0f0 000 fff fff"));
    }

    [Test]
    public void EveryLineIsHeardWholeAndAlone()
    {
        // The recordings must be there before the film is built, since a line without one is a
        // mistake.
        Record("Pink: Long.", seconds: 2);
        Record("Blue: Short.", seconds: 0.5);
        using var film = Build("Pink: Long.\nBlue: Short.\nwait 1\nPink: Long.");

        var samples = Sound.Read(new(Sound.Kind, "Film", "", film.Sound)).Decode();
        // One letter for each hundredth of a second, both ears together: x where something sounds.
        // The recorded tone swings once in about 105 frames and a hundredth has 480, so a peak
        // falls into every moment of a line.
        var hundredths =
            string.Concat(samples.Chunk(Sound.FramesPerSecond * 2 / 100).Select(moment => moment.Max() > 0.1f ? 'x' : ' '));
        // Lines that overlapped or were cut short would change the number or the length of these
        // runs.
        Assert.That(hundredths.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(line => line.Length),
            Is.EqualTo(new[] { 200, 50, 200 }).Within(3));
        Assert.That(hundredths, Has.Length.EqualTo(film.Seconds * 100).Within(2));
    }

    /// <summary>
    /// Lines are counted from 1, empty ones included. A scene clears the stage, so Box can no
    /// longer be moved after it. A film that lasts no time has no faulty line and is told with 0.
    /// </summary>
    [TestCase("wait 1\nPink: Nobody has said this.", 2, "tools/speak")]
    [TestCase("props Plain\nput Box sise 3", 2, "'sise'")]
    [TestCase("props Plain\nput Box at 3", 2, "2 numbers")]
    [TestCase("props Plain\nput Box\nscene Blue\nmove Box by 1 1", 4, "no 'Box'")]
    [TestCase("\nput Unicorn", 2, "'Unicorn'")]
    [TestCase("\n\nuse Nowhere", 3, "Nowhere.set")]
    [TestCase("put Art drawing Boxes.shape size 800\ndraw Art 3", 2, "no part 3")]
    [TestCase("props Plain", 0, "no time")]
    public void MistakesAreNamedByLine(string film, int line, string message) =>
        Assert.That(() => Build(film), Throws.TypeOf<ContentException>().With.Property(nameof(ContentException.Line))
            .EqualTo(line).And.Message.Contains(message));

    [Test]
    public void FilmsLieBesideTheBundlesAsLongAsTheyHaveAScript()
    {
        var (content, output) = (Path.Combine(_folder, "content"), Path.Combine(_folder, "built"));
        Write("video/Old.film", "wait 1");
        Assert.That(new ContentBuild(content, output, Builders.All).Run());
        File.Move(Path.Combine(content, "video/Old.film"), Path.Combine(content, "video/New.film"));
        // The second run goes into the same output folder, so it has to take away what the first
        // one made from the old name.
        Assert.That(new ContentBuild(content, output, Builders.All).Run());

        using var bundle = Bundle.Open(Path.Combine(output, "video.bundle"), "video");
        // The props and the shape from the set-up lie in the same source folder but become no
        // entries.
        Assert.That(bundle.Entries.Select(entry => entry.Name), Is.EqualTo(new[] { "Video_New" }));
        Assert.That(Directory.GetFiles(Path.Combine(output, "Videos")).Select(Path.GetFileName),
            Is.EqualTo(new[] { "New.film" }));
    }

    [Test]
    public void AFilmDependsOnItsOwnActorsAlone()
    {
        Write("video/casts/Toys.cast", "Ball /toys/Ball pixels 40\nBrick /toys/Brick pixels 40");
        Write("video/Film.film", "cast Toys\nput Ball at 640 360 size 300\nwait 0.2");
        string Make(string ball, string brick)
        {
            Write("toys/Ball.clay", $"detail 12\ncolour skin {ball}\nball skin at 0 0 0 radius 1");
            Write("toys/Brick.clay", $"detail 12\ncolour skin {brick}\nball skin at 0 0 0 radius 1");
            var source = new Source(Path.Combine(_folder, "content"), "video/Film.film", "Film", ".film",
                new Dictionary<string, string>());
            // Both models are rewritten before the key is asked for, so two keys can differ only
            // through the colours.
            return BuildCache.Get(source, new FilmBuilder()).Key;
        }

        var first = Make("#FF0000", "#FF0000");
        // The cast names both toys, but only Ball is put on the stage: a new colour for Brick must
        // leave the key alone, one for Ball must change it.
        Assert.That(Make("#FF0000", "#00FF00"), Is.EqualTo(first));
        Assert.That(Make("#0000FF", "#00FF00"), Is.Not.EqualTo(first));
    }

    /// <summary>Each part as full or none, since packed pictures are not exact.</summary>
    private static string Colors(VideoFile film, double seconds, params (int X, int Y)[] places)
    {
        using var picture = FilmBuilder.Look(film, seconds);
        return string.Join(' ', places.Select(place => picture.GetPixel(place.X, place.Y)).Select(Name));

        static string Name(SKColor color) =>
            string.Concat(new[] { color.Red, color.Green, color.Blue }.Select(part => part > 127 ? 'f' : '0'));
    }

    /// <summary>
    /// The file is named after the first twelve characters of the line's hash, speaker included, so
    /// a script with one changed word no longer finds it.
    /// </summary>
    private void Record(string line, double seconds)
    {
        var tone = new Waveform(seconds);
        for (var i = 0; i < tone.FrameCount; i++)
            tone.Left[i] = tone.Right[i] = 0.3f * MathF.Sin(i * 0.06f);
        File.WriteAllBytes(PathOf($"speech/films/Film/{BuildCache.HashOf(Encoding.UTF8.GetBytes(line))[..12]}.said.opus"),
            OpusWriter.Write(tone));
    }

    private void Write(string file, string text) => File.WriteAllText(PathOf(file), text);

    /// <summary>
    /// Also creates the folders above the file, so callers can write to it at once.
    /// </summary>
    private string PathOf(string file)
    {
        var path = Path.Combine(_folder, "content", file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        return path;
    }

    /// <summary>
    /// The script is given the name Film each time, which is also the folder Record writes to. The
    /// film is the first asset of the builder.
    /// </summary>
    private VideoFile Build(string film)
    {
        Write("video/Film.film", film);
        var source =
            new Source(Path.Combine(_folder, "content"), "video/Film.film", "Film", ".film", new Dictionary<string, string>());
        return VideoFile.Read(new FilmBuilder().Build(source).First().Bytes, "Film");
    }
}
