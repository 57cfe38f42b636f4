namespace Pelmora.World.Overworld;

/// <summary>
/// Goes along with the camera on a stretch of its way between two districts, where all that stands still is past in a moment.
/// </summary>
public sealed class FellowTraveller : Component
{
    private float _lowest;

    /// <summary>
    /// The camera's heights at the two ends of the stretch. The node stands in the scene as it does at the lower one.
    /// </summary>
    public required Vector2 CameraHeights { get; set; }

    /// <summary>How far it climbs meanwhile. The less this differs from the camera's way, the longer it stays in view.</summary>
    public required float Rise { get; set; }

    /// <summary>
    /// Where it stays before the camera, wherever that goes: how far to the side, as a share of the distance, and the distance.
    /// None for one that keeps to its own place.
    /// </summary>
    public Vector2? InView { get; set; }

    protected override void OnCreated() => _lowest = Node.LocalPosition.Y;

    protected override void LateUpdate()
    {
        if (WorldEnvironment.S_World_Environment is not { } world)
            return;
        var share = Math.Clamp((world.CameraPosition.Y - CameraHeights.X) / (CameraHeights.Y - CameraHeights.X), 0, 1);
        var place = Node.LocalPosition with { Y = _lowest + share * Rise };
        if (InView is { } view)
            (place.X, place.Z) = (world.CameraPosition.X + view.X * view.Y, world.CameraPosition.Z + view.Y);
        if (place != Node.LocalPosition)
            Node.LocalPosition = place;
    }
}
