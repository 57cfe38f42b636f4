using Pelmora.Activities.Lab.Crafting;
using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Crafts;

/// <summary>The child's rocket starts at a touch, and by itself when it is new. It is back when nobody looks.</summary>
public sealed class RocketCraftable : Touchable
{
    private const float SecondsAway = 10;
    private const float SecondsBetweenLooks = 0.5f;

    private bool _isCoolingDown;

    public required Animator Animator { get; set; }
    public required Particles Fire { get; set; }

    /// <summary>Of the pad, which answers while the rocket is away.</summary>
    public required Particles Smoke { get; set; }

    // As long as one of them is seen, it stays away.
    public required Drawable RocketVisibilityRenderer { get; set; }
    public required Drawable BaseVisibilityRenderer { get; set; }

    public override void Touch(Vector2 position, Vector3 hitPoint)
    {
        if (_isCoolingDown)
        {
            this.PlayHere("World_Beeps");
            Smoke.Play();
        }

        PlayAnimation();
    }

    public void PlayAnimation()
    {
        if (_isCoolingDown)
            return;
        this.PlayHere("Craftable_Rocketship_Blasts_Off");
        Animator.SetTrigger("StartAnimation");
        Fire.Play();
        _isCoolingDown = true;
        Run(ComeBack());
    }

    protected override void OnCreated() => Craftable.GreetWhenNew(this, "Rocket", PlayAnimation);

    private IEnumerator<Step> ComeBack()
    {
        yield return Step.Seconds(SecondsAway);
        while (RocketVisibilityRenderer.IsVisible || BaseVisibilityRenderer.IsVisible)
            yield return Step.Seconds(SecondsBetweenLooks);
        _isCoolingDown = false;
        Animator.SetTrigger("ResetAnimation");
    }
}
