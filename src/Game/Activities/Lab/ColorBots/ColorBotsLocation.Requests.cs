using System.Diagnostics.CodeAnalysis;

namespace Pelmora.Activities.Lab.ColorBots;

/// <summary>Who stands where, and what is asked for and offered.</summary>
public sealed partial class ColorBotsLocation
{
    /// <summary>How often a filling is drawn by its chances, before any that is free will do.</summary>
    private const int MostDraws = 50;

    private readonly SpawnPool _bucketsSpawnPool = new();
    private readonly SpawnPool _robotsSpawnPool = new();

    /// <summary>Whoever was last at each door, and on each platform, also when it is gone by now.</summary>
    private ColorBotsRobot?[] _robots = [];
    private ColorBotsBucket?[] _buckets = [];

    public required Template RobotPrefab { get; set; }
    public required Template BucketPrefab { get; set; }
    public IReadOnlyList<ColorBotsDoor> Doors { get; set; } = [];

    /// <summary>Fewer than there are colours and patterns, as no two show the same.</summary>
    public IReadOnlyList<ColorBotsPlatform> Platforms { get; set; } = [];

    /// <summary>When the game has loaded, an empty one for plain paint comes last.</summary>
    public IReadOnlyList<Picture?> Patterns { get; set; } = [];

    /// <summary>Seconds until the door opens for a robot that follows another.</summary>
    public float NewRobotSpawnDelay { get; set; } = 1;

    public int GetActiveRobotCount() => _robots.Count(robot => robot is { Active: true });

    /// <summary>Whether a robot is waiting for it.</summary>
    public bool IsRobotColorPattern(ColorBotsColorPattern? pattern) =>
        pattern != null && Array.Exists(_robots, robot => robot is { Active: true } && pattern.Equals(robot.ColorPattern));

    /// <summary>Whether it stands on a platform, or has just left one.</summary>
    public bool IsBucketColorPattern(ColorBotsColorPattern? pattern) =>
        pattern != null && Array.Exists(_buckets,
            bucket => bucket is { State: ColorBotsBucketState.OnPlatform } && pattern.Equals(bucket.ColorPattern));

    /// <summary>Sends a robot through any free door; none when enough are out.</summary>
    public ColorBotsRobot? SpawnRobot(float delay)
    {
        if (!IsPlaying || IsCutscene)
            return null;
        var active = GetActiveRobotCount();
        var isNearEnd = _objectiveCount >= ObjectiveCount - Doors.Count;
        if (active >= _maxRobotsAtATime || isNearEnd && active > 0)
            return null;
        var free = Doors.Where(door => door.Robot == null).ToList();
        if (free.Count == 0 || _robotsSpawnPool.Spawn(RobotPrefab)?.Find<ColorBotsRobot>() is not { } robot)
            return null;

        var door = Chance.Pick(free);
        robot.Setup(this);
        robot.SetColorPattern(GetRandomColorPattern(isForRobot: true));
        // One that has been here before would else count at two doors.
        for (var i = 0; i < _robots.Length; i++)
        {
            if (_robots[i] == robot)
                _robots[i] = null;
        }

        _robots[door.Index] = robot;
        AddRobotToDoor(door.Index, robot);
        OpenDoor(door.Index, delay < 0.001f ? NewRobotSpawnDelay : delay);
        return robot;
    }

    /// <param name="platformIndex">less than 0 for one that belongs to no platform</param>
    /// <param name="forceColorPattern">what it holds; drawn when there is none</param>
    public ColorBotsBucket? SpawnBucket(int platformIndex, ColorBotsColorPattern? forceColorPattern = null)
    {
        var pattern = forceColorPattern ?? GetRandomColorPattern(isForRobot: false);
        if (_bucketsSpawnPool.Spawn(BucketPrefab)?.Find<ColorBotsBucket>() is not { } bucket)
            return null;
        bucket.Setup(this);
        bucket.SetColorPattern(pattern);
        if (platformIndex >= 0 && platformIndex < _buckets.Length)
            _buckets[platformIndex] = bucket;
        return bucket;
    }

    public void DespawnRobot(ColorBotsRobot robot) => _robotsSpawnPool.Despawn(robot.Node);
    public void DespawnBucket(ColorBotsBucket bucket) => _bucketsSpawnPool.Despawn(bucket.Node);
    public void DestroyAllRobots() => _robotsSpawnPool.DestroyAll();
    public void DestroyAllBuckets() => _bucketsSpawnPool.DestroyAll();

    public void AddRobotToDoor(int doorIndex, ColorBotsRobot robot) => Doors.ElementAtOrDefault(doorIndex)?.AddRobot(robot);
    public void OpenDoor(int doorIndex, float delay) => Doors.ElementAtOrDefault(doorIndex)?.Open(delay);

    /// <summary>
    /// Robots want what is there and nobody else wants. Buckets are all different, and help robots that have waited for long.
    /// </summary>
    public ColorBotsColorPattern GetRandomColorPattern(bool isForRobot)
    {
        var drawn = DrawColorPattern();
        return isForRobot ? FindOffer() ?? drawn : MakeUnique(FindUrgentRequest() ?? drawn);
    }

    /// <summary>False also for one that is back in the pool, and will be replaced on its platform.</summary>
    private static bool IsOffered([NotNullWhen(true)] ColorBotsBucket? bucket) =>
        bucket is { State: ColorBotsBucketState.OnPlatform, Platform: not null };

    private ColorBotsColorPattern DrawColorPattern()
    {
        var hasPattern = Patterns.Count > 1 && MathUtils.RandomChance(BucketsWithPatternChance);
        return ColorPatternAt(Chance.Range(0, Palette.Colors.Count),
            hasPattern ? Chance.Range(0, Patterns.Count - 1) : Patterns.Count - 1);
    }

    private ColorBotsColorPattern ColorPatternAt(int color, int pattern) =>
        new(Palette.Colors[color], Palette.Indexes[color], pattern);

    private ColorBotsColorPattern? FindOffer()
    {
        if (!MathUtils.RandomChance(MatchBucketsChance))
            return null;
        var offers = _buckets
            .Where(IsOffered)
            .Select(bucket => bucket!.ColorPattern)
            .Where(pattern => pattern != null && !IsRobotColorPattern(pattern))
            .ToList();
        return offers.Count > 0 ? Chance.Pick(offers) : null;
    }

    private ColorBotsColorPattern? FindUrgentRequest() => MathUtils.RandomChance(MatchRobotRequestChance)
        ? Doors.FirstOrDefault(door => door.Robot != null
            && door.Timer.Progress < MatchRobotRequestMaxProgress)?.Robot?.ColorPattern
        : null;

    private ColorBotsColorPattern MakeUnique(ColorBotsColorPattern pattern)
    {
        for (var draw = 0; draw < MostDraws && IsPlaying && IsBucketColorPattern(pattern); draw++)
            pattern = DrawColorPattern();
        if (!IsPlaying || !IsBucketColorPattern(pattern))
            return pattern;
        var free = Enumerable.Range(0, Palette.Colors.Count)
            .SelectMany(color => Enumerable.Range(0, Patterns.Count).Select(one => ColorPatternAt(color, one)))
            .Where(one => !IsBucketColorPattern(one))
            .ToList();
        return free.Count > 0 ? Chance.Pick(free) : pattern;
    }
}
