namespace Pelmora.World.Objects;

/// <summary>Knows the places where new pixel art may come to stand.</summary>
public sealed class PixelObjectController : Component
{
    public IReadOnlyList<Node> PixelSpawnPoints { get; set; } = [];

    /// <summary>Of two that are equally near, the earlier; without any, the place of its own node.</summary>
    /// <param name="isFree">a place that is taken is only given when all are</param>
    public Vector3 FindClosestSpawnPoint(Vector3 position, Func<Vector3, bool>? isFree = null) =>
        (PixelSpawnPoints.MinBy(point => (isFree?.Invoke(point.Position) == false, Vector3.Distance(point.Position, position)))
            ?? Node).Position;
}
