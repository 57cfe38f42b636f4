using System.Numerics;
using System.Runtime.Intrinsics;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// The space that a camera sees, between six planes. Thousands of things are compared with it in each step, so all planes stand
/// side by side in one vector for each axis.
/// </summary>
internal readonly struct ViewVolume(Matrix4x4 toScreen)
{
    // A point is inside when it lies on the positive side of all.
    private readonly Vector256<float> _x = Planes(toScreen, 0);
    private readonly Vector256<float> _y = Planes(toScreen, 1);
    private readonly Vector256<float> _z = Planes(toScreen, 2);
    private readonly Vector256<float> _offset = Planes(toScreen, 3);

    public bool Touches(in Bounds bounds)
    {
        var (center, half) = (bounds.Center, bounds.Size / 2);
        var ofCenter = _x * center.X + _y * center.Y + _z * center.Z + _offset;
        var ofNearestCorner = ofCenter + Vector256.Abs(_x) * half.X + Vector256.Abs(_y) * half.Y + Vector256.Abs(_z) * half.Z;
        return Vector256.GreaterThanOrEqualAll(ofNearestCorner, Vector256<float>.Zero);
    }

    /// <summary>What a row of the matrix adds to left, right, bottom, top, near and far; the last two fill the vector.</summary>
    private static Vector256<float> Planes(in Matrix4x4 matrix, int row)
    {
        var (x, y, z, w) = (matrix[row, 0], matrix[row, 1], matrix[row, 2], matrix[row, 3]);
        return Vector256.Create(w + x, w - x, w + y, w - y, w + z, w - z, w + z, w - z);
    }
}
