/*
 * Checks the image steps that turn a photo into outlines, shadows and highlights. The pictures are
 * nine pixels square, either plain or with a stripe one pixel wide in the middle column, so
 * expected values can be written down pixel by pixel. Process() takes a picture in and works on
 * it, and RunProcess() repeats the work on the same picture with other settings; the results are
 * then read from properties such as Filtered and ContrastVariance.
 */
using Pelmora.Creations.Images;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Creations.Images;

public sealed class ImageProcessTests
{
    private static readonly IntVec2 Nine = new(9, 9);

    [Test]
    public void AThinLineIsDrawnWithItsMiddle()
    {
        // The selected pixel lies in a corner, far from the stripe, so that its mark does not
        // disturb the row that is checked below.
        var outline = new OutlineProcess { SelectedPixel = new(8, 0) };
        outline.Process(Stripe(ground: 1, stripe: 0));
        Assert.That(Rows(outline.ContrastVariance), Is.EqualTo(new[]
        {
            "0 0 0 0 0 0 0 0 0",
            "0 0 0 0 0 0 0 0 0",
            "0 0 0 52 0 52 0 0 0",
            "0 0 52 199 199 199 52 0 0",
            "0 0 52 199 199 199 52 0 0",
            "0 0 52 199 199 199 52 0 0",
            "0 0 0 52 0 52 0 0 0",
            "0 0 0 0 0 0 0 0 0",
            "0 0 0 0 0 0 0 0 0",
        }));

        string RowOf(PixelArray picture, int y) =>
            string.Join(' ', Enumerable.Range(0, 9).Select(x => picture.Pixels[x, y].ToHex()[..6]));
        // Row 4 follows the variances above: 0 gives white, 52 a grey and 199 black. With the
        // cut-off and the black point both at 52, the second run turns the greys white and leaves
        // only black and white.
        Assert.That(RowOf(outline.Filtered, 4), Is.EqualTo("FFFFFF FFFFFF A7A7A7 000000 000000 000000 A7A7A7 FFFFFF FFFFFF"));
        Assert.That(RowOf(outline.Filtered, 0), Does.EndWith("FFFFFF FF0000"), "the selected pixel is marked");
        Assert.That(outline.LumTexture().GetPixel(8, 0), Is.EqualTo(Color.White), "but not here");

        outline.RunProcess(new EdgeSettings { LowContrastCutOff = 52, BlackPoint = 52 });
        Assert.That(RowOf(outline.Filtered, 4),
            Is.EqualTo("FFFFFF FFFFFF FFFFFF 000000 000000 000000 FFFFFF FFFFFF FFFFFF"), "without greys between");
    }

    /// <summary>
    /// The same faint stripe, 0.7 on 0.5, gives a contrast of 40, or 18 when the edge directions
    /// are averaged.
    /// </summary>
    [TestCase(true, 18, TestName = "Grain is weakened")]
    [TestCase(false, 40, TestName = "Unless it is wanted")]
    public void AFaintStripe(bool averages, int strength)
    {
        var outline = new OutlineProcess { AverageEdgeDirections = averages };
        outline.Process(Stripe(ground: 0.5f, stripe: 0.7f));
        Assert.That(outline.ContrastVariance[3, 4], Is.EqualTo(strength));
    }

    [Test]
    public void TheSelectedPixelIsExplained()
    {
        List<string> lines = [];
        void Keep(LogLevel level, string line) => lines.Add(line);
        // Log.Logged is static and shared, so the handler is taken off again after the one call;
        // otherwise it would go on collecting lines from other tests.
        Log.Logged += Keep;
        new OutlineProcess { SelectedPixel = new(4, 4) }.Process(Stripe(ground: 1, stripe: 0));
        Log.Logged -= Keep;
        // All of it is one log entry with line breaks inside. The stripe differs from both sides
        // by 199 but not from the pixels above and below, so only the horizontal value passes its
        // limit (199 against 104.5, and 0 against 5).
        Assert.That(lines, Is.EqualTo(new[]
        {
            "Selected Pixel: 5\nLeft Px: 199 - Right Px: 199\nUseHorz: True Horz Val: 199 Horz Diff: 0 Horz Lim: 104.5"
            + "\nBelow Px: 0 - Above Px: 0\nUseVert: False Vert Val: 0 Vert Diff: 0 Vert Lim: 5\n",
        }));
    }

