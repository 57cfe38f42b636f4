/*
 * Answers dropped objects and not taps: OnStart listens for the drop signal, and OnDrop bounces an
 * object that came down near enough to the cap.
 */
namespace Pelmora.WorldProps.Habitats.Jungle;

/// <summary>A mushroom that bounces whatever lands on it.</summary>
public sealed class JumpShroom : Touchable
{
    /// <summary>The middle of its cap.</summary>
    public required Node Platform { get; set; }
    public required SkeletonUtil ShroomSpine { get; set; }
    public required string AnimName { get; set; }

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type) { }

    protected override void OnStart() => Listen(SignalType.EnvObjectDrop, OnDrop);

    private void OnDrop(EnvObject obj)
    {
        var moving = obj.MoveTarget;
        Log.Message($"Shoom at: {Platform.Position} handle drop at: {moving.Position}");
        // The signal tells of drops elsewhere too, so those 1 or more away from the cap's middle
        // are left alone.
        if (Vector3.Distance(moving.Position, Platform.Position) >= 1)
            return;

        ShroomSpine.PlayAnimation(AnimName, loop: false);
        PlayActivateSound();
        var bounce = Tween.CreateSet("bounce");
        // All four moves share one track and so follow each other: dip, leap and two small swings,
        // 0.58 seconds in all.
        var track = bounce.AddTrack(0);
        track.AddLocalMoveBy(moving, new(0, -0.35f, 0), 0.08f, EaseType.EaseOutQuad);
        track.AddLocalMoveBy(moving, new(0, 0.45f, 0), 0.25f, EaseType.EaseInOutQuad);
        track.AddLocalMoveBy(moving, new(0, -0.1f, 0), 0.15f, EaseType.EaseInOutQuad);
        track.AddLocalMoveBy(moving, new(0, 0.1f, 0), 0.1f, EaseType.EaseInQuad);
        bounce.Play();
    }
}
