/*
 * Brings up a bucket, keeps track of it and replaces it when it is gone. Open spawns the first one
 * of a round; later OnBucketDespawned sends the platform down, and OnDown spawns the next bucket
 * there and sends it up again. Platform and bucket point at each other, and SpawnBucket does
 * nothing until OnRemoveBucket has let go of the old one. Setup has to come first, as without a
 * location no bucket is made.
 */
namespace Pelmora.Activities.Lab.ColorBots;

/// <summary>Sinks into the floor when its bucket is taken, and brings the next one.</summary>
public sealed class ColorBotsPlatform : Component
{
    private ColorBotsLocation? _location;
    private ColorBotsBucket? _bucket;
    private KivTween.Set? _anim;
    /// <summary>
    /// Holds for one bucket only: OnBucketDespawned sets it, and SpawnBucket clears it once the
    /// next bucket is there.
    /// </summary>
    private bool _useSameBucketColorPattern;

    public int PlatformLayerIndex { get; set; } = 6;

    /// <summary>The height of what moves when it is up, and when it is down.</summary>
    public Vector2 PlatformAnimatePos { get; set; } = new(0, -3.74f);
    public float PlatformAnimateTime { get; set; } = 0.5f;
    public EaseType PlatformAnimateUpEase { get; set; } = EaseType.EaseOutBack;
    public EaseType PlatformAnimateDownEase { get; set; } = EaseType.EaseInBack;
    public required Node BucketPos { get; set; }

    /// <summary>All that moves.</summary>
    public required Node PlatformGrp { get; set; }
    public required Sprite Platform { get; set; }
    public required Sprite Hole { get; set; }

    /// <summary>Covers all above the floor, where things can be seen.</summary>
    public required SpriteMask Mask { get; set; }

    public int Index { get; set; }
    public bool IsDown { get; private set; }

    /// <summary>That of its last bucket.</summary>
    public ColorBotsColorPattern? BucketsColorPattern { get; private set; }

    public void Setup(ColorBotsLocation location)
    {
        _location = location;
        Reset();
        SetSpriteOrder(PlatformLayerIndex);
    }

    public void Reset() => Animate(up: true, animate: false);

    /// <summary>Comes up with a bucket.</summary>
    public void Open(float delay)
    {
        SpawnBucket();
        Animate(up: true, animate: true, delay);
    }

    public void Animate(bool up, bool animate, float delay = 0)
    {
        IsDown = !up;
        _anim?.Kill();
        var (above, below) = (new Vector3(0, PlatformAnimatePos.X, 0), new Vector3(0, PlatformAnimatePos.Y, 0));
        // Puts it at the start of a movement, or straight at the end when there is none: up and
        // animated starts below, down and animated starts above, up at once is above, down at once
        // is below.
        PlatformGrp.LocalPosition = up == animate ? below : above;
        if (!animate)
            return;
        _anim = up
            ? Tween.LocalMoveTo(PlatformGrp, above, PlatformAnimateTime, PlatformAnimateUpEase, delay: delay)
            : Tween.LocalMoveTo(PlatformGrp, below, PlatformAnimateTime, PlatformAnimateDownEase, OnDown, delay);
    }

    public void SpawnBucket()
    {
        if (_bucket != null
            || _location?.SpawnBucket(Index, _useSameBucketColorPattern ? BucketsColorPattern : null) is not { } bucket)
            return;
        bucket.Node.SetParent(BucketPos, keepWorldPlace: false);
        (bucket.Node.LocalPosition, bucket.Node.LocalRotation, bucket.Node.LocalScale) =
            (Vector3.Zero, Quaternion.Identity, Vector3.One);
        bucket.SetSpriteOrder(PlatformLayerIndex + 4);
        (_bucket, bucket.Platform) = (bucket, this);
        (BucketsColorPattern, _useSameBucketColorPattern) = (bucket.ColorPattern, false);
    }

    public void OnRemoveBucket() => _bucket = null;

    /// <summary>Its bucket is gone; the next one may have to hold the same.</summary>
    public void OnBucketDespawned(bool sameColorPattern)
    {
        _useSameBucketColorPattern = sameColorPattern;
        // Has to be done by the time the platform is down, as OnDown brings no bucket while the
        // old one is still noted.
        OnRemoveBucket();
        Animate(up: false, animate: true);
    }

    /// <summary>
    /// Bucket and mask go by PlatformLayerIndex, not by order. With 6 for both, the hole is at 5,
    /// the platform at 6, the bucket at 10, and the mask's two orders are 5 and 11.
    /// </summary>
    public void SetSpriteOrder(int order)
    {
        (Hole.Order, Platform.Order) = (order - 1, order);
        (Mask.FrontOrder, Mask.BackOrder) = (PlatformLayerIndex + 5, PlatformLayerIndex - 1);
    }

    protected override void OnStart() => Reset();

    private void OnDown()
    {
        if (_bucket != null)
            return;
        SpawnBucket();
        Animate(up: true, animate: true);
    }
}
