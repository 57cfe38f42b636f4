/*
 * Checks small helpers for values: damping, a ring buffer, a shuffled set, scattered points,
 * curves and a pool of nodes. Most are called directly with a frame time or input given by the
 * test. The sampler and the pool run inside a HeadlessApp.
 */
using System.Numerics;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Frame;

public sealed class ValueTests
{
    /// <summary>
    /// The expected values fit 10 · (1 − (1 + 10t) · e^(−10t)): 2.64 at 0.1 s and 9.08 at 0.4 s.
    /// The check inside the loop rules out overshoot at any frame, which the final value alone
    /// would not show.
    /// </summary>
    [TestCase(0.1f, 2.64f)]
    [TestCase(0.4f, 9.08f)]
    [TestCase(1, 10)]
    public void DampedValueArrivesWithoutSwinging(float seconds, float value)
    {
        var damped = new DampenedFloat();
        for (var i = 0; i < MathF.Round(seconds * 60); i++)
            Assert.That(damped.Update(10, 1 / 60f), Is.LessThanOrEqualTo(10));
        Assert.That(damped.CurrentValue, Is.EqualTo(value).Within(0.03f));
    }

    /// <summary>
    /// From 350 to 10 the short way is 20 degrees up. The value runs on to 370 and is not wrapped
    /// back to 10, so a reader of CurrentValue must expect angles above 360.
    /// </summary>
    [Test]
    public void DampedAngleTurnsTheShortWay()
    {
        var angle = new DampenedAngle(350);
        for (var i = 0; i < 90; i++)
            Assert.That(angle.Update(10, 1 / 60f), Is.InRange(350, 370));
        Assert.That(angle.CurrentValue, Is.EqualTo(370).Within(0.01f));
    }

    /// <summary>
    /// Index 0 is the newest entry. With room for three, "d" pushes out "a", and the indices -1 and
    /// 3 give null instead of throwing.
    /// </summary>
    [Test]
    public void RingBufferForgetsTheOldest()
    {
        var last = new RingBuffer<string>(3);
        foreach (var word in new[] { "a", "b", "c", "d" })
            last.Add(word);

        Assert.That(Enumerable.Range(-1, 5).Select(last.ValueAt), Is.EqualTo(new[] { null, "d", "c", "b", null }));
        Assert.That((last.Contains("a"), last.Contains("b")), Is.EqualTo((false, true)));
    }

    /// <summary>
    /// Three draws make a full pass, and a new pass may not open with the value that closed the one
    /// before. The 0 at the start is not in the set, so the first pass has nothing to clash with.
    /// </summary>
    [Test]
    public void RandomizedSetGivesAllOnceAndNothingTwiceRunning()
    {
        var set = new RandomizedSet<int>([1, 2, 3], seed: 5);
        var last = 0;
        for (var pass = 0; pass < 50; pass++)
        {
            var drawn = new[] { set.Next(), set.Next(), set.Next() };
            Assert.That(drawn, Is.EquivalentTo(new[] { 1, 2, 3 }));
            Assert.That(drawn[0], Is.Not.EqualTo(last));
            last = drawn[2];
        }
    }

    [Test]
    public void StrewnPointsKeepTheirDistance()
    {
        using var app = new HeadlessApp();
        var points = PoissonDiskSampler.SamplePoints(new(5, -5, 10, 10), 1);
        // Skip(i + 1) compares each pair once and never a point with itself, which would give
        // distance 0.
        var nearest = points.SelectMany((one, i) => points.Skip(i + 1).Select(other => Vector2.Distance(one, other))).Min();

        Assert.That(points, Has.Count.GreaterThan(50).And.All.Matches<Vector2>(new Rect(5, -5, 10, 10).Contains));
        Assert.That(nearest, Is.GreaterThanOrEqualTo(1));
    }

    /// <summary>
    /// The middle sample is a quarter of each end plus half of the control point: (1, 1). A
    /// PointCount of 10 yields 11 points, both ends included.
    /// </summary>
    [Test]
    public void CurvesMeetTheirEnds()
    {
        var samples = new Vector2[3];
        BezierCurve.Bezier2D([new(0, 0), new(1, 2), new(2, 0)], samples);
        var path = new BezierPath { PointCount = 10 };
        path.CreateCurve([.. Enumerable.Range(0, 7).Select(x => new Vector3(x, 0, 0))]);

        Assert.That(samples, Is.EqualTo(new Vector2[] { new(0, 0), new(1, 1), new(2, 0) }));
        Assert.That((path.PathPoints.Count, path.PathPoints[6].X), Is.EqualTo((11, 3)));
    }

    /// <summary>
    /// A despawned node leaves the active list and is handed out again as the same object.
    /// </summary>
    [Test]
    public void PoolReusesWhatIsFree()
    {
        using var app = new HeadlessApp();
        app.Write("Spark.xml", """<Node active="false" />""");
        var pool = new SpawnPool();
        var spark = app.App.Get<Pelmora.Engine.Content.Assets>().Find<Pelmora.Engine.Content.Template>("Spark")!;
        var (first, second) = (pool.Spawn(spark)!, pool.Spawn(spark)!);
        pool.Despawn(first);

        Assert.That(pool.GetAllActive(spark), Is.EqualTo(new[] { second }));
        Assert.That(pool.Spawn(spark), Is.SameAs(first));
        // Destroyed behind the pool's back, so DestroyAll meets a node that is already gone and
        // must still reach the second.
        first.Destroy();
        pool.DestroyAll();
        Assert.That(second.Exists(), Is.False);
    }
}
