using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Reactions;

/// <summary>Puffs out clouds of another colour at every touch.</summary>
public sealed class CloudSpewer : HueWalker
{
    public required Animator Animator { get; set; }

    /// <summary>The puff, with all particles below it.</summary>
    public required Particles Particle { get; set; }

    public override void Touch(Vector2 position, Vector3 hitPoint)
    {
        base.Touch(position, hitPoint);
        PlayAnimation();
    }

    public void PlayAnimation()
    {
        NewColor();
        if (Animator.CurrentState().Is("Burst"))
            Animator.SetTrigger("ResetAnimation");
        Animator.SetTrigger("PlayAnimation");
        Particle.Play();
    }

    /// <summary>Hue and saturation serve as red and green, so every cloud has the blue of the sky in it.</summary>
    public void NewColor()
    {
        WalkOn();
        Particle.Node.FindAll<Particles>().StartIn(new(Hue, Saturation, 1));
    }
}
