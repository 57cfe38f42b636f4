/*
 * Shows a splat once the bird's animation has ended, then fades it out.
 */
namespace Pelmora.WorldProps.Habitats.Beach;

/// <summary>A bird that leaves a splat, which fades.</summary>
public sealed class BeachBirdPoop : Touchable
{
    private KivTween.Set? _splatAnim;

    public required SkeletonUtil Anim { get; set; }
    public required Drawable SplatImg { get; set; }

    public void Poop() => Anim.PlayAnimation("poop", loop: false, Splat);

    private void Splat()
    {
        // An older fade would go on lowering the alpha of the new splat.
        _splatAnim?.Kill();
        SplatImg.Color = Color.White;
        _splatAnim = Tween.StepFunction(share => SplatImg.SetAlpha(1 - share), 3, EaseType.Linear, delay: 1, tag: "splat");
    }
}
