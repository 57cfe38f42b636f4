using System.Numerics;

namespace Pelmora.Engine.Drawing;

/// <summary>Where a line meets the surface of a mesh.</summary>
internal static class Triangles
{
    /// <returns>how far along it is, in lengths of <paramref name="way"/>, infinite when there is nothing; and what stands
    /// upright on it</returns>
    public static (float Share, Vector3 Normal) Meet(Vector3[] corners, int[] indices, Vector3 from, Vector3 way)
    {
        var nearest = (Share: float.PositiveInfinity, Normal: Vector3.Zero);
        for (var i = 0; i + 2 < indices.Length; i += 3)
        {
            var corner = corners[indices[i]];
            var (one, other) = (corners[indices[i + 1]] - corner, corners[indices[i + 2]] - corner);
            // How far the point of meeting lies along both sides, and along the ray.
            var cross = Vector3.Cross(way, other);
            var size = Vector3.Dot(one, cross);
            // The back of a triangle is not there.
            if (size <= 1e-12f)
                continue;
            var offset = from - corner;
            var first = Vector3.Dot(offset, cross);
            var turned = Vector3.Cross(offset, one);
            var second = Vector3.Dot(way, turned);
            var share = Vector3.Dot(other, turned) / size;
            if (first >= 0 && second >= 0 && first + second <= size && share >= 0 && share < nearest.Share)
                nearest = (share, Vector3.Cross(one, other));
        }

        return nearest;
    }
}
