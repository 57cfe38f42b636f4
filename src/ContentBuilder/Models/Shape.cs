using System.Numerics;
using Pelmora.Engine.Values;
using static System.MathF;

namespace Pelmora.ContentBuilder.Models;

/// <summary>A solid that knows how far away every place is; inside, the distance is negative.</summary>
internal abstract class Shape
{
    public abstract float Distance(Vector3 place);

    public abstract Bounds Bounds { get; }
}

/// <summary>A shape that is described around its own middle, then turned and put in its place.</summary>
internal sealed class PlacedShape(Shape shape, Vector3 at, Vector3 turn) : Shape
{
    private readonly Quaternion _turn = Angles.Turn(turn);
    private readonly Matrix4x4 _back =
        Matrix4x4.CreateTranslation(-at) * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(Angles.Turn(turn)));

    public override float Distance(Vector3 place) => shape.Distance(Vector3.Transform(place, _back));

    public override Bounds Bounds =>
        shape.Bounds.Transformed(Matrix4x4.CreateFromQuaternion(_turn) * Matrix4x4.CreateTranslation(at));
}

/// <summary>A ball that may be flattened along each axis.</summary>
internal sealed class Ball(Vector3 radius) : Shape
{
    private readonly Vector3 _shrink = Vector3.One / radius;

    public override float Distance(Vector3 place)
    {
        var slope = (place * _shrink * _shrink).Length();
        if (slope < 1e-5f)
            return -Min(radius.X, Min(radius.Y, radius.Z));
        var share = (place * _shrink).Length();
        return share * (share - 1) / slope;
    }

    public override Bounds Bounds => new(Vector3.Zero, radius * 2);
}

internal sealed class Box(Vector3 size, float round) : Shape
{
    public override float Distance(Vector3 place)
    {
        var beyond = Vector3.Abs(place) - size / 2 + new Vector3(round);
        return Vector3.MaxNative(beyond, Vector3.Zero)
            .Length() + float.MinNative(float.MaxNative(beyond.X, float.MaxNative(beyond.Y, beyond.Z)), 0) - round;
    }

    public override Bounds Bounds => new(Vector3.Zero, size);
}

/// <summary>Lies flat, like a tyre on the ground.</summary>
internal sealed class Ring(float radius, float thickness) : Shape
{
    public override float Distance(Vector3 place)
    {
        var aside = Sqrt(place.X * place.X + place.Z * place.Z) - radius;
        return Sqrt(aside * aside + place.Y * place.Y) - thickness;
    }

    public override Bounds Bounds => new(Vector3.Zero, 2 * new Vector3(radius + thickness, thickness, radius + thickness));
}

/// <summary>Stands upright; with two equal radii it is a drum.</summary>
internal sealed class Cone(float lowerRadius, float upperRadius, float height, float round) : Shape
{
    private readonly float _lower = Max(lowerRadius - round, 0);
    private readonly float _upper = Max(upperRadius - round, 0);
    private readonly float _half = height / 2 - round;

    public override float Distance(Vector3 place)
    {
        var (aside, up) = (Sqrt(place.X * place.X + place.Z * place.Z), place.Y);
        var toLid = new Vector2(aside - float.MinNative(aside, up < 0 ? _lower : _upper), Abs(up) - _half);
        var slant = new Vector2(_upper - _lower, 2 * _half);
        var fromTop = new Vector2(_upper - aside, _half - up);
        // A drum that is rounded by half its height has no side left.
        var along = slant == Vector2.Zero ? 0 : float.ClampNative(Vector2.Dot(fromTop, slant) / slant.LengthSquared(), 0, 1);
        var toSide = slant * along - fromTop;
        var side = toSide.X < 0 && toLid.Y < 0 ? -1 : 1;
        return side * Sqrt(float.MinNative(toLid.LengthSquared(), toSide.LengthSquared())) - round;
    }

    public override Bounds Bounds
    {
        get
        {
            var radius = Max(lowerRadius, upperRadius);
            return new(Vector3.Zero, new(radius * 2, height, radius * 2));
        }
    }
}
