/*
 * Stretches a cube of side 1 by Size instead of building a new box, so (2, 1, 3) becomes the
 * scale.
 */
using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Pelmora.Engine.Physics;

/// <summary>A box, turned with its node.</summary>
public sealed class BoxCollider : SolidCollider
{
    public Vector3 Size { get; set => Change(ref field, value); } = Vector3.One;

    private protected override (RigidBodyShape Shape, Vector3 Stretch) MakeShape() => (new BoxShape(1), Size);
}
