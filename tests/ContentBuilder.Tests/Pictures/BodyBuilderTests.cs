/*
 * Draws button bodies in several shapes and checks that the coloured face has just the size asked
 * for, while rim and shadow hang over it. The overhang is read from the text of the second asset
 * and used to find the face within the pixels of the first.
 */
using Pelmora.ContentBuilder.Pictures;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Tests.Pictures;

public sealed class BodyBuilderTests
{
    [TestCase("pebble", "100", 100, 100)]
    [TestCase("round", "300 100", 300, 100)]
    [TestCase("bubble", "300 100", 300, 100)]
    public void FaceFillsWhatNothingHangsOverOf(string shape, string size, int width, int height)
    {
        var assets = new BodyBuilder().Build(new("", "kit/folder.xml", "Go", ".body", new Dictionary<string, string>
        {
            ["from"] = shape,
            ["color"] = "Leaf",
            ["size"] = size,
            ["detail"] = "1",
        }) { Line = 1 }).ToArray();
        using var pixels = SKBitmap.Decode(assets[0].Bytes.Span);
        // The four numbers are left, bottom, right and top, so the face starts at the first and
        // the last.
        var over = assets[1].Text.Split("overhang=\"")[1].Split('"')[0].Split(' ').Select(float.Parse).ToArray();
        var (left, top) = ((int)over[0], (int)over[3]);

        Assert.That((pixels.Width - over[0] - over[2], pixels.Height - over[1] - over[3]),
            Is.EqualTo(((float)width, (float)height)).Within(1));
        Assert.That(IsGreen(pixels.GetPixel(left + 3, top + height / 2)), Is.True, "the face reaches to its edge");
        Assert.That(IsGreen(pixels.GetPixel(left + width / 2, top + height - 3)), Is.True);
        Assert.That(pixels.GetPixel(left - 3, top + height / 2).Red, Is.GreaterThan(240), "and the white rim begins behind it");
    }

    /// <summary>
    /// White and grey have equal green and red, so the margin of 40 rules out the rim.
    /// </summary>
    private static bool IsGreen(SKColor color) => color.Green > color.Red + 40;
}
