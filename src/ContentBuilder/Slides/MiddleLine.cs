using System.Numerics;

namespace Pelmora.ContentBuilder.Slides;

/// <summary>A chain of cubic Bézier curves, to be asked by the distance from its beginning.</summary>
public sealed class MiddleLine
{
    private const int StepsOfAPart = 64;

    private readonly List<(float Distance, Vector3 Place)> _places = [];

    public MiddleLine(IReadOnlyList<Vector3> points)
    {
        _places.Add((0, points[0]));
        for (var first = 0; first + 3 < points.Count; first += 3)
        {
            for (var step = 1; step <= StepsOfAPart; step++)
            {
                var (t, rest) = ((float)step / StepsOfAPart, 1 - (float)step / StepsOfAPart);
                var place = rest * rest * rest * points[first] + 3 * rest * rest * t * points[first + 1]
                    + 3 * rest * t * t * points[first + 2] + t * t * t * points[first + 3];
                _places.Add((Length + Vector3.Distance(_places[^1].Place, place), place));
            }
        }
    }

    public float Length => _places[^1].Distance;

    public Vector3 At(float distance)
    {
        var next = Math.Clamp(_places.FindIndex(place => place.Distance >= distance), 1, _places.Count - 1);
        var (before, after) = (_places[next - 1], _places[next]);
        return Vector3.Lerp(before.Place, after.Place,
            Math.Clamp((distance - before.Distance) / (after.Distance - before.Distance), 0, 1));
    }

    /// <summary>Which way is up on the slide there. It leans back and forth, but never to the side.</summary>
    public Vector3 UpAt(float distance)
    {
        // All pieces begin and end level, and must meet without a crack.
        if (distance <= 0 || distance >= Length - 0.001f)
            return Vector3.UnitY;
        var way = At(MathF.Min(distance + 0.3f, Length)) - At(MathF.Max(distance - 0.3f, 0));
        return Vector3.Normalize(new(0, way.Z, -way.Y));
    }
}
