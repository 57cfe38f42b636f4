namespace Pelmora.GardenAr.CameraView;

/// <summary>
/// Keeps a button that stands in the room as large as any other, and before all that could hide it. Where its place is off the
/// screen, as at the top of something high, it comes down towards the node that it hangs on.
/// </summary>
public sealed class ButtonInRoom : Component
{
    private const int Steps = 20;
    private const float Distance = 0.3f;

    /// <summary>So far from the edges of the screen its middle stays, in shares of width and height: half a button.</summary>
    private static readonly Vector2 Edge = new(0.05f, 0.06f);

    public required Camera Camera { get; set; }

    /// <summary>As the child sees it, from the node that it hangs on, and in units of that.</summary>
    public Vector2 Place { get; set; }

    protected override void LateUpdate()
    {
        var place = new Vector3(Place, 0);
        Node.LocalPosition = place;
        for (var step = 1; step <= Steps && !IsSeen(); step++)
            Node.LocalPosition = place * (1 - (float)step / Steps);
        var way = Node.Position - Camera.Node.Position;
        var depth = Vector3.Dot(way, Camera.Node.Forward);
        // What is behind the child stays there.
        if (depth > Distance)
            Node.Position = Camera.Node.Position + way * (Distance / depth);
        Node.WorldScale = new(2 * Distance * MathF.Tan(float.DegreesToRadians(Camera.FieldOfView / 2)) / Screen.Height);
    }

    private bool IsSeen()
    {
        var place = Camera.WorldToViewport(Node.Position).AsVector2();
        return place == Vector2.Clamp(place, Edge, Vector2.One - Edge);
    }
}
