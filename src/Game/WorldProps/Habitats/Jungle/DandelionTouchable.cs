/*
 * A tap plays the explode animation, puffs seeds for 4.9 seconds and plays the idle animation
 * after three. Further taps wait until an animation started by Play has ended, since its callback
 * sets _ready again.
 */
namespace Pelmora.WorldProps.Habitats.Jungle;

/// <summary>A dandelion that bursts into seeds, and grows new ones.</summary>
public sealed class DandelionTouchable : Touchable
{
    private bool _ready = true;

    public required SkeletonUtil DandeSpine { get; set; }
    public required Template PuffTemplate { get; set; }

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        if (!_ready)
            return;

        _ready = false;
        Play("dandelion_explode");
        this.Puff(PuffTemplate, 4.9f, "");
        Tween.Wait(3, () => Play("dandelion_idle"));
    }

    private void Play(string animation) => DandeSpine.PlayAnimation(animation, loop: false, () => _ready = true);
}