    /// <summary>
    /// Shadow 1 and highlight 0 mean that nothing is drawn. The cases at 0.22 and 0.57 lie in the
    /// band between the two, where neither shows.
    /// </summary>
    [TestCase(0.1f, 0.29f, 0, TestName = "The darkest shadow")]
    [TestCase(0.16f, 0.734f, 0, TestName = "A faint one")]
    [TestCase(0.22f, 1, 0, TestName = "No shadow any more")]
    [TestCase(0.57f, 1, 0, TestName = "Not yet a highlight")]
    [TestCase(0.8f, 1, 0.335f, TestName = "A faint highlight")]
    [TestCase(1, 1, 0.7f, TestName = "The brightest")]
    public void ShadowsAndHighlights(float light, float shadow, float highlight)
    {
        var shadows = new ShadowProcess();
        shadows.Process(Plain(light), new ShadowSettings { EvaluateHighlights = true });
        Assert.That(shadows.Filtered.Pixels[8, 8].G, Is.EqualTo(shadow).Within(0.001f));
        Assert.That(shadows.Highlights!.Pixels[8, 8].G, Is.EqualTo(highlight).Within(0.001f));
        // Run without settings, the same object must drop the highlights of the run before and not
        // keep them.
        shadows.RunProcess();
        Assert.That(shadows.Highlights, Is.Null, "nobody has asked for them this time");
    }

    /// <summary>
    /// The greys left lie on steps of 1/32: 0.51 * 32 = 16.32 goes down to 16/32 = 0.5, and 0.55 *
    /// 32 = 17.6 to 17/32 = 0.53125. Both are exact as floats, so no tolerance is needed.
    /// </summary>
    [TestCase(0.51f, 0.5f)]
    [TestCase(0.55f, 0.53125f)]
    public void OnlySoManyGreysAreLeft(float light, float left)
    {
        var shadows = new ShadowProcess();
        shadows.Process(Plain(light), new ShadowSettings { ShadBlackPoint = 0, ShadWhitePoint = 1, ShadBlackOutput = 0 });
        Assert.That(shadows.Filtered.Pixels[0, 0], Is.EqualTo(new Color(left, left, left)));
    }

    [Test]
    public void TheHistogramCountsTheLightOfThePhoto()
    {
        var shadows = new ShadowProcess();
        shadows.Process(Stripe(ground: 0.2f, stripe: 0.805f));
        shadows.AnalyzeLevelsDistribution();
        var bars = shadows.GetHistogram();
        // 100 columns for 256 counts: the ground is number 51, the stripe 206.
        string ColumnOf(int x) => $"{bars.GetPixel(x, 0).ToHex()} {bars.GetPixel(x, 20).ToHex()} {bars.GetPixel(x, 255).ToHex()}";
        // Count 51 falls at 51 * 100 / 256 = 19.9, thus in column 20. The ground fills 72 of the
        // 81 pixels, so its bar is the highest and reaches the top. Column 10 has no pixels and is
        // red only in row 0.
        Assert.That(ColumnOf(20), Is.EqualTo("FF0000FF FF0000FF FF0000FF"));
        Assert.That(ColumnOf(10), Is.EqualTo("FF0000FF FFFFFFFF FFFFFFFF"));
    }

    private static PixelArray Plain(float light) => new(Nine, new Color(light, light, light));

    private static PixelArray Stripe(float ground, float stripe)
    {
        var picture = Plain(ground);
        for (var y = 0; y < picture.H; y++)
            picture.Pixels[4, y] = new(stripe, stripe, stripe);
        return picture;
    }

    /// <summary>
    /// The first index is x, so the array is turned here to print one line per y.
    /// </summary>
    private static IEnumerable<string> Rows(int[,] values) =>
        Enumerable.Range(0, values.GetLength(1))
            .Select(y => string.Join(' ', Enumerable.Range(0, values.GetLength(0)).Select(x => values[x, y])));
}
