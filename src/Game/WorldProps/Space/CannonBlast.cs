namespace Pelmora.WorldProps.Space;

/// <summary>The puff at the muzzle, which the cannon's animation calls for.</summary>
public sealed class CannonBlast : Component
{
    public required Particles Particle { get; set; }

    public void PlayParticle() => Particle.Play();
}
