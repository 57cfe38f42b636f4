/*
 * Holds tuning values in pairs, a Base and a MaxDiff one for the same quantity, with the shorter
 * wait of each spawn rate in X.
 */
namespace Pelmora.Activities.Arcade.IceCream;

/// <summary>How the game feels with an empty cone, and at its hardest. A rate is a range of seconds between two things.</summary>
public sealed class IceCreamSettings
{
    public Vector2 BaseScoopSpawnRate { get; set; } = new(0.5f, 1.5f);
    public Vector2 MaxDiffScoopSpawnRate { get; set; } = new(0.25f, 0.75f);
    public float BaseScoopGravityFallScale { get; set; } = 0.3f;
    public float MaxDiffScoopGravityFallScale { get; set; } = 1.5f;
    public Vector2 BaseToppingsSpawnRate { get; set; } = new(6, 12);
    public Vector2 MaxDiffToppingsSpawnRate { get; set; } = new(3, 6);
    public float BaseToppingsFallSpeed { get; set; } = 8;
    public float MaxDiffToppingsFallSpeed { get; set; } = 18;
    /// <summary>
    /// Degrees from upright; the smaller limit at the hardest ends a round at a slighter lean.
    /// </summary>
    public float BaseLeanBreakAngle { get; set; } = 75;
    public float MaxDiffLeanBreakAngle { get; set; } = 60;
    /// <summary>
    /// Drag adds up with each landing, so three landings at 100 give a link 300, but at 10 only 30.
    /// </summary>
    public float BaseDragIncAmount { get; set; } = 100;
    public float MaxDiffDragIncAmount { get; set; } = 10;
    public float BaseAngularDragIncAmount { get; set; } = 1000;
    public float MaxDiffAngularDragIncAmount { get; set; } = 100;
    public float BaseStackMoveTipForce { get; set; } = 25;
    public float MaxDiffStackMoveTipForce { get; set; } = 500;
}
