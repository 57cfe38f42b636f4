namespace Pelmora.Frame.Geometry;

/// <summary>Smooth curves that begin at the first control point, end at the last and are drawn towards those between.</summary>
public static class BezierCurve
{
    /// <summary>Fills the samples with points of the curve, both ends included.</summary>
    public static void Bezier2D(ReadOnlySpan<Vector2> controlPoints, Span<Vector2> samples)
    {
        Span<Vector2> points = stackalloc Vector2[controlPoints.Length];
        for (var i = 0; i < samples.Length; i++)
        {
            var t = samples.Length == 1 ? 0 : (float)i / (samples.Length - 1);
            controlPoints.CopyTo(points);
            for (var left = points.Length - 1; left > 0; left--)
            {
                for (var k = 0; k < left; k++)
                    points[k] = Vector2.Lerp(points[k], points[k + 1], t);
            }

            samples[i] = points[0];
        }
    }
}

/// <summary>A long curve of several cubic ones, each beginning at the end of the one before, as a list of points.</summary>
public sealed class BezierPath
{
    public List<Vector3> PathPoints { get; } = [];

    /// <summary>How many points are wanted in all.</summary>
    public int PointCount { get; set; }

    /// <summary>Adds the points for 4, 7, 10 ... control points. The very end is not among them.</summary>
    public void CreateCurve(IReadOnlyList<Vector3> controlPoints)
    {
        if (controlPoints.Count < 4)
        {
            Log.Error("BezierPath requires 4 points!");
            return;
        }

        var pointsPerCurve = PointCount / (controlPoints.Count / 3);
        PathPoints.Add(controlPoints[0]);
        for (var first = 0; first < controlPoints.Count - 3; first += 3)
        {
            for (var i = 0; i < pointsPerCurve; i++)
            {
                PathPoints.Add(CalculateBezierPath(controlPoints[first], controlPoints[first + 1],
                    controlPoints[first + 2], controlPoints[first + 3], (float)i / pointsPerCurve));
            }
        }
    }

    public static Vector3 CalculateBezierPath(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, float t)
    {
        var u = 1 - t;
        return u * u * u * p0 + 3 * u * u * t * p1 + 3 * u * t * t * p2 + t * t * t * p3;
    }

    public void DeletePath() => PathPoints.Clear();
}
