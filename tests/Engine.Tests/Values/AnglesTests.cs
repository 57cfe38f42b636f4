/*
 * Checks Angles.Turn by turning unit vectors about one axis at a time, and Angles.Of by reading
 * the three angles back from such a turn.
 */
using System.Numerics;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Tests.Values;

public sealed class AnglesTests
{
    [TestCase(0, 0, 90, 1, 0, 0, 0, 1, 0, TestName = "About z, right becomes up")]
    [TestCase(0, 90, 0, 0, 0, 1, 1, 0, 0, TestName = "About y, ahead becomes right")]
    [TestCase(90, 0, 0, 0, 1, 0, 0, 0, 1, TestName = "About x, up becomes ahead")]
    public void TurnsAreLeftHanded(float x, float y, float z, float a, float b, float c, float toA, float toB, float toC) =>
        Assert.That((Vector3.Transform(new(a, b, c), Angles.Turn(x, y, z)) - new Vector3(toA, toB, toC)).Length(),
            Is.LessThan(1e-5f));

    /// <summary>
    /// The angles must return as given, in degrees: 350 read back as -10 would be 360 off and fail.
    /// </summary>
    [TestCase(30, 200, 340)]
    [TestCase(350, 10, 5)]
    [TestCase(90, 40, 0)]
    public void AnglesReadBack(float x, float y, float z) =>
        Assert.That((Angles.Of(Angles.Turn(x, y, z)) - new Vector3(x, y, z)).Length(), Is.LessThan(0.05f));
}
