/*
 * Gives FlatCollider the corners of a rectangle around its middle, to be carried into the world by
 * FlatShape.Set.
 */
using System.Numerics;

namespace Pelmora.Engine.Physics;

/// <summary>A rectangle, turned with its node.</summary>
public sealed class FlatBox : FlatCollider
{
    private readonly Vector2[] _corners = new Vector2[4];

    public Vector2 Size { get; set => Change(ref field, value); } = Vector2.One;

    private protected override ReadOnlySpan<Vector2> Corners
    {
        get
        {
            // Counter-clockwise: a Size of (2, 1) starts at (-1, -0.5), then (1, -0.5).
            var half = Size / 2;
            (_corners[0], _corners[1], _corners[2], _corners[3]) = (-half, new(half.X, -half.Y), half, new(-half.X, half.Y));
            return _corners;
        }
    }
}
