using System.Numerics;

namespace Pelmora.Tests.Drawing;

public sealed class StrokeTests
{
    private readonly List<(float Scale, Vector2 Place)> _dabs = [];

    [Test]
    public void DabsLieAtEvenStepsHoweverTheLineComes()
    {
        var brush = Brush(new() { Size = 4, Spacing = 0.5f });
        Lay(brush, new(0, 0), new(10, 0));
        Lay(brush, new(10, 0), new(13, 0));
        Lay(brush, new(13, 0), new(13, 3));
        Assert.That(_dabs.Select(dab => dab.Place), Is.EqualTo(new Vector2[]
            { new(0, 0), new(2, 0), new(4, 0), new(6, 0), new(8, 0), new(10, 0), new(12, 0), new(13, 1), new(13, 3) }));
    }

    [Test]
    public void BothEndsOfAStrokeGetThinner()
    {
        var brush = Brush(new() { Size = 10, Spacing = 0.1f, TaperLength = 2 });
        Lay(brush, new(0, 0), new(50, 0));
        brush.EndStroke(new(100, 0));
        Lay(brush, new(50, 0), new(100, 0));

        float SizeNear(float x) => _dabs.MinBy(dab => MathF.Abs(dab.Place.X - x)).Scale * 10;
        Assert.That((SizeNear(0), SizeNear(10), SizeNear(30), SizeNear(90), SizeNear(100)),
            Is.EqualTo((0.25f, 5f, 10f, 5f, 0.25f)).Within(0.6f));
    }

    [Test]
    public void ATapShowsAsADot()
    {
        var brush = Brush(new() { Size = 10, Spacing = 0.1f, TaperLength = 2, ExtraDotDabs = 3 });
        brush.EndStroke(Vector2.Zero);
        Lay(brush, Vector2.Zero, Vector2.Zero);
        Assert.That(_dabs.Select(dab => dab.Scale), Is.EqualTo(new[] { 0.025f, 1, 1, 1 }));
    }

    [Test]
    public void ALineIsSmoothGoesThroughItsPointsAndComesOutTheSameInPieces()
    {
        Vector2[] points = [new(0, 0), new(100, 0), new(100, 100), new(0, 100)];
        var whole = Line(points, pieces: false);
        Assert.That(points, Is.SubsetOf(whole));
        for (var i = 2; i < whole.Count; i++)
        {
            var (before, after) = (whole[i - 1] - whole[i - 2], whole[i] - whole[i - 1]);
            Assert.That(Vector2.Dot(before, after), Is.GreaterThanOrEqualTo(0), $"a sharp turn at {whole[i - 1]}");
        }

        Assert.That(Line(points, pieces: true), Is.EqualTo(whole));
    }

    private static List<Vector2> Line(Vector2[] points, bool pieces)
    {
        var (builder, line) = (new StrokeBuilder(), new List<Vector2>());
        builder.StartStroke(points[0]);
        foreach (var point in points[1..^1])
        {
            builder.AddToStroke(point);
            if (pieces)
                builder.GetAvailableStrokePoints(line);
        }

        builder.EndingStroke(points[^1]);
        builder.GetAvailableStrokePoints(line);
        Assert.That(builder.StrokeNeedsFinalizing);
        return line;
    }

    private BrushContext Brush(BrushItem item)
    {
        _dabs.Clear();
        var brush = new BrushContext();
        brush.SetBrush(item);
        brush.StartStroke(Vector2.Zero);
        return brush;
    }

    private void Lay(BrushContext brush, params Vector2[] line) =>
        ColoringUtils.CalculateDabs(line, brush, (scale, place, _, _) => _dabs.Add((scale, place)));
}
