/*
 * Keeps a conveyor supplied: one routine, begun at the start, takes a crayon from the pool,
 * places, colours and launches it, then waits. At the end of the path the crayon hands itself back
 * through its Factory. A pooled crayon may have travelled before, so each is set up afresh.
 */
namespace Pelmora.WorldProps.Slides;

/// <summary>Sends an endless row of crayons along a path, a few of each colour.</summary>
public sealed class SplineFollowerFactory : Component
{
    private readonly SpawnPool _spawnPool = new();

    /// <summary>Its root has a <see cref="CrayonSplineFollower"/>.</summary>
    public required Template FollowerPrefab { get; set; }
    public required SplinePath SplineToFollow { get; set; }
    public required IReadOnlyList<Material> Colors { get; set; }
    public float StartDelay { get; set; }
    public float SpawnDelay { get; set; } = 1;

    /// <summary>They travel upside down.</summary>
    public bool Invert { get; set; }

    /// <summary>The colour of the next one.</summary>
    public int StartColor { get; set; }
    public int ColorGroupSize { get; set; } = 2;

    public void OnCrayonReachEnd(CrayonSplineFollower crayon) => _spawnPool.Despawn(crayon.Node);

    protected override void OnStart() => Run(SendCrayons());

    private IEnumerator<Step> SendCrayons()
    {
        yield return Step.Seconds(StartDelay);
        // Ends for good once a spawn yields no follower.
        for (var sent = 1; _spawnPool.Spawn(FollowerPrefab)?.Find<CrayonSplineFollower>() is { } crayon; sent++)
        {
            crayon.Node.SetParent(Node);
            crayon.Node.WorldAngles = Invert ? new(180, 0, 0) : new(0, 180, 0);
            (crayon.Path, crayon.Factory) = (SplineToFollow, this);
            crayon.Restart();
            crayon.SetColor(Colors[StartColor % Colors.Count]);
            // With groups of 2 and three colours, crayons 1 and 2 take colour 0, 3 and 4 colour 1,
            // and 7 colour 0 again.
            if (sent % Math.Max(ColorGroupSize, 1) == 0)
                StartColor = (StartColor + 1) % Colors.Count;
            yield return Step.Seconds(SpawnDelay);
        }
    }
}
