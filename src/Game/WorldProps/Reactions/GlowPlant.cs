using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Reactions;

/// <summary>A plant that glimmers until it is touched, and then lets its light fly.</summary>
public sealed class GlowPlant : Touchable
{
    public Animator? Animator { get; set; }
    public IReadOnlyList<Particles> ParticleStatic { get; set; } = [];
    public IReadOnlyList<Particles> ParticleEvent { get; set; } = [];

    public override void Touch(Vector2 position, Vector3 hitPoint)
    {
        base.Touch(position, hitPoint);
        if (Animator == null || !Animator.CurrentState().Is("wait"))
            return;
        Animator.SetTrigger("PlayAnimation");
        ParticleStatic.Extinguish();
        ParticleEvent.Play();
    }

    /// <summary>Its clip calls this at the end.</summary>
    public void GlowPlantReset() => ParticleStatic.Play();
}
