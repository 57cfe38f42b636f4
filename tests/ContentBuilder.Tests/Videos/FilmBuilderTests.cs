using Pelmora.ContentBuilder.Videos;
using Pelmora.Engine.Content;
using Pelmora.Engine.Video;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Tests.Videos;

public sealed class FilmBuilderTests
{
    private string _folder = "";

    [SetUp]
    public void MakeFolder()
    {
        _folder = Directory.CreateTempSubdirectory("pelmora-films-").FullName;
        Draw("Red", "#f00");
        Draw("Blue", "#00f");
    }

    [TearDown]
    public void RemoveFolder() => Directory.Delete(_folder, recursive: true);

    [Test]
    public void DrawingsFadeIntoEachOther()
    {
        using var film = VideoFile.Read(Build("""
            <Film size="64 32"><Picture drawing="Red.svg" seconds="1" /><Picture drawing="Blue.svg" seconds="2" fade="1" /></Film>
            """));

        Assert.That((film.Seconds, film.Width, film.Height), Is.EqualTo((3.0, 64, 32)));
        Assert.That((ColorOf(film, 0.9), ColorOf(film, 1.5), ColorOf(film, 2.9)), Is.EqualTo(("ff0000", "800080", "0000ff")));
    }

    [TestCase("<Film>\n<Picture /></Film>", 2)]
    [TestCase("<Film>\n\n<Picture drawing=\"Red.svg\" seconds=\"long\" /></Film>", 3)]
    [TestCase("<Film />", 1)]
    public void MistakesAreNamedByLine(string film, int line) =>
        Assert.That(() => Build(film), Throws.TypeOf<ContentException>().With.Property(nameof(ContentException.Line)).EqualTo(line));

    private void Draw(string name, string color) =>
        File.WriteAllText(Path.Combine(_folder, name + ".svg"), $"""<svg xmlns="http://www.w3.org/2000/svg" width="64" height="32"><path d="M0 0H64V32H0Z" fill="{color}"/></svg>""");

    private AssetFile Build(string film)
    {
        File.WriteAllText(Path.Combine(_folder, "Film.film"), film);
        return new FilmBuilder().Build(new Source(_folder, "Film.film", "Film", ".film", new Dictionary<string, string>())).Single();
    }

    /// <summary>Rounded to a few steps, since JPEG is not exact.</summary>
    private static string ColorOf(VideoFile film, double seconds)
    {
        using var picture = SKBitmap.Decode(film.ReadFrame((int)(seconds * film.FramesPerSecond)).Span);
        var color = picture.GetPixel(32, 16);
        return string.Concat(new[] { color.Red, color.Green, color.Blue }.Select(part => ((part + 16) / 32 * 32) switch { >= 255 => "ff", var step => step.ToString("x2") }));
    }
}
