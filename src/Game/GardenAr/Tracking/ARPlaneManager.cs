namespace Pelmora.GardenAr.Tracking;

/// <summary>Knows the surfaces that have been found in the room, which are below its node.</summary>
public sealed class ARPlaneManager : Component
{
    private readonly List<ARPlane> _trackables = [];

    public IReadOnlyList<ARPlane> Trackables => _trackables;

    internal void Add(ARPlane plane) => _trackables.Add(plane);
    internal void Remove(ARPlane plane) => _trackables.Remove(plane);
}
