namespace Pelmora.Activities.Arcade.RainbowRush.Track;

/// <summary>
/// The middle line of a piece of track: a point, then two handles and a point for each further part, all in the space of its
/// node.
/// </summary>
public sealed class BezierTrack : Component
{
    private const int StepsToMeasure = 24;

    private float[] _lengths = [];

    public BezierTrack() => Points = [new(0, 0, 0), new(0, 0, 1), new(0, 0, 2), new(0, 0, 3)];

    public IReadOnlyList<Vector3> Points
    {
        get;
        set
        {
            field = value;
            _lengths = [.. Enumerable.Range(0, Math.Max(value.Count - 1, 0) / 3).Select(Measure)];
            TotalLength = _lengths.Sum();
        }
    }

    public float TotalLength { get; private set; }

    /// <summary>A place in the world. Past the end there is none, and the answer is zero.</summary>
    public Vector3 GetPosition(float distance)
    {
        for (var part = 0; part < _lengths.Length; part++)
        {
            if (distance <= _lengths[part])
                return Node.ToWorld(PointOf(part, distance / _lengths[part]));
            distance -= _lengths[part];
        }

        return Vector3.Zero;
    }

    private float Measure(int part)
    {
        var (length, before) = (0f, Points[part * 3]);
        for (var step = 1; step <= StepsToMeasure; step++)
        {
            var point = PointOf(part, (float)step / StepsToMeasure);
            length += Vector3.Distance(before, point);
            before = point;
        }

        return length;
    }

    private Vector3 PointOf(int part, float t)
    {
        var (first, rest) = (part * 3, 1 - t);
        return rest * rest * rest * Points[first] + 3 * rest * rest * t * Points[first + 1]
            + 3 * rest * t * t * Points[first + 2] + t * t * t * Points[first + 3];
    }
}
