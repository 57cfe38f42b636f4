/*
 * Describes a circle as one corner in the middle with Radius as its rounding, which FlatShape
 * tests by distance.
 */
using System.Numerics;

namespace Pelmora.Engine.Physics;

/// <summary>A circle.</summary>
public sealed class FlatCircle : FlatCollider
{
    private static readonly Vector2[] Middle = [Vector2.Zero];

    public float Radius { get; set => Change(ref field, value); } = 0.5f;

    private protected override ReadOnlySpan<Vector2> Corners => Middle;
    private protected override float Rounding => Radius;
}
