namespace Pelmora.World.Maps;

/// <summary>
/// A region that the camera of the world stays in. It may grow wider or narrower with height. Each pair is a least and a most.
/// </summary>
public sealed class WorldBound : Component
{
    public Vector2 XBoundsBottom { get; set; }
    public Vector2 XBoundsTop { get; set; }
    public Vector2 YBounds { get; set; }

    /// <summary>Between these two x there is neither floor nor ceiling, if it has a gap.</summary>
    public Vector2 YBoundGap { get; set; }
    public bool IgnoreUpperYBound { get; set; }
    public bool IgnoreLowerYBound { get; set; }
    public bool HasYBoundGap { get; set; }
    public float ZDepth { get; set; }
    public bool PushToCenter { get; set; }

    /// <summary>How the sides go from those of the bottom (0) to those of the top (1).</summary>
    public Curve InterpolationCurve { get; set; } = Curve.Linear;

    public Vector3 CenterPoint => new((XBoundsBottom.X + XBoundsBottom.Y) / 2, (YBounds.X + YBounds.Y) / 2, ZDepth);

    public Vector2 GetXBounds(float y)
    {
        var height = YBounds.Y - YBounds.X;
        return Vector2.Lerp(XBoundsBottom, XBoundsTop,
            Math.Clamp(InterpolationCurve.At(height == 0 ? 0 : (y - YBounds.X) / height), 0, 1));
    }

    public Vector2 GetYBounds(float x)
    {
        var isInGap = HasYBoundGap && x > YBoundGap.X && x < YBoundGap.Y;
        return new(isInGap || IgnoreLowerYBound ? float.MinValue : YBounds.X,
            isInGap || IgnoreUpperYBound ? float.MaxValue : YBounds.Y);
    }

    /// <summary>Neither the gap nor an open end counts here.</summary>
    public bool PointInBounds(Vector3 point) =>
        GetXBounds(point.Y) is var sides && point.X >= sides.X && point.X <= sides.Y
        && point.Y >= YBounds.X && point.Y <= YBounds.Y;
}
