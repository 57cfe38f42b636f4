/*
 * Draws small pictures from rows of letters and checks their pixels, and the messages for faulty
 * rows. A test passes its text to Build, which writes it to Box.pixels in a folder made afresh for
 * the test, runs the builder and decodes the first asset.
 */
using Pelmora.ContentBuilder.Coloring;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Tests.Coloring;

public sealed class PixelBuilderTests
{
    private string _folder = "";

    [SetUp]
    public void MakeFolder() => _folder = Directory.CreateTempSubdirectory("pelmora-pixels-").FullName;

    [TearDown]
    public void RemoveFolder() => Directory.Delete(_folder, recursive: true);

    [Test]
    public void ShadedSquaresKeepTheirColor()
    {
        using var picture = Build("# A box.\no #FF9A3C\nmirror\no.\nOo");
        // The rows "o." and "Oo" are mirrored to "o..o" and "OooO", and one pixel of ink on each
        // side makes 4 by 2 into 6 by 4.
        Assert.That((picture.Width, picture.Height), Is.EqualTo((6, 4)));
        Assert.That(picture.GetPixel(1, 1), Is.EqualTo(SKColor.Parse("#FF9A3C")));
        Assert.That(picture.GetPixel(4, 2).WithAlpha(255), Is.EqualTo(SKColor.Parse("#FF9A3C")));
        Assert.That(picture.GetPixel(4, 2).Alpha, Is.InRange(128, 254));
        Assert.That((picture.GetPixel(2, 1), picture.GetPixel(0, 0).Alpha), Is.EqualTo((SKColors.Black, 0)),
            "ink runs around the edge, and not past corners");
    }

    [TestCase("o #FF9A3C\noo\no", "'o' is not as long", TestName = "A row is too short")]
    [TestCase("o #FF9A3C\nox", "'x' is no colour", TestName = "A colour has no name")]
    [TestCase("o orange\no", "'o orange' names no colour", TestName = "A name has no colour")]
    public void Mistake(string text, string message) =>
        Assert.That(() => Build(text), Throws.TypeOf<ContentException>().With.Message.Contains(message));

    private SKBitmap Build(string text)
    {
        File.WriteAllText(Path.Combine(_folder, "Box.pixels"), text);
        var source = new Source(_folder, "Box.pixels", "Box", ".pixels", new Dictionary<string, string>());
        using var codec = SKCodec.Create(new MemoryStream(new PixelBuilder().Build(source).First().Bytes.ToArray()))!;
        // Premultiplied pixels would round the colour of the half-clear square, and the exact
        // comparison could fail.
        return SKBitmap.Decode(codec, codec.Info.WithAlphaType(SKAlphaType.Unpremul))!;
    }
}
