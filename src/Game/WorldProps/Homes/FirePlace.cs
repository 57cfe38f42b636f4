namespace Pelmora.WorldProps.Homes;

/// <summary>A pile of coloured logs that never runs out: the colour that is taken comes again at its back.</summary>
public sealed class FirePlace : Component
{
    private const float MoveSeconds = 0.15f;

    private readonly List<FirePlaceLog> _logs = [];

    /// <summary>Its <see cref="FirePlaceLog"/> is on a child of its root.</summary>
    public required Template LogPrefab { get; set; }

    [OneForEach(typeof(FirePlaceBox), nameof(FirePlaceBox.Mixes))] public required IReadOnlyList<Color> LogColors { get; set; }

    /// <summary>From the front to the back.</summary>
    [OneForEach(nameof(LogColors))] public required IReadOnlyList<Node> LogSpawnPoints { get; set; }
    public Curve LogFallCurve { get; set; } = Curve.EaseInOut;

    public IReadOnlyList<FirePlaceLog> Logs => _logs;

    /// <summary>The log at this place is no longer of the pile, which closes the gap.</summary>
    public void RemoveLog(int pileIndex) => Run(MoveLogsRoutine(pileIndex));

    protected override void OnStart()
    {
        for (var i = 0; i < LogSpawnPoints.Count; i++)
        {
            _logs.Add(SpawnLog(i, i));
            _logs[i].Node.Name = $"Log {i}";
        }
    }

    private FirePlaceLog SpawnLog(int spawnPoint, int colorIndex)
    {
        var log = LogPrefab.Spawn(LogSpawnPoints[spawnPoint]).FindInChildren<FirePlaceLog>()
            ?? throw new InvalidOperationException($"{LogPrefab.Name} is no log.");
        log.Init(LogColors[colorIndex], this, spawnPoint, colorIndex);
        return log;
    }

    private IEnumerator<Step> MoveLogsRoutine(int removed)
    {
        var colorIndex = _logs[removed].ColorIndex;
        _logs.RemoveAt(removed);
        for (var place = removed; place < _logs.Count; place++)
        {
            _logs[place].PileIndex = place;
            Run(MoveLogRoutine(_logs[place].SceneObject, LogSpawnPoints[place].Position));
        }

        _logs.Add(SpawnLog(_logs.Count, colorIndex));
        _logs.ForEach(static log => log.Movable = false);
        var newest = _logs[^1].SceneObject;
        var rest = newest.Position;
        newest.Position += newest.Forward;
        yield return Step.Through(MoveLogRoutine(newest, rest));
        _logs.ForEach(static log => log.Movable = true);
    }

    private IEnumerator<Step> MoveLogRoutine(Node log, Vector3 target)
    {
        var start = log.Position;
        yield return Step.Through(Gradually.Over(MoveSeconds,
            share => log.Position = Vector3.Lerp(start, target, Math.Clamp(LogFallCurve.At(share), 0, 1))));
        log.Position = target;
    }
}
