/*
 * Shows one reused ring animation, after a short random delay, when something that can be carried
 * enters the trigger and more than the cooldown has passed since the last ring.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Machines;

/// <summary>Rings on the water when a pet or a thing comes into its trigger.</summary>
public sealed class WaterRing : Component, ITriggerEnter
{
    /// <summary>Since the last ring.</summary>
    private float _timer = 1000;

    public float Cooldown { get; set; } = 2;
    public required Skeleton Animation { get; set; }

    public void OnTriggerEnter(Collider other)
    {
        if (_timer > Cooldown && other.Carried() != null)
            Run(BeginRipple());
    }

    /// <summary>
    /// Hidden until BeginRipple switches it on for the first ring.
    /// </summary>
    protected override void OnStart() => Animation.Node.IsSwitchedOn = false;

    protected override void Update() => _timer += Clock.DeltaSeconds;

    private IEnumerator<Step> BeginRipple()
    {
        // A Chance.Value of 0.5 gives 0.1 + 0.075 = 0.175 seconds.
        yield return Step.Seconds(0.1f + Chance.Value * 0.15f);
        var ring = Animation.Node;
        (ring.LocalAngles, ring.LocalScale) = (new(0, 0, Chance.Range(0f, 360f)), new(Chance.Range(0.75f, 1.05f)));
        (_timer, ring.IsSwitchedOn) = (0, true);
        Animation.Animation = "";
        (Animation.Animation, Animation.TimeScale) = ("water ring", 1);
    }
}
