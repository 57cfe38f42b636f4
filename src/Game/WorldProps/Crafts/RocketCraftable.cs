using Pelmora.Activities.Lab.Crafting;
using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Crafts;

/// <summary>
/// The child's rocket starts at a touch, and by itself when it is new. It is back when nobody looks, and lands before whoever
/// waits for it.
/// </summary>
public sealed class RocketCraftable : Touchable
{
    private const float SecondsAway = 10;
    private const float SecondsOfPatience = 10;
    private const float LandingSeconds = 3;

    private bool _isCoolingDown;

    public required Animator Animator { get; set; }
    public required Particles Fire { get; set; }

    /// <summary>Of the pad, which answers while the rocket is away.</summary>
    public required Particles Smoke { get; set; }

    // While neither is seen, nobody looks.
    public required Drawable RocketVisibilityRenderer { get; set; }
    public required Drawable BaseVisibilityRenderer { get; set; }

    private bool IsWatched => RocketVisibilityRenderer.IsVisible || BaseVisibilityRenderer.IsVisible;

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
        yield return Step.Within(SecondsOfPatience, () => !IsWatched);
        if (IsWatched)
        {
            Animator.SetTrigger("Land");
            this.PlayHere("Space_Lift_Down");
            Fire.Play();
            yield return Step.Seconds(LandingSeconds);
            Fire.Stop();
            Smoke.Play();
        }
        else
        {
            Animator.SetTrigger("ResetAnimation");
        }

        _isCoolingDown = false;
    }
}
