using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Pelmora.Engine.Physics;

/// <summary>A ball; a stretched node makes an egg of it.</summary>
public sealed class BallCollider : SolidCollider
{
    public float Radius { get; set => Change(ref field, value); } = 0.5f;

    private protected override (RigidBodyShape Shape, Vector3 Stretch) MakeShape() => (new SphereShape(1), new(Radius));
}
