namespace Pelmora.GardenAr.Tracking;

/// <summary>Knows the fixed points of the room, which are below its node.</summary>
public sealed class ARAnchorManager : Component
{
    private readonly List<ARAnchor> _trackables = [];

    public IReadOnlyList<ARAnchor> Trackables => _trackables;

    public ARAnchor CreateAnchor(Vector3 position) => new Node("Anchor", Node) { Position = position }.Add<ARAnchor>();

    internal void Add(ARAnchor anchor) => _trackables.Add(anchor);
    internal void Remove(ARAnchor anchor) => _trackables.Remove(anchor);
}
