using Pelmora.Activities.Lab.Crafting;
using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Crafts;

/// <summary>The child's jungle mask wakes up at a touch, and by itself when it is new.</summary>
public sealed class JungleFaceCraftable : Touchable
{
    private const float CoolDownSeconds = 7.5f;

    private bool _isCoolingDown;

    public required Animator Animator { get; set; }

    public override void Touch(Vector2 position, Vector3 hitPoint) => PlayAnimation();

    public void PlayAnimation()
    {
        if (_isCoolingDown)
            return;
        this.PlayHere("Craftable_Jungle_Mask");
        Animator.SetTrigger("Trigger");
        _isCoolingDown = true;
        Tween.Wait(CoolDownSeconds, () => _isCoolingDown = false);
    }

    protected override void OnCreated() => Craftable.GreetWhenNew(this, "JungleFace", PlayAnimation);
}
