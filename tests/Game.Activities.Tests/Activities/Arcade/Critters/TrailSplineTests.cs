using Pelmora.Activities.Arcade.Critters;

namespace Pelmora.Tests.Activities.Arcade.Critters;

public sealed class TrailSplineTests
{
    /// <summary>Ten units to the right and one up, of which a little over three are kept.</summary>
    [TestCase(0, 10, 1, 0)]
    [TestCase(0.6f, 10, 0.4f, 90)]
    [TestCase(2.1f, 8.9f, 0, 0)]
    [TestCase(50, 8, 0, 0)]
    public void ATrailLeadsBackRoundTheCorner(float distance, float x, float y, float angle)
    {
        var trail = new TrailSpline(3, 0.1f);
        for (var i = 0; i <= 44; i++)
            trail.HandleCurrentPosition(new(Math.Min(i, 40) / 4f, Math.Max(i - 40, 0) / 4f, 0));

        var point = trail.GetTrailingPoint(distance);
        Assert.That(new[] { point.X, point.Y, trail.GetTrailingAngle(distance) },
            Is.EqualTo(new[] { x, y, angle }).Within(0.001f));
    }
}
