/*
 * Checks how many plain and animated messes CountMesses returns for scores from 0 to 999, with its
 * other two arguments fixed.
 */
using Pelmora.Activities.Arcade.IceCream;

namespace Pelmora.Tests.Activities.Arcade;

public sealed class IceCreamScoreTests
{
    [TestCase(0, 0, 0)]
    [TestCase(1, 1, 1)]
    [TestCase(30, 1, 3)]
    [TestCase(150, 4, 2)]
    [TestCase(999, 7, 3)]
    public void AHigherTowerLeavesALongerRow(int score, int plain, int animated) =>
        Assert.That(IceCreamScoreStack.CountMesses(score, 300, 15), Is.EqualTo((plain, animated)));
}
