namespace Pelmora.World.Overworld;

/// <summary>A place of the camera that has a name.</summary>
public sealed class WorldFocusPoint
{
    public string Identifier { get; set; } = "";
    public Vector3 Location { get; set; }
}

/// <summary>The places that a notification can ask the world to begin at.</summary>
public sealed class WorldFocusPointLookup : Component
{
    public IReadOnlyList<WorldFocusPoint> WorldFocusPoints { get; set; } = [];

    public WorldFocusPoint? TryGetWorldFocusPoint(string identifier) =>
        WorldFocusPoints.FirstOrDefault(point => point.Identifier == identifier);
}
