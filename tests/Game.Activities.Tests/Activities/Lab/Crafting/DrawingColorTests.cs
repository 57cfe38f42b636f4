/*
 * Paints a texture from known colours and checks which two main colours the texture's own sampling
 * finds in it. A letter of the case becomes one row of fifty equal pixels, so the case string sets
 * how often a colour occurs and in which order. What comes back is matched to the nearest known
 * colour, so the result can be read as letters.
 */
using Pelmora.Activities.Lab.Crafting;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Activities.Lab.Crafting;

public sealed class DrawingColorTests
{
    // Each letter is a colour of the drawing, and each fiftieth pixel counts.
    [TestCase("rrrr", "r r", TestName = "One colour is both")]
    [TestCase("r", "r r", TestName = "A single sample is a colour too")]
    [TestCase("rrrrbb", "r b", TestName = "Two colours")]
    [TestCase("rrrrrrrrbbbbbwwwwggyykpc", "r w", TestName = "Of many, the one that stands out most")]
    public void TheMainColoursAreFound(string samples, string found)
    {
        using var app = new DrawingApp();
        var colors = new Dictionary<char, Color>
        {
            ['r'] = Color.Hex("EE3340"), ['b'] = Color.Hex("2F7BEE"), ['g'] = Color.Hex("3FB35A"), ['y'] = Color.Hex("FFD43B"),
            ['w'] = Color.White, ['k'] = Color.Black,
            ['p'] = Color.Hex("7A4FE6"), ['c'] = Color.Hex("6CECC8"),
        };
        // The width of 50 in the next step must equal this repeat count, or rows would mix
        // colours. "rrrrbb" gives six rows.
        var pixels = samples.SelectMany(letter => Enumerable.Repeat(BitConverter.GetBytes(colors[letter].ToVertex()), 50))
            .SelectMany(pixel => pixel);

        var main = Texture.FromPixels(50, samples.Length, [.. pixels]).SampleColorFromTexture();

        var letters = main.Select(
            color => colors.MinBy(known => System.Numerics.Vector4.Distance(known.Value.ToVector(), color.ToVector())).Key);
        Assert.That(string.Join(' ', letters), Is.EqualTo(found));
    }
}
