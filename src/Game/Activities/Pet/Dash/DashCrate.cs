/*
 * Answers a hit on the crate's left side by throwing up nearby bodies that lie higher, then swaps
 * the crate for its burst effect and takes away its physics.
 */
using Pelmora.Engine.Audio;

namespace Pelmora.Activities.Pet.Dash;

/// <summary>A crate that bursts when the runner runs into it, and throws off those on top of it.</summary>
public sealed class DashCrate : DashInteractable
{
    private const float BlastRadius = 5;
    private const float BlastLift = 3;

    public required Node CrateGeometry { get; set; }
    public required Node DestroyEffect { get; set; }
    public float Force { get; set; } = 1000;
    public IReadOnlyList<Sound> SoundOptions { get; set; } = [];

    public override void Collide(Vector3 normal)
    {
        // The collider also marks a crate that is still whole: it is destroyed below, so a later
        // hit that finds none does nothing.
        if (!IsFromTheLeft(normal) || Find<BoxCollider>() is not { } box)
            return;
        var near = new Collider[32];
        var center = Node.Position + new Vector3(Chance.Value, Chance.Value, Chance.Value) - new Vector3(0.5f);
        foreach (var other in near.AsSpan(0, PhysicsWorld.Current.OverlapBall(center, BlastRadius, near)))
        {
            // The height test spares what stands beside or below; a body at exactly the crate's
            // height is not thrown either.
            if (other.Node.FindInParents<RigidBody>() is { } body && body.Node.Position.Y > Node.Position.Y)
                body.AddExplosion(Force, Node.Position, BlastRadius, BlastLift);
        }

        (DestroyEffect.IsSwitchedOn, CrateGeometry.IsSwitchedOn) = (true, false);
        PlayOneOf(SoundOptions);
        box.Destroy();
        Find<RigidBody>()?.Destroy();
    }
}
