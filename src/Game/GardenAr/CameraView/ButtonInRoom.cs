namespace Pelmora.GardenAr.CameraView;

/// <summary>
/// Keeps a button that stands in the room as large as any other, on the screen, and before all that could hide it.
/// </summary>
public sealed class ButtonInRoom : Component
{
    private const float Distance = 0.3f;

    /// <summary>How far its middle stays from the edges of the screen, in shares of width and height: half a button.</summary>
    private static readonly Vector2 Edge = new(0.05f, 0.06f);

    public required Camera Camera { get; set; }

    /// <summary>As the child sees it, from the node that it hangs on, and in units of that.</summary>
    public Vector2 Place { get; set; }

    // A finger may already lie on the thing, and would be on the button, which is huge before it fits.
    protected override void OnEnabled() => LateUpdate();

    protected override void LateUpdate()
    {
        Node.LocalPosition = new(Place, 0);
        var place = Camera.WorldToViewport(Node.Position);
        // What is behind the child stays there.
        if (place.Z > Distance)
            Node.Position = Camera.ViewportToWorld(new(Vector2.Clamp(place.AsVector2(), Edge, Vector2.One - Edge), Distance));
        Node.WorldScale = new(2 * Distance * MathF.Tan(float.DegreesToRadians(Camera.FieldOfView / 2)) / Screen.Height);
    }
}
