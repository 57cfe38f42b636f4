namespace Pelmora.Activities.Arcade.Critters;

/// <param name="Distance">from the next older point</param>
public readonly record struct TrailPoint(Vector3 Point, float Distance);

/// <summary>The way that something has come, kept in a ring for as far back as it is needed.</summary>
public sealed class TrailSpline(float minimumSize, float pointThreshold)
{
    private TrailPoint[] _buffer = new TrailPoint[1];
    private int _start;
    private int _count;

    /// <summary>The length to keep.</summary>
    public float MinimumSize { get; set; } = minimumSize;

    /// <summary>As long as the newest point is this near to the one before, it moves along and no other is added.</summary>
    public float PointThreshold { get; set; } = pointThreshold;

    public static float AngleBetween(Vector3 from, Vector3 to) => Heading.Of((to - from).AsVector2());

    public void HandleCurrentPosition(Vector3 point)
    {
        if (GetPreviousPoint(1) is { } second && Vector3.Distance(point, second.Point) is var distance
            && distance < PointThreshold)
            _buffer[GetLastIndex()] = new(point, distance);
        else
            AddPoint(point, GetPreviousPoint(0) is { } newest ? Vector3.Distance(point, newest.Point) : 0);
    }

    public void AddPoint(Vector3 point, float distance)
    {
        if (_count + 1 >= _buffer.Length)
            ExpandCapacity();
        _count++;
        _buffer[GetLastIndex()] = new(point, distance);
        Trim();
    }

    /// <summary>0 is the newest.</summary>
    public TrailPoint? GetPreviousPoint(int n) => n < _count ? Previous(n) : null;

    public int GetLastIndex() => (_start + _count - 1) % _buffer.Length;

    public void ExpandCapacity()
    {
        var larger = new TrailPoint[_buffer.Length * 2];
        for (var i = 0; i < _count; i++)
            larger[i] = _buffer[(_start + i) % _buffer.Length];
        (_buffer, _start) = (larger, 0);
    }

    /// <summary>Where it was this far back; at the oldest point when the trail is shorter.</summary>
    public Vector3 GetTrailingPoint(float distance)
    {
        if (_count < 2 || distance <= 0)
            return GetPreviousPoint(0)?.Point ?? Vector3.Zero;
        var (older, newer, overshoot) = Walk(distance);
        return overshoot > 0 ? Vector3.Lerp(older.Point, newer.Point, MathF.Min(overshoot / newer.Distance, 1)) : older.Point;
    }

    /// <summary>Which way it went there, in degrees.</summary>
    public float GetTrailingAngle(float distance)
    {
        if (_count < 2 || distance <= 0)
            return 0;
        var (older, newer, _) = Walk(distance);
        return AngleBetween(older.Point, newer.Point);
    }

    private TrailPoint Previous(int n) => _buffer[(_start + _count - 1 - n) % _buffer.Length];

    private (TrailPoint Older, TrailPoint Newer, float Overshoot) Walk(float distance)
    {
        var n = 0;
        while (distance > 0 && n < _count - 1)
            distance -= Previous(n++).Distance;
        return (Previous(n), Previous(n - 1), -distance);
    }

    private void Trim()
    {
        var length = 0f;
        for (var n = 0; n < _count; n++)
        {
            if (n >= 2 && length > MinimumSize + PointThreshold)
            {
                (_start, _count) = ((_start + _count - n) % _buffer.Length, n);
                return;
            }

            length += Previous(n).Distance;
        }
    }
}
