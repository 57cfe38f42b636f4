/*
 * Builds a pattern of strewn apples in memory and checks that its tile repeats without a seam, by
 * comparing the top row of pixels with the bottom row.
 */
using Pelmora.ContentBuilder.Coloring;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Tests.Coloring;

public sealed class PatternBuilderTests
{
    [Test]
    public void AStrewnPatternHasNoSeam()
    {
        var settings =
            new Dictionary<string, string> { ["from"] = "flat/red-apple", ["ground"] = "#FFFFFF", ["dots"] = "#2060E0" };
        var source = new Source("", "folder.xml", "Apples", ".pattern", settings) { Line = 1 };
        var file = new PatternBuilder().Build(source).First(asset => asset.Name == "Pattern_Apples/texture");
        using var tile = SKBitmap.Decode(file.Bytes.Span);

        // Of neighbours anywhere, few differ much; were something cut off at an edge, many would there.
        var seam = Enumerable.Range(0, tile.Width).Count(x => Differ(tile.GetPixel(x, 0), tile.GetPixel(x, tile.Height - 1)));
        Assert.That(seam, Is.LessThan(12));
        // Ground and dots have blue of 255 and 224, so a blue below 100 comes from an apple.
        Assert.That(Enumerable.Range(0, tile.Width).Any(x => tile.GetPixel(x, 0).Blue < 100), "an apple lies on the edge");
    }

    /// <summary>
    /// Sums the three channel differences and ignores alpha; white against #2060E0 gives 223 + 159
    /// + 31 = 413.
    /// </summary>
    private static bool Differ(SKColor one, SKColor other) =>
        Math.Abs(one.Red - other.Red) + Math.Abs(one.Green - other.Green) + Math.Abs(one.Blue - other.Blue) > 120;
}
