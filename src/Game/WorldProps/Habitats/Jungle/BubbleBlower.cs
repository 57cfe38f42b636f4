/*
 * A tap plays the release animation and, a tenth of a second later, puffs bubbles. Taps are then
 * ignored for 0.4 seconds, timed apart from the animation, whose end calls Reset to bring back the
 * idle loop.
 */
namespace Pelmora.WorldProps.Habitats.Jungle;

/// <summary>A plant that blows bubbles.</summary>
public sealed class BubbleBlower : Touchable
{
    private bool _ready = true;

    public required SkeletonUtil SpineBlower { get; set; }
    public required Template BubblesFX { get; set; }

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        if (!_ready)
            return;

        _ready = false;
        SpineBlower.PlayAnimation("release", loop: false, Reset, 0.8f);
        Tween.Wait(0.1f, () => this.Puff(BubblesFX, 5, "blowBubbles"), "blowBubbles");
        Tween.Wait(0.4f, () => _ready = true, "react");
    }

    protected override void OnStart()
    {
        base.OnStart();
        Reset();
    }

    private void Reset() => SpineBlower.PlayAnimation("idle", loop: true, timeScale: 0.6f);
}
