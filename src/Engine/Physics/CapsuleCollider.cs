using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Pelmora.Engine.Physics;

/// <summary>An upright pill, such as the body of a pet.</summary>
public sealed class CapsuleCollider : SolidCollider
{
    public float Radius { get; set => Change(ref field, value); } = 0.5f;

    /// <summary>From end to end.</summary>
    public float Height { get; set => Change(ref field, value); } = 2;

    private protected override (RigidBodyShape Shape, Vector3 Stretch) MakeShape() =>
        (new CapsuleShape(Radius, MathF.Max(Height - Radius * 2, 0)), Vector3.One);
}
