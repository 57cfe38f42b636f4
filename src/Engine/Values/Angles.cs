using System.Numerics;

namespace Pelmora.Engine.Values;

/// <summary>Turns in degrees about x, y and z, applied in the order z, x, y.</summary>
public static class Angles
{
    private const float Radians = MathF.PI / 180;

    public static Quaternion Turn(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * Radians, degrees.X * Radians, degrees.Z * Radians);

    public static Quaternion Turn(float x, float y, float z) => Turn(new Vector3(x, y, z));

    /// <summary>Each angle from 0 up to 360.</summary>
    public static Vector3 Of(Quaternion turn)
    {
        var matrix = Matrix4x4.CreateFromQuaternion(turn);
        var sine = Math.Clamp(-matrix.M32, -1, 1);
        var x = MathF.Asin(sine);
        // Straight up or down, the turns about y and z are one and the same.
        var (y, z) = MathF.Abs(sine) > 0.99999f
            ? (MathF.Atan2(-matrix.M13, matrix.M11), 0)
            : (MathF.Atan2(matrix.M31, matrix.M33), MathF.Atan2(matrix.M12, matrix.M22));
        return new(Full(x / Radians), Full(y / Radians), Full(z / Radians));
    }

    /// <summary>The turn that points the forward axis in a direction.</summary>
    public static Quaternion Facing(Vector3 direction, Vector3 up)
    {
        var forward = Vector3.Normalize(direction);
        var right = Vector3.Cross(up, forward);
        right = right.LengthSquared() < 1e-10f ? Vector3.UnitX : Vector3.Normalize(right);
        var above = Vector3.Cross(forward, right);
        return Quaternion.CreateFromRotationMatrix(new(
            right.X, right.Y, right.Z, 0, above.X, above.Y, above.Z, 0, forward.X, forward.Y, forward.Z, 0, 0, 0, 0, 1));
    }

    /// <summary>The shortest turn from one direction to another.</summary>
    public static Quaternion Between(Vector3 from, Vector3 to)
    {
        var axis = Vector3.Cross(from, to);
        return axis.LengthSquared() < 1e-12f
            ? Quaternion.Identity
            : Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), MathF.Atan2(axis.Length(), Vector3.Dot(from, to)));
    }

    /// <summary>The shortest way from one angle to another, from -180 to 180.</summary>
    public static float Difference(float from, float to) => Full(to - from + 180) - 180;

    /// <summary>The same angle from 0 up to 360.</summary>
    public static float Full(float degrees)
    {
        var full = degrees % 360;
        full = full < 0 ? full + 360 : full;
        return full is >= 360 or < 1e-4f ? 0 : full;
    }
}
