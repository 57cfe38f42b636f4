using Pelmora.Engine.Animation;

namespace Pelmora.Presentation.Animators;

/// <summary>Lets an animation begin a little later, so that several of a kind are out of step.</summary>
public sealed class RandomAnimator : Component
{
    // In seconds.
    public float MinDelay { get; set; }
    public float MaxDelay { get; set; }
    public required Animator TheAnimator { get; set; }

    protected override void OnStart() => Run(StartLater());

    private IEnumerator<Step> StartLater()
    {
        TheAnimator.Enabled = false;
        yield return Step.Seconds(Chance.Range(MinDelay, MaxDelay));
        TheAnimator.Enabled = true;
    }
}
