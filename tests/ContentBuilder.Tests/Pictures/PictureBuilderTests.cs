/*
 * Turns small SVG drawings into pictures and checks size, sticker edges, placement and the refusal
 * of what would draw badly. Build writes the drawing to Ball.svg in the test's own folder and
 * returns all assets, of which the first holds the pixels. With a border or pivot, a second asset
 * describes the placement.
 */
using Pelmora.ContentBuilder.Pictures;
using Pelmora.Engine.Content;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Tests.Pictures;

public sealed class PictureBuilderTests
{
    private const string RedBall = """
        <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 20"><circle cx="20" cy="10" r="6" fill="#f00" /></svg>
        """;

    private string _folder = "";

    [SetUp]
    public void MakeFolder() => _folder = Directory.CreateTempSubdirectory("pelmora-pictures-").FullName;

    [TearDown]
    public void RemoveFolder() => Directory.Delete(_folder, recursive: true);

    /// <summary>
    /// The drawing is 40 by 20, so "80" doubles it to 80 by 40, while "30 30" keeps the box and
    /// leaves room around the drawing.
    /// </summary>
    [TestCase("", 40, 20, TestName = "Own drawings come in their own size")]
    [TestCase("80", 80, 40, TestName = "One number is the longer side")]
    [TestCase("30 30", 30, 30, TestName = "Two numbers are a box around the drawing")]
    public void Size(string size, int width, int height)
    {
        using var picture = Decode(Build(RedBall, new() { ["size"] = size }).Single());

        Assert.That((picture.Width, picture.Height), Is.EqualTo((width, height)));
        Assert.That(picture.GetPixel(width / 2, height / 2), Is.EqualTo(SKColors.Red));
        Assert.That(picture.GetPixel(1, 1).Alpha, Is.Zero);
    }

    [Test]
    public void StickersHaveAWhiteEdge()
    {
        using var picture = Decode(Build(RedBall, new() { ["size"] = "200 200", ["sticker"] = "true" }).Single());

        // Runs left from the middle, so index 70 is the pixel at x = 30 and index 99 the one at x
        // = 1.
        var fromTheMiddleOut = Enumerable.Range(0, 100).Select(x => picture.GetPixel(100 - x, 100)).ToArray();
        // Fitting the whole 40 by 20 drawing into 200 pixels would give the ball a radius of 30.
        // Red at 70 shows that the empty space around it was cut away first.
        Assert.That(fromTheMiddleOut[70], Has.Property("Red").GreaterThan(250).And.Property("Green").LessThan(5),
            "the subject fills the sticker, however small it was drawn");
        // Counts the solid white pixels on the way, which is the width of the edge: about 10.
        Assert.That(fromTheMiddleOut.Count(color => color is { Alpha: 255, Green: > 245 }), Is.EqualTo(10).Within(2));
        Assert.That(fromTheMiddleOut[99].Alpha, Is.LessThan(40));
    }

    [TestCase(14, 255, TestName = "The edge of a sticker closes a narrow gap")]
    [TestCase(30, 0, TestName = "It leaves a wide one open")]
    public void GapsInStickers(int width, int alpha)
    {
        // A width of 14 leaves the gap from 43 to 57, and 30 leaves it from 35 to 65; the pixel
        // tested is in its middle.
        var halves = $"<path d='M0 0H{50 - width / 2}V100H0ZM100 0H{50 + width / 2}V100H100Z'/>";
        using var picture = Decode(Build($"<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 100 100'>{halves}</svg>",
            new() { ["size"] = "200 200", ["sticker"] = "true" }).Single());

        Assert.That(picture.GetPixel(100, 100).Alpha, Is.EqualTo(alpha).Within(8));
    }

    [Test]
    public void PlacementStandsBesideThePixels()
    {
        var assets = Build(RedBall, new() { ["border"] = "12", ["pivot"] = "0.5 0" });

        Assert.That(assets.Select(asset => asset.Name), Is.EqualTo(new[] { "Ball/texture", "Ball" }));
        // A single border number is repeated for all four sides.
        Assert.That(assets[1].Text, Is.EqualTo("""<Picture texture="Ball/texture" border="12 12 12 12" pivot="0.5 0" />"""));
    }

    [TestCase("<text>Hi</text>", "words are drawn as paths")]
    [TestCase("<filter/>", "without a 'filter'")]
    [TestCase("<g style='transform:rotate(5deg)'/>", "'transform' is an attribute")]
    [TestCase("<g>", "end tag")]
    public void WhatDrawsBadlyIsRefused(string shape, string message) =>
        Assert.That(
            () => Build($"<svg xmlns='http://www.w3.org/2000/svg' width='9' height='9'>\n{shape}</svg>", []),
            Throws.TypeOf<ContentException>().With.Message.Contains(message).And.Property("Line").EqualTo(2));

    private AssetFile[] Build(string svg, Dictionary<string, string> settings)
    {
        File.WriteAllText(Path.Combine(_folder, "Ball.svg"), svg);
        // Spreading into an array runs the builder to its end, so a fault raised late still
        // reaches the test.
        return [.. new PictureBuilder().Build(new(_folder, "Ball.svg", "Ball", ".svg", settings))];
    }

    private static SKBitmap Decode(AssetFile file) => SKBitmap.Decode(file.Bytes.Span);
}
