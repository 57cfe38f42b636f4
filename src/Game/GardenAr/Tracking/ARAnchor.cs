namespace Pelmora.GardenAr.Tracking;

/// <summary>A point that stays where it is in the room. What hangs on its node stays there too.</summary>
public sealed class ARAnchor : Component
{
    private ARAnchorManager? _manager;

    public ARTrackableId TrackableId { get; } = ARTrackableId.Create();

    protected override void OnEnabled()
    {
        _manager = Node.FindInParents<ARAnchorManager>();
        _manager?.Add(this);
    }

    protected override void OnDisabled() => _manager?.Remove(this);
}
