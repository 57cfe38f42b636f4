/*
 * Renders small clay models with PortraitBuilder and checks single pixels of the decoded pictures.
 * A test writes its .clay file into a temporary folder that lives as long as the test, then calls
 * Take, which runs the builder and returns the pictures by asset name. The bitmaps belong to the
 * test, which has to dispose of them.
 */
using Pelmora.ContentBuilder.Portraits;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Tests.Portraits;

public sealed class PortraitBuilderTests
{
    private string _folder = "";

    [SetUp]
    public void MakeFolder() => _folder = Directory.CreateTempSubdirectory("pelmora-portrait-").FullName;

    [TearDown]
    public void RemoveFolder() => Directory.Delete(_folder, recursive: true);

    [TestCase("0.4")]
    [TestCase("8", TestName = "A large toy is not paler")]
    public void TheToyFillsThePicture(string radius)
    {
        // The ball lies away from the origin and its radius differs twentyfold between the cases,
        // so the pixels below fit only if the view is framed round the toy itself.
        File.WriteAllText(Path.Combine(_folder, "Ball.clay"),
            $"detail 20\ncolour skin #E02020\nball skin at 3 5 0 radius {radius}\n");
        using var picture = Take(new() { ["from"] = "Ball.clay" }).Single().Value;

        Assert.That((picture.Width, picture.Height), Is.EqualTo((100, 100)));
        Assert.That(picture.GetPixel(50, 50), Has.Property("Red").GreaterThan(120).And.Property("Green").LessThan(90));
        Assert.That(picture.GetPixel(3, 50).Alpha, Is.GreaterThan(200));
        // Seen from the centre this corner is about 66 pixels away, outside a ball that fills the
        // picture with a radius of 50.
        Assert.That(picture.GetPixel(3, 3).Alpha, Is.Zero);
    }

    [Test]
    public void WhatIsDyedLiesBelowTheRest()
    {
        File.WriteAllText(Path.Combine(_folder, "Doll.clay"), """
            detail 40
            colour head #FFFFFF
            colour body #E02020
            ball head at 0 1 0 radius 0.5
            ball body at 0 0 0 radius 0.5
            """);
        var pictures = Take(new() { ["from"] = "Doll.clay", ["tint"] = "head" });
        using var rest = pictures["Toy"];
        using var tint = pictures["Toy_Tint"];

        // The doll is 2 units high, so a unit takes about 50 pixels: the body's centre lies near y
        // 75 and the head's near y 25.
        Assert.That((rest.GetPixel(50, 80).Alpha, tint.GetPixel(50, 80).Alpha), Is.EqualTo((255, 0)),
            "the body keeps its colour");
        Assert.That(tint.GetPixel(50, 25), Has.Property("Alpha").EqualTo(255).And.Property("Red").GreaterThan(150));
        Assert.That(rest.GetPixel(50, 25).Alpha, Is.LessThan(90), "only a gloss lies on the head");
    }

    private Dictionary<string, SKBitmap> Take(Dictionary<string, string> settings)
    {
        settings["size"] = "100";
        var source = new Source(_folder, "folder.xml", "Toy", ".portrait", settings) { Line = 1 };
        return new PortraitBuilder().Build(source).ToDictionary(asset => asset.Name, asset => SKBitmap.Decode(asset.Bytes.Span));
    }
}
