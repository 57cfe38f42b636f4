using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Reactions;

/// <summary>A bucket that spills some gems when it is jostled.</summary>
public sealed class MiningBucket : Touchable
{
    public required Animator Animator { get; set; }
    public required Particles Particle { get; set; }

    public override void Touch(Vector2 position, Vector3 hitPoint)
    {
        base.Touch(position, hitPoint);
        Animator.SetTrigger("Jostle");
        Particle.Play();
    }
}
