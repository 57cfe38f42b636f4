namespace Pelmora.World.Overworld;

/// <summary>
/// A region of the world in which the camera's height decides how near it is. Each of the bounds is a least and a most.
/// </summary>
public sealed class WorldZoomRegion
{
    public string Name { get; set; } = "";
    public bool UseXBounds { get; set; }
    public Vector2 XBounds { get; set; }
    public Vector2 YBounds { get; set; }

    /// <summary>The depths at the two heights of <see cref="ZoomBoundaries"/>.</summary>
    public Vector2 ZoomValues { get; set; }
    public Vector2 ZoomBoundaries { get; set; }

    public bool InBounds(Vector3 point) =>
        (!UseXBounds || point.X >= XBounds.X && point.X <= XBounds.Y) && point.Y >= YBounds.X && point.Y <= YBounds.Y;

    public float DepthAt(float height)
    {
        var span = ZoomBoundaries.Y - ZoomBoundaries.X;
        return float.Lerp(ZoomValues.X, ZoomValues.Y, span == 0 ? 0 : Math.Clamp((height - ZoomBoundaries.X) / span, 0, 1));
    }
}
