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
    /// So far to the side it stays in view, wherever the camera goes, as a share of its distance. None for one that keeps to its
    /// own place.
    /// </summary>
    public float? Aside { get; set; }

    protected override void OnCreated() => _lowest = Node.LocalPosition.Y;

    protected override void LateUpdate()
    {
        if (WorldEnvironment.S_World_Environment is not { } world)
            return;
        var share = Math.Clamp((world.CameraPosition.Y - CameraHeights.X) / (CameraHeights.Y - CameraHeights.X), 0, 1);
        var place = Node.LocalPosition with { Y = _lowest + share * Rise };
        if (Aside is { } aside)
            place.X = world.CameraPosition.X + aside * (Node.Position.Z - world.CameraPosition.Z);
        if (place != Node.LocalPosition)
            Node.LocalPosition = place;
    }
}
