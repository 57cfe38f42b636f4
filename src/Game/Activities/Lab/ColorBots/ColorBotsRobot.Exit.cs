/*
 * Takes a robot out of play. OnAddBucket takes the bucket and starts FlyOff through PlayExit,
 * which starts WalkBack instead when given false. Both begin with StopWaiting and end in MakeRoom,
 * which frees the door, asks the location for a successor and despawns the robot. The last robot
 * of a round is the exception: it keeps its bucket and starts the cutscene, in which Pour is
 * called. HoldingBucket keeps the bucket from OnAddBucket until LetGoOfBucket.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Lab.ColorBots;

/// <summary>How it leaves: in the air with its paint, or back through the door.</summary>
public sealed partial class ColorBotsRobot
{
    private KivTween.Set? _animateBucket;
    private FrameTask? _exit;
    private FrameTask? _ignition;
    private SimpleEffect? _leftRocket;
    private SimpleEffect? _rightRocket;

    /// <summary>Seconds from taking a bucket until it is out of sight.</summary>
    public float RobotCorrectAnimTime { get; set; } = 1.867f;

    /// <summary>Seconds that it sulks before it turns round.</summary>
    public float RobotIncorrectAnimTime { get; set; } = 1.167f;
    public float BucketAnimateTime { get; set; } = 0.4f;
    public EaseType BucketAnimateEase { get; set; } = EaseType.EaseOutBack;
    public float RocketsShowDelay { get; set; } = 1.3f;

    /// <summary>Holds a bucket that it has taken: at the first place on its way up, at the second one by the machine.</summary>
    public required Node Bucket { get; set; }
    public required Node BucketOffset { get; set; }
    public required Node BucketCutsceneOffset { get; set; }

    // These keep to its feet, and what is below them appears when it takes off.
    public required Node LeftRocketFX { get; set; }
    public required Node RightRocketFX { get; set; }
    public required Node LeftRocketFXOffset { get; set; }
    public required Node RightRocketFXOffset { get; set; }
    public required Template RocketFXPrefab { get; set; }

    public ColorBotsBucket? HoldingBucket { get; private set; }

    /// <summary>It takes what it wants.</summary>
    public bool OnAddBucket(ColorBotsBucket bucket)
    {
        HoldingBucket = bucket;
        bucket.OnRobotHold();
        Follow(Bucket, BellyBone, turns: false);
        PlayExit(correct: true);
        return true;
    }

    public void PlayExit(bool correct)
    {
        _exit?.Stop();
        _exit = Run(correct ? FlyOff() : WalkBack());
    }

    public void ToggleRockets(bool show, float delay = 0)
    {
        _ignition?.Stop();
        // An inactive node gets no wait and switches at once, whatever the delay. A wait still
        // running was stopped above, so it cannot undo a newer call.
        if (delay > 0 && Node.IsActive)
            _ignition = Run(Wait());
        else
            Toggle();

        IEnumerator<Step> Wait()
        {
            yield return Step.Seconds(delay);
            Toggle();
        }

        void Toggle() => (LeftRocketFXOffset.IsSwitchedOn, RightRocketFXOffset.IsSwitchedOn) = (show, show);
    }

    /// <summary>Empties its bucket into the machine.</summary>
    public void Pour()
    {
        AnimateTo(ColorBotsRobotAnim.Pouring, moveForward: true);
        HoldingBucket?.Drain();
    }

    private IEnumerator<Step> FlyOff()
    {
        StopWaiting();
        // Counted at take-off; the answer decides after the flight whether the robot makes room or
        // goes upstairs.
        var isLast = _location?.OnCompleteObjective() == true;
        if (HoldingBucket is { } bucket)
            Take(bucket.Node);
        ToggleRockets(true, RocketsShowDelay);
        SetSpriteOrder(TakeOffSpriteOrder);
        AnimateTo(ColorBotsRobotAnim.Correct, moveForward: true);
        // With 1.867 seconds this waits 1.767, and the rockets come on after 1.3 of them.
        yield return Step.Seconds(RobotCorrectAnimTime - 0.1f);
        if (!isLast)
        {
            MakeRoom();
            yield break;
        }

        // No MakeRoom from here on: the cutscene still needs this robot and its paint, and no
        // successor is wanted.
        Node.SetParent(null);
        LeaveDoor();
        Follow(Bucket, BellyBone);
        if (HoldingBucket is { } paint)
        {
            paint.Node.SetParent(BucketCutsceneOffset, keepWorldPlace: false);
            (paint.Node.LocalPosition, paint.Node.LocalRotation, paint.Node.LocalScale) =
                (Vector3.Zero, Quaternion.Identity, Vector3.One);
        }

        _location?.PlayCutscene(this);
    }

    private IEnumerator<Step> WalkBack()
    {
        StopWaiting();
        AnimateTo(ColorBotsRobotAnim.Exit, moveForward: true);
        // StopWaiting has made the robot inactive, so OnOpened does not close the door by itself,
        // and it stays open until Close below.
        Door?.Open();
        yield return Step.Seconds(RobotIncorrectAnimTime);
        AnimateTo(ColorBotsRobotAnim.Movement, moveForward: false);
        yield return Step.Seconds(RobotMoveAnimateTime);
        SetSpriteOrder(BehindDoorSpriteOrder);
        Door?.Close();
        yield return Step.Seconds(_location?.Doors.FirstOrDefault()?.AnimateTime ?? 0);
        MakeRoom();
    }

    /// <summary>
    /// An inactive robot no longer counts in GetActiveRobotCount, and its pattern is free for
    /// another one to want.
    /// </summary>
    private void StopWaiting()
    {
        (Active, ColliderRef.Enabled) = (false, false);
        Door?.StopTimer();
    }

    /// <summary>It is gone, and another one may come.</summary>
    private void MakeRoom()
    {
        // The door has to be free before SpawnRobot looks for one. Despawn comes last, so that the
        // pool cannot hand out this same robot as its own successor.
        LeaveDoor();
        _location?.SpawnRobot(0);
        Despawn();
    }

    private void LeaveDoor()
    {
        Door?.ResetTimer();
        Door?.Robot = null;
        Door = null;
    }

    private void Take(Node bucket)
    {
        _animateBucket?.Kill();
        bucket.SetParent(null);
        bucket.Rotation = BucketOffset.Rotation;
        _animateBucket = Tween.CreateSet("AnimateBucket");
        // Each step starts from where the bucket is now, not from where it was taken, so it keeps
        // after BucketOffset while the robot moves. The clamp cuts off what EaseOutBack
        // overshoots: a share of 1.1 counts as 1.
        _animateBucket.AddTrack(0).AddStepFunction(
            share => bucket.Position = Vector3.Lerp(bucket.Position, BucketOffset.Position, Math.Clamp(share, 0, 1)),
            BucketAnimateTime, BucketAnimateEase);
        _animateBucket.AddTrack(1).AddScaleTo(bucket, 1, BucketAnimateTime, BucketAnimateEase, () =>
        {
            bucket.SetParent(BucketOffset, keepWorldPlace: false);
            (bucket.LocalPosition, bucket.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        });
        _animateBucket.Play();
    }

    private void LetGoOfBucket()
    {
        // Else the tween could go on moving a bucket that is back in the pool.
        _animateBucket?.Kill();
        if (HoldingBucket is not { } bucket)
            return;
        HoldingBucket = null;
        Bucket.Find<BoneFollower>()?.Enabled = false;
        bucket.Despawn();
    }

    private SimpleEffect? LightRocket(Node foot, Node offset, string bone)
    {
        var rocket = RocketFXPrefab.Spawn(offset).Find<SimpleEffect>();
        rocket?.SetSpriteOrder(RobotMesh.Order - 2);
        // Stays dark until ToggleRockets shows it.
        offset.IsSwitchedOn = false;
        Follow(foot, bone);
        return rocket;
    }
}
