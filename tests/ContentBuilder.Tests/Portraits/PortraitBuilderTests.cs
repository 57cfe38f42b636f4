using Pelmora.ContentBuilder.Portraits;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Tests.Portraits;

public sealed class PortraitBuilderTests
{
    [Test]
    public void TheToyFillsThePicture()
    {
        var folder = Directory.CreateTempSubdirectory("pelmora-portrait-").FullName;
        File.WriteAllText(Path.Combine(folder, "Ball.clay"), "detail 20\ncolour skin #E02020\nball skin at 3 5 0 radius 0.4\n");
        var settings = new Dictionary<string, string> { ["from"] = "Ball.clay", ["size"] = "100" };
        var source = new Source(folder, "folder.xml", "BallIcon", ".portrait", settings) { Line = 1 };

        using var picture = SKBitmap.Decode(new PortraitBuilder().Build(source).Single().Bytes.Span);

        Assert.That((picture.Width, picture.Height), Is.EqualTo((100, 100)));
        Assert.That(picture.GetPixel(50, 50), Has.Property("Red").GreaterThan(120).And.Property("Green").LessThan(90));
        Assert.That(picture.GetPixel(3, 50).Alpha, Is.GreaterThan(200));
        Assert.That(picture.GetPixel(3, 3).Alpha, Is.Zero);
        Directory.Delete(folder, recursive: true);
    }
}
