namespace Pelmora.GardenAr.Tracking;

/// <summary>Where a ray has met a surface of the room.</summary>
public readonly record struct ARRaycastHit(Vector3 Position, Quaternion Rotation, ARTrackableId TrackableId);

/// <summary>Sends rays against the surfaces that have been found, inside their outlines.</summary>
public sealed class ARRaycastManager : Component
{
    public required ARPlaneManager PlaneManager { get; set; }

    /// <summary>The nearest hit.</summary>
    public ARRaycastHit? Raycast((Vector3 Origin, Vector3 Direction) ray)
    {
        var (nearest, found) = (float.PositiveInfinity, default(ARPlane));
        var planes = PlaneManager.Trackables;
        for (var i = 0; i < planes.Count; i++)
        {
            if (planes[i].Meet(ray.Origin, ray.Direction) is { } distance && distance < nearest)
                (nearest, found) = (distance, planes[i]);
        }

        return found == null
            ? null
            : new(ray.Origin + ray.Direction * nearest, found.Node.Rotation, found.TrackableId);
    }
}
