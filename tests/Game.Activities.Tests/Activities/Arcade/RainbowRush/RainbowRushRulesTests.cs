/*
 * Checks two rules of the rainbow ride that need no running game: how paints mix and which world
 * is chosen.
 */
using Pelmora.Activities.Arcade.RainbowRush;
using static Pelmora.Activities.Arcade.RainbowRush.RainbowRushSimpleColorName;

namespace Pelmora.Tests.Activities.Arcade.RainbowRush;

public sealed class RainbowRushRulesTests
{
    /// <summary>
    /// Pairs without a mixture of their own, such as Blue on Blue or Blue on White, come out Red.
    /// </summary>
    [TestCase(Yellow, Blue, Green)]
    [TestCase(Blue, Red, Purple)]
    [TestCase(Red, Yellow, Orange)]
    [TestCase(Blue, Blue, Red)]
    [TestCase(White, Blue, Red)]
    public void TwoPaintsMix(RainbowRushSimpleColorName color, RainbowRushSimpleColorName sprayed,
        RainbowRushSimpleColorName mix) =>
        Assert.That(RainbowRushSimpleColorMethods.Combine(color, sprayed), Is.EqualTo(mix));

    /// <summary>
    /// The cases stand on both sides of the season's edges: within it Winter overrules the sign,
    /// outside it the sign decides, whatever its capitals.
    /// </summary>
    [TestCase("", "2026-05-10", RainbowRushTheme.Default)]
    [TestCase("OuterSPACE", "2026-12-15", RainbowRushTheme.Space)]
    [TestCase("space", "2026-12-16", RainbowRushTheme.Winter)]
    [TestCase("space", "2027-01-31", RainbowRushTheme.Winter)]
    [TestCase("space", "2027-02-01", RainbowRushTheme.Space)]
    [TestCase("space in winter", "2026-05-10", RainbowRushTheme.Winter)]
    public void TheSignAndTheSeasonChooseTheWorld(string selector, string day, RainbowRushTheme theme) =>
        Assert.That(RainbowRushThemes.Choose(selector, DateTime.Parse(day)), Is.EqualTo(theme));
}
