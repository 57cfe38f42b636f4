/*
 * Checks the slide track of Rainbow Rush on templates spawned from the assets, without a ride. The
 * tests link sections by hand with AddSection and then ask them for path ends, colours and the
 * next section. The last one needs no template and drives the colour selector alone.
 */
using System.Numerics;
using Pelmora.Activities.Arcade.RainbowRush;
using Pelmora.Activities.Arcade.RainbowRush.Track;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;

namespace Pelmora.Tests.Activities.Arcade.RainbowRush;

public sealed class RainbowRushTrackTests
{
    /// <summary>
    /// No test reads this field. It is kept so that End can dispose the game that Begin made.
    /// </summary>
    private HeadlessGame _game = null!;

    [SetUp]
    public void Begin() => _game = new();

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void EverySectionEndsWhereItsLineAndItsSurfaceDo()
    {
        foreach (var name in Assets.Current.NamesOf<Template>().Where(name => name.StartsWith("Rush", StringComparison.Ordinal)))
        {
            if (Assets.Current.Find<Template>(name) is not { } template
                || !template.Holds<RainbowRushSlideSection>() && !template.Holds<RainbowRushSplitSlideSection>())
                continue;
            var section = template.Spawn<RainbowRushBaseSlideSection>();
            // A split section has several paths and a plain one a single Path, put in a list here
            // so that one loop serves both.
            var paths = section is RainbowRushSplitSlideSection split ? split.Paths : [((RainbowRushSlideSection)section).Path];
            foreach (var path in paths)
            {
                var end = path.AttachPoint.Position;
                // Sampled just short of the full length, because past it GetPosition answers the
                // zero vector and not the end point.
                Assert.That(Vector3.Distance(path.GetPosition(path.TotalLength * 0.9999f), end), Is.LessThan(0.05f), name);
                Assert.That(path.GetPosition(path.TotalLength + 0.1f), Is.EqualTo(Vector3.Zero), name);
                // The first section of a track leads along x.
                Assert.That(((Model)section.Renderers[0]).Bounds.Max.X, Is.EqualTo(end.X).Within(0.05f), name);
            }
        }
    }

    [Test]
    public void CrayonsChangeFromTheSecondSectionAheadOn()
    {
        var chain = new List<RainbowRushBaseSlideSection>();
        for (var i = 0; i < 5; i++)
        {
            var section = Spawn("RushStraightV1");
            section.Initialize(RainbowRushSimpleColorName.Red, new());
            chain.LastOrDefault()?.AddSection(section, 0);
            chain.Add(section);
        }

        // The 2 spares the section itself and the one after it, so sections 0 and 1 stay red and
        // the other three of the five turn blue.
        chain[0].SetColor(RainbowRushSimpleColorName.Blue, 2);
        Assert.That(chain.Select(section =>
            section.Obstacles.CollectableSets.Single(set => set.IsCorrectColor).Collectables[0].Color), Is.EqualTo(
                new[] { RainbowRushSimpleColorName.Red, RainbowRushSimpleColorName.Red }.Concat(
                    Enumerable.Repeat(RainbowRushSimpleColorName.Blue, 3))));
    }

    [Test]
    public void AForkLeadsToTheNearerEnd()
    {
        var fork = Spawn("RushSplit");
        var (left, right) = (Spawn("RushTunnel"), Spawn("RushTunnel"));
        fork.AddSection(left, 0);
        // With its second exit still open, the fork itself counts as an end beside the left
        // branch.
        Assert.That(fork.GetFarthestSections(), Is.EqualTo(new[] { left, fork }));
        fork.AddSection(right, 1);

        // Looking along x, the right side is that of lower z.
        Assert.That(fork.GetNextSection(new(20, 0, 1)), Is.EqualTo(left));
        Assert.That(fork.GetNextSection(new(20, 0, -1)), Is.EqualTo(right));
        // At z = 0 both ends are equally near, and the branch at index 0 wins.
        Assert.That(fork.GetNextSection(new(20, 0, 0)), Is.EqualTo(left));
    }

    [TestCase(3, 2, 0)]
    [TestCase(4, 2, 1)]
    [TestCase(4, 1, 2)]
    public void TheColoursOfAHarderStretchBeginAtAJoint(int sets, int position, int expected)
    {
        // Red tells the set and green the place in it, so any red above zero means that set 0 has
        // been left.
        RainbowRushSlideColorSelector.ColorSet SetOf(int number) =>
            new() { Colors = [.. Enumerable.Range(0, 5).Select(place => new Engine.Values.Color(number / 10f, place / 10f, 0))] };
        var colors = Enumerable.Range(0, sets).Select(SetOf).ToArray();
        var selector = new RainbowRushSlideColorSelector { Colors = colors, WinterColors = colors };
        selector.GetColor(0, position, RainbowRushTheme.Default, out _);
        var color = selector.GetColor(1, position + 1, RainbowRushTheme.Default, out var number);

        // Only the case (4, 2, 1) changes sets and starts again at number 0. The others go on in
        // set 0, at numbers 3 and 2.
        var hasChanged = expected == 1;
        Assert.That((color.R > 0, number), Is.EqualTo((hasChanged, hasChanged ? 0 : position + 1)));
    }

    private static RainbowRushBaseSlideSection Spawn(string name) =>
        Assets.Current.Find<Template>(name)!.Spawn<RainbowRushBaseSlideSection>();
}
