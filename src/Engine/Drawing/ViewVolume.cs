using System.Numerics;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>The space that a camera sees, between six planes.</summary>
internal readonly struct ViewVolume(Matrix4x4 toScreen)
{
    // A point is inside when it lies on the positive side of all.
    private readonly Vector4 _left = Column(toScreen, 3) + Column(toScreen, 0);
    private readonly Vector4 _right = Column(toScreen, 3) - Column(toScreen, 0);
    private readonly Vector4 _bottom = Column(toScreen, 3) + Column(toScreen, 1);
    private readonly Vector4 _top = Column(toScreen, 3) - Column(toScreen, 1);
    private readonly Vector4 _near = Column(toScreen, 3) + Column(toScreen, 2);
    private readonly Vector4 _far = Column(toScreen, 3) - Column(toScreen, 2);

    public bool Touches(in Bounds bounds)
    {
        var (center, half) = (bounds.Center, bounds.Size / 2);
        return Touches(_left, center, half) && Touches(_right, center, half) && Touches(_bottom, center, half)
            && Touches(_top, center, half) && Touches(_near, center, half) && Touches(_far, center, half);
    }

    private static bool Touches(Vector4 plane, Vector3 center, Vector3 half)
    {
        var normal = new Vector3(plane.X, plane.Y, plane.Z);
        return Vector3.Dot(normal, center) + Vector3.Dot(Vector3.Abs(normal), half) + plane.W >= 0;
    }

    private static Vector4 Column(in Matrix4x4 matrix, int column) =>
        new(matrix[0, column], matrix[1, column], matrix[2, column], matrix[3, column]);
}
