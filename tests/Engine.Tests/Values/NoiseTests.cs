/*
 * Samples Noise.Perlin along a straight line and checks that 4000 values use nearly the whole
 * range from 0 to 1.
 */
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Tests.Values;

public sealed class NoiseTests
{
    [TestCase(-20, -3.3f, 0.01f, 0, TestName = "Noise across zero")]
    [TestCase(9876.5f, 10_900, 0, 0.01f, TestName = "Noise upwards and far out")]
    public void RollsWithoutLeaps(float x, float y, float stepX, float stepY)
    {
        // Steps of 0.01 cover 40 units, from -20 to 20 in the first case.
        var values = Enumerable.Range(0, 4000).Select(i => Noise.Perlin(x + i * stepX, y + i * stepY)).ToArray();

        Assert.That(values.Min(), Is.InRange(0, 0.25f));
        Assert.That(values.Max(), Is.InRange(0.75f, 1));
        Assert.That(values.Zip(values.Skip(1), (one, next) => MathF.Abs(one - next)).Max(), Is.LessThan(0.02f));
    }
}
