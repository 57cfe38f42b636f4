/*
 * Checks the way from a page's XML to its shapes and pictures. Read stops at the shapes, which is
 * enough to ask whether a point is covered; Build goes on to the finished bitmaps, whose pixels
 * show lines and regions. A built page needs at least 12 regions, so tests that look at pictures
 * start from Squares and add their own shapes in the free space below.
 */
using Pelmora.ContentBuilder.Coloring;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Tests.Coloring;

public sealed class PageBuilderTests
{
    /// <summary>Eleven large squares; the paper around them is a region too.</summary>
    private const string Squares = """
        <path d="M50 50h200v200h-200z M300 50h200v200h-200z M550 50h200v200h-200z M800 50h200v200h-200z M1050 50h200v200h-200z
          M1300 50h200v200h-200z M50 300h200v200h-200z M300 300h200v200h-200z M550 300h200v200h-200z M800 300h200v200h-200z
          M1050 300h200v200h-200z" />
        """;

    private string _folder = "";

    [SetUp]
    public void MakeFolder()
    {
        _folder = Directory.CreateTempSubdirectory("pelmora-pages-").FullName;
        // The flag is a pole of 10 by 40 with a cloth of 30 by 20 at its upper right. The corner
        // below the cloth stays empty, so any turn or flip can be told from the others.
        Directory.CreateDirectory(Path.Combine(_folder, "coloring/shapes"));
        File.WriteAllText(Path.Combine(_folder, "coloring/shapes/Flag.shape.xml"), """
            <Shape><rect x="0" y="0" width="10" height="40" /><rect x="10" y="0" width="30" height="20" /></Shape>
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
        // Eleven squares and the paper.
        Assert.That(ColorsOf(regions), Has.Count.EqualTo(12));
        // This texture has half the page's size, so 75 stands for 150. Column 51 / 2 = 25 lies
        // under the line at x = 50 and must have the colour of the square's inside, not that of
        // the paper at column 10. Otherwise a gap could show beside the line.
        Assert.That(regions.GetPixel(51 / 2, 75), Is.EqualTo(regions.GetPixel(75, 75)).And.Not.EqualTo(regions.GetPixel(10, 75)));
        Assert.That(pictures["Page_Thumb"].Width, Is.EqualTo(640));
    }

    [Test]
    public void TheGlintOfAnEyeHidesThePaint()
    {
        var pictures =
            Build(Squares + "<circle cx='800' cy='800' r='60' fill='ink' /><circle cx='800' cy='800' r='20' fill='glint' />");
        using var lines = pictures["Page"];
        // The second point is 40 from the centre: outside the glint's radius of 20, but inside the
        // ink's 60.
        Assert.That((lines.GetPixel(800, 800), lines.GetPixel(840, 800)), Is.EqualTo((SKColors.White, Pen.Ink)));
    }

    /// <summary>
    /// The flag's 40 units become 400, centred on 800 800, so it reaches from 600 to 1000. As
    /// drawn, the pole covers x from 600 to 700 and the cloth the upper right, with 900 700 on it
    /// and 900 900 below it. A flip takes the cloth to the upper left, and a turn by 90 degrees
    /// clockwise to the lower right.
    /// </summary>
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

    /// <summary>
    /// The points lie close to the edges they check. The circle has its centre at 800 500 and a
    /// radius of 200: 660 360 is about 198 away and inside, 620 320 about 255 and outside, while
    /// straight lines between the four points would miss both. The tube is 200 to each side at its
    /// start, but 50 at its end, so 1300 640 is covered and 1300 660 is not. The row's circles
    /// stand at 300 600, 400 650 and 500 700; a fourth would be at 600 750.
    /// </summary>
    [TestCase("<Curve through='600 500 800 300 1000 500 800 700' />", "660 360", "620 320",
        TestName = "A soft line through four points is a circle")]
    [TestCase("<Curve through='600 300! 1000 300! 1000 700! 600 700!' />", "990 690", "1010 710",
        TestName = "Corners stay corners")]
    [TestCase("<Tube through='300 600 1300 600' width='400 100' />", "300 780; 1300 640", "1300 660",
        TestName = "A tube that gets thinner")]
    [TestCase("<Within><circle cx='800' cy='600' r='300' /><rect x='800' y='0' width='800' height='1200' /></Within>", "1090 600",
        "1110 600", TestName = "Nothing sticks out of a frame")]
    [TestCase("<Mirror at='800'><circle cx='300' cy='600' r='50' /></Mirror>", "300 600; 1300 600", "800 600",
        TestName = "A mirror image")]
    [TestCase("<Ring count='4' at='800 600'><circle cx='800' cy='300' r='50' /></Ring>", "1100 600; 800 900; 500 600",
        "800 600", TestName = "All around")]
    [TestCase("<Row count='3' by='100 50'><circle cx='300' cy='600' r='20' /></Row>", "500 700",
        "600 750", TestName = "In a row")]
    public void DrawingWords(string shapes, string covered, string empty)
    {
        var drawn = Read($"<Page>{shapes}</Page>");

        // Text that is not exactly two numbers counts as not covered.
        bool IsCovered(string point) =>
            drawn.Any(shape => ShapeReader.Numbers(point) is [var x, var y] && shape.Path.Contains(x, y));
        Assert.That(covered.Split(';'), Has.All.Matches((string? point) => IsCovered(point!)));
        Assert.That(IsCovered(empty), Is.False);
    }

    [Test]
    public void JoinedShapesHaveNoLineBetweenThem()
    {
        // The circles overlap between x = 600 and x = 700. At y = 900, the first one's right edge
        // is at 700, inside the second, so no line may be there; 1000 is on the outline of the
        // whole.
        var pictures = Build(Squares + "<Join><circle cx='500' cy='900' r='200' /><circle cx='800' cy='900' r='200' /></Join>");
        using var lines = pictures["Page"];

        Assert.That(lines.GetPixel(700, 900).Alpha, Is.Zero);
        Assert.That(lines.GetPixel(1000, 900), Is.EqualTo(Pen.Ink));
    }

    [TestCase("<circle cx='800' cy='700' r='300' />", "2 regions, but 12 to 80 are fun to colour", 0)]
    [TestCase(Squares + "<circle cx='800' cy='900' r='20' />", "the region at 799 900 has only", 0)]
    [TestCase("<Place shape='Flug' at='5 5' />", "no file '/coloring/shapes/Flug.shape.xml'", 2)]
    [TestCase("<Place shape='Flag' />", "a place needs 'at'", 2)]
    [TestCase("<Curve through='5 5 7' />", "'5 5 7' are no points", 2)]
    [TestCase("<image />", "'image' is nothing that a page can hold", 2)]
    public void MistakesAreNamed(string shapes, string message, int line) =>
        Assert.That(
            () => Build(shapes),
            Throws.TypeOf<ContentException>().With.Message.Contains(message).And.Property("Line").EqualTo(line));

    private static HashSet<SKColor> ColorsOf(SKBitmap bitmap) => [.. bitmap.Pixels];

    private IReadOnlyList<InkShape> Read(string text)
    {
        File.WriteAllText(Path.Combine(_folder, "Page.page.xml"), text);
        return new PageReader(MakeSource()).Read();
    }

    private Dictionary<string, SKBitmap> Build(string shapes)
    {
        File.WriteAllText(Path.Combine(_folder, "Page.page.xml"), $"<Page>\n{shapes}</Page>");
        // An asset that begins with '<' is markup and no bitmap, so it is left out before
        // decoding. The caller owns the bitmaps.
        return new PageBuilder().Build(MakeSource())
            .Where(asset => asset.Bytes.Span[0] != '<')
            .ToDictionary(asset => asset.Name, asset => SKBitmap.Decode(asset.Bytes.Span));
    }

    private Source MakeSource() => new(_folder, "Page.page.xml", "Page", ".page.xml", new Dictionary<string, string>());
}
