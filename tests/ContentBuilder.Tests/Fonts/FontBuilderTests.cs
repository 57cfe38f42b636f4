/*
 * Packs two web fonts into one file and checks that both faces can be loaded from it by index,
 * with the right weight and letters.
 */
using Pelmora.ContentBuilder.Fonts;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Tests.Fonts;

public sealed class FontBuilderTests
{
    [TestCase(0, 600, "Aa1")]
    [TestCase(1, 700, "Ł")]
    public void TheFontsOfThePacksCanBeReadFromOneFile(int index, int weight, string letters)
    {
        const string files = "pack:@fontsource/fredoka/files/fredoka-latin";
        var settings = new Dictionary<string, string> { ["from"] = $"{files}-600-normal.woff {files}-ext-700-normal.woff" };
        var file = new FontBuilder().Build(new("", "fonts/folder.xml", "Fredoka", ".font", settings)).Single();

        using var font = SKTypeface.FromData(SKData.CreateCopy(file.Bytes.Span), index);
        Assert.That(font.FamilyName, Does.StartWith("Fredoka"));
        Assert.That(font.FontWeight, Is.EqualTo(weight));
        // Glyph 0 is what a font gives for a letter it lacks; "Ł" needs the extended font.
        Assert.That(font.GetGlyphs(letters).All(glyph => glyph != 0));
    }
}
