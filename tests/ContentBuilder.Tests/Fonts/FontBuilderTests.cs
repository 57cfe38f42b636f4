using Pelmora.ContentBuilder.Fonts;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Tests.Fonts;

public sealed class FontBuilderTests
{
    [Test]
    public void TheFontOfThePacksCanBeRead()
    {
        var settings = new Dictionary<string, string> { ["from"] = "pack:@fontsource/fredoka/files/fredoka-latin-600-normal.woff" };
        var file = new FontBuilder().Build(new("", "fonts/folder.xml", "Fredoka", ".font", settings)).Single();

        using var font = SKTypeface.FromData(SKData.CreateCopy(file.Bytes.Span));
        Assert.That(font.FamilyName, Does.StartWith("Fredoka"));
        Assert.That(font.GetGlyphs("Aa1").All(glyph => glyph != 0));
    }
}
