/*
 * Plays the crab's sideways walk and orders its drawing by depth.
 */
namespace Pelmora.WorldProps.Habitats.Beach;

/// <summary>A crab, which walks sideways.</summary>
public sealed class CrabBehaviour : WalkingCritter
{
    protected override string IdleAnimation => "idle";

    protected override void Walk(bool toTheRight) =>
        Spine.PlayAnimation(toTheRight ? "walk right" : "walk left", loop: true, timeScale: WalkingPace);

    /// <summary>
    /// Smaller z gives a higher order: z 24 gives 40, z 23 gives 80.
    /// </summary>
    protected override void SortByDepth() =>
        CrabRenderer.Order = 5 * (int)MathF.Round((25 - Node.Position.Z) * 8, MidpointRounding.ToEven);
}
