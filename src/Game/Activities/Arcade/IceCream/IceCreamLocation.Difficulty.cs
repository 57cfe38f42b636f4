/*
 * Makes the round harder as StackCount grows, by blending each value between an easy and a hard
 * end in BaseSettings. StartGame calls IncreaseDifficulty once the count is reset, and OnScoopHit
 * calls it after a catch that leaves the tower standing; spawning, dragging and the warning of
 * tipping read the results.
 */
namespace Pelmora.Activities.Arcade.IceCream;

// The higher the tower, the harder the game.
public sealed partial class IceCreamLocation
{
    public IceCreamSettings BaseSettings { get; set; } = new();

    /// <summary>From this height on it gets no harder.</summary>
    public int DifficultyMaxStackCount { get; set; } = 300;

    public Vector2 ScoopSpawnRate { get; private set; }
    public float ScoopGravityFallScale { get; private set; }
    public Vector2 ToppingsSpawnRate { get; private set; }
    public float ToppingsFallSpeed { get; private set; }
    public float LeanBreakAngle { get; private set; }
    public float DragIncAmount { get; private set; }
    public float AngularDragIncAmount { get; private set; }
    public float StackMoveTipForce { get; private set; }

    private void IncreaseDifficulty()
    {
        // The cast keeps the fraction, as whole numbers would give 0 up to the last scoop. With a
        // maximum of 300, 75 scoops give t = 0.25, a quarter of the way to the hard end, and 450
        // are held at 1.
        var (ends, t) = (BaseSettings, Math.Clamp((float)StackCount / DifficultyMaxStackCount, 0, 1));
        ScoopSpawnRate = Vector2.Lerp(ends.BaseScoopSpawnRate, ends.MaxDiffScoopSpawnRate, t);
        ScoopGravityFallScale = float.Lerp(ends.BaseScoopGravityFallScale, ends.MaxDiffScoopGravityFallScale, t);
        ToppingsSpawnRate = Vector2.Lerp(ends.BaseToppingsSpawnRate, ends.MaxDiffToppingsSpawnRate, t);
        ToppingsFallSpeed = float.Lerp(ends.BaseToppingsFallSpeed, ends.MaxDiffToppingsFallSpeed, t);
        LeanBreakAngle = float.Lerp(ends.BaseLeanBreakAngle, ends.MaxDiffLeanBreakAngle, t);
        DragIncAmount = float.Lerp(ends.BaseDragIncAmount, ends.MaxDiffDragIncAmount, t);
        AngularDragIncAmount = float.Lerp(ends.BaseAngularDragIncAmount, ends.MaxDiffAngularDragIncAmount, t);
        StackMoveTipForce = float.Lerp(ends.BaseStackMoveTipForce, ends.MaxDiffStackMoveTipForce, t);
    }
}
