using Pelmora.ContentBuilder.Coloring;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Tests.Coloring;

public sealed class PageBuilderTests
{
    /// <summary>Eleven large squares; the paper around them is a region too.</summary>
    private const string Squares = """<path d="M50 50h200v200h-200z M300 50h200v200h-200z M550 50h200v200h-200z M800 50h200v200h-200z M1050 50h200v200h-200z M1300 50h200v200h-200z M50 300h200v200h-200z M300 300h200v200h-200z M550 300h200v200h-200z M800 300h200v200h-200z M1050 300h200v200h-200z" />""";

    private string _folder = "";

    [SetUp]
    public void MakeFolder()
    {
        _folder = Directory.CreateTempSubdirectory("pelmora-pages-").FullName;
        Directory.CreateDirectory(Path.Combine(_folder, "coloring/shapes"));
        File.WriteAllText(Path.Combine(_folder, "coloring/shapes/Flag.shape.svg"), """
            <svg><rect x="0" y="0" width="10" height="40" /><rect x="10" y="0" width="30" height="20" /></svg>
            """);
    }

    [TearDown]
    public void RemoveFolder() => Directory.Delete(_folder, recursive: true);

    [Test]
    public void EachRegionReachesUnderTheLines()
    {
        var pictures = Build(Squares);
        using var lines = pictures["Page"];
        using var regions = pictures["Page_Regions/texture"];

        Assert.That(lines.GetPixel(50, 150), Is.EqualTo(Pen.Ink));
        Assert.That(lines.GetPixel(150, 150).Alpha, Is.Zero, "the paint shows between the lines");
        Assert.That(ColorsOf(regions), Has.Count.EqualTo(12));
        Assert.That(regions.GetPixel(51 / 2, 75), Is.EqualTo(regions.GetPixel(75, 75)).And.Not.EqualTo(regions.GetPixel(10, 75)));
        Assert.That(pictures["Page_Thumb"].Width, Is.EqualTo(640));
    }

    [TestCase("", 900, 700, 900, 900, TestName = "As it was drawn")]
    [TestCase("flip='true'", 700, 700, 700, 900, TestName = "Flipped")]
    [TestCase("turn='90'", 900, 900, 700, 900, TestName = "Turned")]
    public void PlacedShapes(string how, int flagX, int flagY, int emptyX, int emptyY)
    {
        var shapes = Read($"<Page>\n<Place shape='Flag' at='800 800' size='400' {how} /></Page>");

        bool IsCovered(int x, int y) => shapes.Any(shape => shape.Path.Contains(x, y));
        Assert.That(IsCovered(flagX, flagY), "the cloth");
        Assert.That(IsCovered(emptyX, emptyY), Is.False, "nothing beside the pole");
    }

    [TestCase("<circle cx='800' cy='700' r='300' />", "2 regions, but 12 to 80 are fun to colour", 0)]
    [TestCase(Squares + "<circle cx='800' cy='900' r='20' />", "the region at 799 900 has only", 0)]
    [TestCase("<Place shape='Flug' at='5 5' />", "no file '/coloring/shapes/Flug.shape.svg'", 2)]
    [TestCase("<Place shape='Flag' />", "a place needs 'at'", 2)]
    [TestCase("<image />", "'image' is nothing that a page can hold", 2)]
    public void MistakesAreNamed(string shapes, string message, int line) =>
        Assert.That(() => Build(shapes), Throws.TypeOf<ContentException>().With.Message.Contains(message).And.Property("Line").EqualTo(line));

    private static HashSet<SKColor> ColorsOf(SKBitmap bitmap) => [.. bitmap.Pixels];

    private IReadOnlyList<InkShape> Read(string text)
    {
        File.WriteAllText(Path.Combine(_folder, "Page.page.xml"), text);
        return new PageReader(MakeSource()).Read();
    }

    private Dictionary<string, SKBitmap> Build(string shapes)
    {
        File.WriteAllText(Path.Combine(_folder, "Page.page.xml"), $"<Page>\n{shapes}</Page>");
        return new PageBuilder().Build(MakeSource())
            .Where(asset => asset.Bytes.Span[0] != '<')
            .ToDictionary(asset => asset.Name, asset => SKBitmap.Decode(asset.Bytes.Span));
    }

    private Source MakeSource() => new(_folder, "Page.page.xml", "Page", ".page.xml", new Dictionary<string, string>());
}
