/*
 * Checks paths, followers and bent meshes. A SplinePath turns points into a line that is measured
 * by length, a SplineFollower moves its node along that line, and a SplineMesh repeats a strip
 * along it and shows the result through a Model on the same node. The expected places are worked
 * out from short paths, and the app is advanced before the work of a follower or mesh is read.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Splines;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Tests.Splines;

public sealed class SplineTests
{
    private static SplinePath Path(SplineKind kind, params Vector3[] points) =>
        (SplinePath)new Node("Path").Add(new SplinePath { Kind = kind, Points = points });

    // A quarter of a circle, as four points that describe it best.
    private const float Handle = 0.5523f;

    [TestCase(SplineKind.Straight, 2, TestName = "A corner")]
    [TestCase(SplineKind.Bezier, MathF.PI / 2, TestName = "A quarter of a circle")]
    public void LengthIsMeasuredAlongTheLine(SplineKind kind, float length)
    {
        using var app = new HeadlessApp();
        var path = kind == SplineKind.Straight
            ? Path(kind, new(1, 0, 0), new(1, 1, 0), new(0, 1, 0))
            : Path(kind, new(1, 0, 0), new(1, Handle, 0), new(Handle, 1, 0), new(0, 1, 0));
        Assert.That(path.Length, Is.EqualTo(length).Within(0.01f));
        // Both shapes are mirrored about the line x = y, so the point halfway along has equal X
        // and Y.
        Assert.That(path.PointAt(0.5f).X, Is.EqualTo(path.PointAt(0.5f).Y).Within(0.01f), "half of the way is in the middle");
    }

    [Test]
    public void ASmoothPathPassesItsPointsWithoutOvershoot()
    {
        using var app = new HeadlessApp();
        // The gaps of 0.2 and 7.8 differ widely, which is where a smooth curve easily swings past
        // its points.
        Vector3[] points = [new(0, 0, 0), new(0.2f, 0, 0), new(8, 0, 0), new(8, 5, 0)];
        var path = Path(SplineKind.Smooth, points);
        foreach (var point in points)
            Assert.That(path.Samples.Min(sample => Vector3.Distance(sample, point)), Is.LessThan(0.2f));
        Assert.That(path.Samples.Select(sample => sample.X), Is.All.InRange(-0.05f, 8.7f));

        path.IsClosed = true;
        Assert.That(path.PointAt(1), Is.EqualTo(points[0]));
    }

    [Test]
    public void AFollowerGoesToTheEndAndSaysSo()
    {
        using var app = new HeadlessApp();
        var path = Path(SplineKind.Straight, new(0, 0, 0), new(0, 0, 6), new(4, 0, 6));
        path.Node.Position = new(10, 0, 0);
        var follower = (SplineFollower)new Node("Pet")
            .Add(new SplineFollower { Path = path, Speed = 4, TurnsAlong = true, SizeAlong = new([new(0, 1), new(1, 0.5f)]) });
        var arrivals = 0;
        follower.EndReached.Add(() => arrivals++);
        app.Advance(2);
        // Two seconds at speed 4 make 8 units: 6 on the first leg and 2 on the second, plus the 10
        // by which the path's node is moved in X. The second leg runs along X, hence the angle of
        // 90.
        Assert.That((follower.Node.Position.X, follower.Node.Position.Z, follower.Node.LocalAngles.Y),
            Is.EqualTo((12f, 6f, 90f)).Using<float>((a, b) => MathF.Abs(a - b) < 0.1f));

        // The path is 10 long, so its end is reached after 2.5 seconds. The time left over must
        // not report a second arrival.
        app.Advance(2);
        Assert.That((follower.Node.Position, follower.Node.LocalScale.X, arrivals), Is.EqualTo((new Vector3(14, 0, 6), 0.5f, 1)));
        follower.Restart();
        app.Step();
        Assert.That(follower.Distance, Is.EqualTo(4 / 60f).Within(0.001f));

        follower.IsFollowing = false;
        // A distance set by hand still places the node while following is off, here at the corner,
        // and time does not carry it on.
        follower.Distance = 6;
        app.Advance(1);
        Assert.That(Vector3.Distance(follower.Node.Position, new(10, 0, 6)), Is.LessThan(0.1f));
    }

    [Test]
    public void AMeshIsBentAlongAGrowingPath()
    {
        using var app = new HeadlessApp();
        // A strip that is one unit long, with two corners at each end.
        var strip = new Mesh
        {
            Positions = [new(-1, 0, 0), new(1, 0, 0), new(-1, 0, 1), new(1, 0, 1)],
            Normals = [Vector3.UnitY, Vector3.UnitY, Vector3.UnitY, Vector3.UnitY],
            Indices = [0, 2, 1, 1, 2, 3],
            Parts = [new("all", 0, 6)],
            Bounds = new(new(0, 0, 0.5f), new(2, 0, 1)),
        };
        var path = Path(SplineKind.Straight, new(0, 0, 0), new(0, 0, 8));
        var pipe = (SplineMesh)path.Node.Add(new SplineMesh { Part = strip, Count = 4 });
        app.Step();
        var model = path.Node.Get<Model>();
        // Four copies of 4 corners and 6 indices make 16 and 24. The copies are stretched to 2
        // units each to fill the length of 8.
        Assert.That((model.Mesh!.Positions.Length, model.Mesh.Parts[0].IndexCount, model.Bounds),
            Is.EqualTo((16, 24, new Bounds(new(0, 0, 4), new(2, 0, 8)))));

        path.AddPoint(new(8, 0, 8));
        pipe.Count = 8;
        app.Step();
        // The last corner lies at x = 1 in the strip. With the path turned from Z to X, that side
        // points towards negative Z, which gives 8 - 1 = 7.
        Assert.That(model.Bounds.Max.X, Is.EqualTo(8).Within(0.1f));
        // Around the corner the strip lies across the other axis.
        Assert.That(model.Mesh.Positions[^1].Z, Is.EqualTo(7).Within(0.01f));
    }
}
