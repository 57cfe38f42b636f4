/*
 * Keeps an outline in world coordinates and tells whether it holds a point, meets another or is
 * hit by a line. FlatCollider fills it through Set when its node has moved, and the queries read
 * what that call left. Set has to come first, since Meets reads the first corner without checking
 * that there is one.
 */
using System.Numerics;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Physics;

/// <summary>An outline in the world's x and y, with round corners when it has a radius. A circle is one corner.</summary>
internal sealed class FlatShape
{
    private Vector2[] _corners = [];
    private float _radius;

    public Vector2 Min { get; private set; }
    public Vector2 Max { get; private set; }
    public ReadOnlySpan<Vector2> Corners => _corners;
    public float Radius => _radius;

    /// <summary>Takes the corners over from a space that lies flat in the world.</summary>
    public void Set(ReadOnlySpan<Vector2> corners, float radius, in Matrix3x2 toWorld)
    {
        if (_corners.Length != corners.Length)
            _corners = new Vector2[corners.Length];
        // The root of the area factor is the mean scale: scales of 2 and 8 multiply the radius by
        // 4. A mirrored node has a negative determinant, whose root would be NaN.
        _radius = radius * MathF.Sqrt(MathF.Abs(toWorld.GetDeterminant()));
        (Min, Max) = (new(float.PositiveInfinity), new(float.NegativeInfinity));
        for (var i = 0; i < corners.Length; i++)
        {
            _corners[i] = Vector2.Transform(corners[i], toWorld);
            (Min, Max) =
                (Vector2.Min(Min, _corners[i] - new Vector2(_radius)), Vector2.Max(Max, _corners[i] + new Vector2(_radius)));
        }
    }

    public bool Contains(Vector2 point) =>
        _corners.Length == 1
            ? Vector2.DistanceSquared(point, _corners[0]) <= _radius * _radius
            : Outline.Contains(_corners, point);

    public bool Meets(FlatShape other)
    {
        if (Min.X > other.Max.X || Min.Y > other.Max.Y || Max.X < other.Min.X || Max.Y < other.Min.Y)
            return false;
        // Finds a shape that lies wholly inside the other, where no sides need come near each
        // other.
        if (Contains(other._corners[0]) || other.Contains(_corners[0]))
            return true;
        var reach = (_radius + other._radius) * (_radius + other._radius);
        // Starting from the last corner includes the closing side. A circle gives one side of no
        // length, from its corner to itself.
        for (int i = 0, before = _corners.Length - 1; i < _corners.Length; before = i++)
        {
            for (int j = 0, beforeThat = other._corners.Length - 1; j < other._corners.Length; beforeThat = j++)
            {
                if (DistanceSquared(_corners[before], _corners[i], other._corners[beforeThat], other._corners[j]) <= reach)
                    return true;
            }
        }

        return false;
    }

    /// <summary>Where a line enters, as a share of its length.</summary>
    public bool IsHit(Vector2 from, Vector2 way, out float share, out Vector2 normal)
    {
        (share, normal) = (float.PositiveInfinity, default);
        if (_corners.Length == 1)
        {
            var offset = from - _corners[0];
            // Solves a·s² + 2b·s + c = 0 for the nearer crossing. From (-3, 0) along (4, 0) to a
            // circle of radius 1 at zero: a = 16, b = -12, c = 8, root = 16, share = 0.5.
            var (a, b, c) = (way.LengthSquared(), Vector2.Dot(offset, way), offset.LengthSquared() - _radius * _radius);
            var root = b * b - a * c;
            share = (-b - MathF.Sqrt(MathF.Max(root, 0))) / a;
            normal = Vector2.Normalize(offset + way * share);
            return root >= 0 && share is >= 0 and <= 1;
        }

        for (int i = 0, before = _corners.Length - 1; i < _corners.Length; before = i++)
        {
            var side = _corners[i] - _corners[before];
            var across = Cross(way, side);
            var toSide = _corners[before] - from;
            // A side parallel to the line divides by zero; the infinity or NaN fails the range
            // checks below.
            var (along, onSide) = (Cross(toSide, side) / across, Cross(toSide, way) / across);
            if (along >= 0 && along <= 1 && along < share && onSide is >= 0 and <= 1)
                (share, normal) = (along, Vector2.Normalize(new Vector2(side.Y, -side.X) * MathF.Sign(across)));
        }

        return share <= 1;
    }

    private static float DistanceSquared(Vector2 a, Vector2 b, Vector2 c, Vector2 d)
    {
        var (one, other) = (b - a, d - c);
        // They cross when each has its ends on both sides of the other; mere touching is left to
        // the distances below.
        if (Cross(one, c - a) * Cross(one, d - a) < 0 && Cross(other, a - c) * Cross(other, b - c) < 0)
            return 0;
        return MathF.Min(
            MathF.Min(DistanceSquared(a, c, other), DistanceSquared(b, c, other)),
            MathF.Min(DistanceSquared(c, a, one), DistanceSquared(d, a, one)));
    }

    private static float DistanceSquared(Vector2 point, Vector2 start, Vector2 line)
    {
        var length = line.LengthSquared();
        // A line of no length, as a circle gives, counts as its start point instead of dividing by
        // zero.
        var share = length > 0 ? Math.Clamp(Vector2.Dot(point - start, line) / length, 0, 1) : 0;
        return Vector2.DistanceSquared(point, start + line * share);
    }

    private static float Cross(Vector2 one, Vector2 other) => one.X * other.Y - one.Y * other.X;
}
