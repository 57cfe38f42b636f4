/*
 * Pins down the answers of small shared helpers, edge cases included: a number tree, bit fields,
 * text parsing, colors, easing and the copying of folders. Most tests call a function and compare
 * its result directly. Those that also read the log, or need frames to pass, create a headless app
 * first.
 */
using System.Numerics;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Frame;

/// <summary>Functions that many activities share, as tables of what they are asked and what they answer.</summary>
public sealed class SmallToolTests
{
    [Test]
    public void TreeStaysFlatAndFindsTheNextNumber()
    {
        using var app = new HeadlessApp();
        var tree = new AVLTree();
        // An empty tree answers -1, the same as when every number is too small, as for 71 below.
        Assert.That(tree.FindGreaterThanOrEqualTo(1), Is.EqualTo(-1));
        for (var i = 10; i <= 70; i += 10)
            tree.Add(i);
        // A second 50 must not be stored twice: the range further down lists it once.
        tree.Add(50);
        Assert.That(new[] { -4, 15, 20, 71 }.Select(tree.FindGreaterThanOrEqualTo), Is.EqualTo(new[] { 10, 20, 20, -1 }));

        tree.Delete(40);
        tree.Delete(10);
        // 99 was not added; deleting it must leave the tree as it is, without a line in the log.
        tree.Delete(99);
        Assert.That(tree.FindRangeInclusive(20, 60), Is.EqualTo(new[] { 20, 30, 50, 60 }));
        tree.Find(40);
        tree.Find(70);
        Assert.That(app.Logged, Is.EqualTo(new[] { "Nothing found!", "70 was found!" }));
    }

    [Test]
    public void BitsKeepOutOfEachOthersWay()
    {
        var container = 0;
        BitUtil.SetBits(0, true, ref container);
        BitUtil.SetBits(4, 5, 21, ref container);
        // This field reaches the sign bit, so the container turns negative. Reading must still
        // give 15 and not -1, which a shift that keeps the sign would produce.
        BitUtil.SetBits(28, 4, 15, ref container);
        // Writing must clear the old bits first: 21 merged with 9 would read as 29.
        BitUtil.SetBits(4, 5, 9, ref container);
        Assert.That((BitUtil.ReadBitsAsBool(0, container), BitUtil.ReadBitsAsInt(4, 5, container),
            BitUtil.ReadBitsAsInt(28, 4, container)),
            Is.EqualTo((true, 9, 15)));
        // Widths of 0 and 32 are the edges. In C#, shifting an int by 32 shifts it by 0, so a full
        // mask cannot come from a plain shift.
        Assert.That((BitUtil.CreateMask(3, 0), BitUtil.CreateMask(0, 32), BitUtil.CreateInverseMask(0, 4)),
            Is.EqualTo((0, -1, -16)));
    }

    /// <summary>
    /// Empty text gives the fallback of 5 quietly, but null gives 0. Spaces around a number are
    /// accepted, and text that is no number gives the fallback with a warning.
    /// </summary>
    [TestCase("", 5, false)]
    [TestCase(null, 0, false)]
    [TestCase(" -12 ", -12, false)]
    [TestCase("12b", 5, true)]
    public void NumbersComeOutOfAnyText(string? text, int number, bool warns)
    {
        using var app = new HeadlessApp();
        Assert.That((Utils.StringToInt(text, 5), app.TakeComplaints().Contains("This is not a valid number")),
            Is.EqualTo((number, warns)));
    }

    [Test]
    public void ColorsMix()
    {
        // Channels are scaled until the largest is 1, here by 2. Black has nothing to scale and
        // comes out as red, with its alpha kept.
        Assert.That(new Color(0.5f, 0.25f, 0).MaxBrightness(), Is.EqualTo(new Color(1, 0.5f, 0)));
        Assert.That(new Color(0, 0, 0, 0.5f).MaxBrightness(), Is.EqualTo(new Color(1, 0, 0, 0.5f)));
        Assert.That(new Color(1, 0.5f, 0).Subtract(new(0.5f, 1, 1)), Is.EqualTo(new Color(0.5f, 0.5f, 0)));
        // Doubling is not capped at 1, a channel of 0 still rises to 0.2, and alpha is untouched.
        Assert.That(ColorUtils.ShiftColor(new(0, 0.5f, 1, 0.3f), 2), Is.EqualTo(new Color(0.2f, 1, 2, 0.3f)));
        Assert.That((new Color(0, 0, 1).IsPrimaryPigment(), new Color(0, 1, 0).IsPrimaryPigment()), Is.EqualTo((true, false)));
    }

    /// <summary>
    /// From 350 to 10 is 20 degrees forward, so halfway is 360; the result is not wrapped back to
    /// 0.
    /// </summary>
    [TestCase(350, 10, 360)]
    [TestCase(10, 350, 0)]
    [TestCase(20, 40, 30)]
    public void AnglesGoTheShortWay(float start, float end, float half) =>
    Assert.That(Easing.Clerp(start, end, 0.5f), Is.EqualTo(half));

    /// <summary>
    /// Case does not matter, but digits are not taken as the number of a value and end up as
    /// Linear.
    /// </summary>
    [TestCase("easeOUTquad", EaseType.EaseOutQuad)]
    [TestCase("2", EaseType.Linear)]
    public void OnlyANameStandsForAValue(string text, EaseType value) =>
    Assert.That(EnumUtils.ParseEnum<EaseType>(text), Is.EqualTo(value));

    [Test]
    public void EasedPlacesIncludeBothEnds() => Assert.That(
        Easing.NewEase(Easing.EaseFunction(EaseType.Linear)!, default, new Vector3(4, 0, 0), slices: 3).Select(place => place.X),
        Is.EqualTo(new[] { 0, 1, 2, 3, 4 }));

    [Test]
    public void CopyOfAFolderReportsItsWay()
    {
        using var app = new HeadlessApp();
        var folder = Data.PDP_PATH;
        Directory.CreateDirectory(folder + "from/deep/er");
        File.WriteAllText(folder + "from/deep/er/note", "hello");
        var copier = new Pelmora.Engine.Scenes.Node().Add<KeystrokeManager>();
        var copying = copier.Run(Utils.DirectoryCopy(folder + "from", folder + "to", copySubDirs: true));
        app.Step(2);
        // Both counters reach 2, for the two nested folders, while the coroutine still runs. Its
        // end, not the counters, tells that the copy is finished.
        Assert.That((Utils.DirectoriesToCopy, Utils.DirectoriesCopied, copying.Running), Is.EqualTo((2, 2, true)));
        app.Step(2);
        Assert.That((File.ReadAllText(folder + "to/deep/er/note"), copying.Running), Is.EqualTo(("hello", false)));
    }
}
