/*
 * Builds three coloured drawings into one atlas and reads them back through the engine, to check
 * that pictures find their own part of the sheet at full and at half detail. The test writes the
 * sources, runs the build, starts a HeadlessApp on the result and then compares sizes and colours.
 */
using Pelmora.ContentBuilder.Pictures;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;

namespace Pelmora.ContentBuilder.Tests.Pictures;

public sealed class AtlasTests
{
    [TestCase("", 40, TestName = "With full detail")]
    [TestCase("-SD", 20, TestName = "With half the detail")]
    public void PicturesFindTheirPartOfTheSheet(string version, int pixelsWide)
    {
        var folder = Directory.CreateTempSubdirectory("pelmora-atlas-").FullName;
        Directory.CreateDirectory(Path.Combine(folder, "content/toys"));
        File.WriteAllText(
            Path.Combine(folder, "content/toys/folder.xml"), "<Folder atlas='Toys'><Picture name='Red' border='4' /></Folder>");
        // Different heights make the sheet uneven, so a mixed-up place or size would show.
        foreach (var (name, color, height) in new[] { ("Red", "f00", 60), ("Green", "0f0", 20), ("Blue", "00f", 40) })
        {
            File.WriteAllText(
                Path.Combine(folder, $"content/toys/{name}.svg"),
                $"""
                <svg xmlns="http://www.w3.org/2000/svg" width="40" height="{height}">
                  <rect width="40" height="{height}" fill="#{color}" />
                </svg>
                """);
        }

        var build = new ContentBuild(Path.Combine(folder, "content"), Path.Combine(folder, "built"), [new PictureBuilder()]);
        Assert.That(build.Run(), string.Join('\n', build.Errors));

        using var app = new HeadlessApp(contentFolder: Path.Combine(folder, "built"));
        // The version is added to the tag of the sheet and so decides which texture is loaded; it
        // must be set before the first picture is looked up.
        Atlases.Current.Find = tag => Assets.Current.Find<Texture>(tag + version);
        var red = Assets.Current.Find<Picture>("Red")!;
        var cutOut = Assets.Current.Find<Texture>("Green")!;

        // Size and border stay the same for both versions, since they do not count the pixels of
        // the sheet.
        Assert.That((red.Size.X, red.Size.Y, red.Border.X), Is.EqualTo((40, 60, 4)));
        // Two opposite corners are tested, as a slightly wrong part would first show a neighbour
        // or a gap there.
        Assert.That(ColorAt(red, 0.02f, 0.02f), Is.EqualTo(Color.Hex("FF0000")));
        Assert.That(ColorAt(red, 0.98f, 0.98f), Is.EqualTo(Color.Hex("FF0000")));
        Assert.That(cutOut.Width, Is.EqualTo(pixelsWide));
        Assert.That(cutOut.GetPixel(pixelsWide / 2, cutOut.Height / 2), Is.EqualTo(Color.Hex("00FF00")));
        // The app is closed before its content folder is deleted, and again when the method ends,
        // so Dispose must bear a second call.
        app.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    private static Color ColorAt(Picture picture, float x, float y) => picture.Texture.GetPixel(
        (int)((picture.Uv.X + picture.Uv.Width * x) * picture.Texture.Width),
        (int)((picture.Uv.Y + picture.Uv.Height * y) * picture.Texture.Height));
}
