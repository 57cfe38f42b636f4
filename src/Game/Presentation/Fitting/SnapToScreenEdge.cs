namespace Pelmora.Presentation.Fitting;

/// <summary>Holds something in the world on to an edge or corner of the window.</summary>
public sealed class SnapToScreenEdge : Component
{
    public enum Alignment
    {
        TopLeft,
        Left,
        BottomLeft,
        Top,
        Center,
        Bottom,
        TopRight,
        Right,
        BottomRight,
    }

    private (Alignment Alignment, Vector2 Screen, float CameraDepth)? _aligned;
    private Vector3 _applied;

    /// <summary>Follows when the window gets another shape or the camera comes nearer.</summary>
    public bool AlignOnScreenSizeChange { get; set; } = true;

    /// <summary>After everything else has moved.</summary>
    public bool AlignOnLateUpdate { get; set; }
    public bool AlwaysUpdate { get; set; }

    public Vector3Constraints Constraints { get; set; } = new();
    public Alignment ScreenAlignment { get; set; }

    /// <summary>From the edge, in the world.</summary>
    public Vector3 Offset { get; set; }

    /// <summary>None is the main one.</summary>
    public Camera? CameraRef { get; set; }

    /// <summary>In shares of the window from its lower left.</summary>
    public static Vector2 GetViewportBasedOnAlignment(Alignment alignment) =>
        new((int)alignment / 3 * 0.5f, 1 - (int)alignment % 3 * 0.5f);

    public void Align()
    {
        if ((CameraRef ?? Camera.Main) is not { } camera)
            return;
        // The last offset is taken back first, or it would add up along what is left alone.
        var place = Node.Position - _applied;
        var edge = camera.ViewportToWorld(new(GetViewportBasedOnAlignment(ScreenAlignment), place.Z - camera.Node.Position.Z));
        Node.Position =
            new Vector3(Constraints.IgnoreX ? place.X : edge.X, Constraints.IgnoreY ? place.Y : edge.Y, edge.Z) + Offset;
        _applied = Offset;
        _aligned = (ScreenAlignment, App.Current.Get<Screen>().Size, camera.Node.LocalPosition.Z);
    }

    protected override void OnEnabled() => Align();

    protected override void Update()
    {
        if (!AlignOnLateUpdate)
            CheckAlignment();
    }

    protected override void LateUpdate()
    {
        if (AlignOnLateUpdate)
            CheckAlignment();
    }

    private void CheckAlignment()
    {
        if (AlwaysUpdate || _aligned is not { } aligned || aligned.Alignment != ScreenAlignment
            || AlignOnScreenSizeChange && HasViewChanged(aligned))
            Align();
    }

    private bool HasViewChanged((Alignment Alignment, Vector2 Screen, float CameraDepth) aligned) =>
        aligned.Screen != App.Current.Get<Screen>().Size
        || (CameraRef ?? Camera.Main) is { } camera && MathF.Abs(camera.Node.LocalPosition.Z - aligned.CameraDepth) > 0.00001f;
}

/// <summary>Which parts of a place are left alone.</summary>
public sealed record Vector3Constraints
{
    public bool IgnoreX { get; set; }
    public bool IgnoreY { get; set; }
}
