using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Soccer;

/// <summary>The floodlights, which put on a show at every goal.</summary>
public sealed class SoccerLights : Component
{
    /// <summary>Has the trigger "Goal".</summary>
    public required Animator Animator { get; set; }
    public required LightArray Lights { get; set; }
    public required Particles CelebrationParticle { get; set; }

    /// <summary>Set in a scene, it shows the celebration once, for whoever works on it.</summary>
    public bool TestGoal { get; set; }

    public void Goal()
    {
        Animator.SetTrigger("Goal");
        Lights.BeginPattern();
        CelebrationParticle.Play();
    }

    protected override void Update()
    {
        if (TestGoal)
            Goal();
        TestGoal = false;
    }
}
