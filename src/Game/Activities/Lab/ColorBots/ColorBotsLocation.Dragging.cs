/*
 * Carries one bucket at a time from its platform to a robot. OnDragStart picks it and keeps it in
 * _targetBucket, OnDragUpdate moves it under the finger, and OnDragEnd either delivers it to a
 * robot with an equal pattern or drops it. Each step checks the bucket's State again, as it may
 * have changed during the drag. ShowDragHint pauses the door timers and shows a matching pair;
 * Deliver completes the hint and lets the timers run on.
 */
namespace Pelmora.Activities.Lab.ColorBots;

public enum ColorBotsOnboardingStep
{
    DragDrop,
}

/// <summary>The way of a bucket from its platform to a robot, and the hand that shows it.</summary>
public sealed partial class ColorBotsLocation : IDragListener
{
    private const float SecondsBeforeHint = 10;
    private const float TiltDegreesPerPixel = -0.5f;

    private ColorBotsBucket? _targetBucket;

    /// <summary>Where a bucket is let go of.</summary>
    public Template? DropBucketFXPrefab { get; set; }

    public void OnDragStart(Vector2 position)
    {
        if (!IsPlaying || IsCutscene || _targetBucket != null
            || CheckRay<ColorBotsBucket>(position) is not { State: ColorBotsBucketState.OnPlatform } bucket)
            return;
        _targetBucket = bucket;
        Managers.InputManager.Hold();
        bucket.OnDragged();
        Managers.SoundManager.PlaySound("General_ObjectPickUp");
        Managers.OnboardingManager.Stop();
    }

    public void OnDragUpdate(Vector2 position, Vector2 delta)
    {
        if (_targetBucket is not { State: ColorBotsBucketState.Dragging } bucket)
            return;
        var (origin, direction) = EnvCamera.ScreenRay(position);
        var node = bucket.Node;
        // Goes along the ray until it reaches the bucket's own depth, which thus stays the same.
        // From origin Z -10 to a bucket at Z 0, with direction Z 0.5, the factor is 20.
        node.Position = origin + direction * ((node.Position.Z - origin.Z) / direction.Z);
        // Tilts by how far the finger has just moved: a delta.X of 20 gives -10 degrees, and 0
        // stands it upright.
        node.WorldAngles = node.WorldAngles with { Z = TiltDegreesPerPixel * delta.X };
    }

    public void OnDragEnd(Vector2 position)
    {
        var bucket = _targetBucket;
        // Cleared before any return, so that the next drag can start whatever becomes of this one.
        _targetBucket = null;
        if (bucket is not { State: ColorBotsBucketState.Dragging })
            return;
        if (IsPlaying && CheckRay<ColorBotsRobot>(position) is { } robot)
        {
            if (bucket.ColorPattern is { } pattern && pattern.Equals(robot.ColorPattern))
            {
                Deliver(bucket, robot);
                return;
            }

            robot.OnIncorrect();
            Managers.SoundManager.PlaySound("ColorBots_Incorrect");
        }

        SpawnEffect(DropBucketFXPrefab, bucket.Node.Position);
        bucket.OnDropped();
        Managers.SoundManager.PlaySound("ColorBots_Drop");
    }

    protected override void Drop(Vector2 position) => OnDragEnd(position);

    /// <summary>What is only tapped hops, so that a child sees that it is alive.</summary>
    private void OnTap(Vector2 position)
    {
        var touched = CheckRay<ColorBotsBucket>(position)?.Node ?? CheckRay<ColorBotsRobot>(position)?.Node;
        if (IsPlaying)
            touched?.FindOrAdd<Hop>().Play();
    }

    private void Deliver(ColorBotsBucket bucket, ColorBotsRobot robot)
    {
        robot.OnAddBucket(bucket);
        Managers.SoundManager.PlaySound("ColorBots_Correct");
        // Whoever has served a robot need not be told how.
        Hints.Complete(ColorBotsOnboardingStep.DragDrop);
        UnpauseGame();
    }

    private void ShowDragHint()
    {
        // Looks only at the first active robot by door; if no platform offers its pattern, no hint
        // is shown and no timer is paused.
        if (Array.Find(_robots, robot => robot is { Active: true }) is not { ColorPattern: { } wanted } robot
            || Array.Find(_buckets, bucket => IsOffered(bucket) && wanted.Equals(bucket.ColorPattern)) is not { } bucket)
            return;
        PauseGame();
        Managers.SoundManager.PlaySound("ColorBots_DragColor");
        var drag = new OnboardingGesturePrompt(OnboardingGesture.DRAG,
            [bucket.Node.Position, robot.LED.Position], Time: 1.2f, Delay: 0.5f);
        Managers.OnboardingManager.Play(EnvCamera, drag);
    }
}
