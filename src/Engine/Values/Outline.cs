using System.Numerics;

namespace Pelmora.Engine.Values;

/// <summary>Corners that follow each other around an area.</summary>
public static class Outline
{
    public static bool Contains(ReadOnlySpan<Vector2> corners, Vector2 point)
    {
        // A line from the point to far away crosses the outline an odd number of times when it begins inside.
        var isInside = false;
        for (int i = 0, before = corners.Length - 1; i < corners.Length; before = i++)
        {
            var (one, other) = (corners[i], corners[before]);
            if (one.Y > point.Y != other.Y > point.Y
                && point.X < (other.X - one.X) * (point.Y - one.Y) / (other.Y - one.Y) + one.X)
                isInside = !isInside;
        }

        return isInside;
    }
}
