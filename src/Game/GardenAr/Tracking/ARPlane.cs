namespace Pelmora.GardenAr.Tracking;

public enum ARPlaneAlignment
{
    /// <summary>Things can stand on it.</summary>
    HorizontalUp,
    HorizontalDown,
    Vertical,
}

/// <summary>
/// A flat surface that was found in the room. It lies across its node's up axis, and is known as long as it works.
/// </summary>
public sealed class ARPlane : Component
{
    private ARPlaneManager? _manager;

    public ARTrackableId TrackableId { get; } = ARTrackableId.Create();
    public ARPlaneAlignment Alignment { get; set; }

    /// <summary>The corners of its outline, on the node's x and z axes, in order.</summary>
    public required IReadOnlyList<Vector2> Boundary { get; set; }

    /// <summary>How much of the edge of a rectangle nothing rests on. A surface without it may be left over its edge.</summary>
    public float Rim { get; set; }

    /// <summary>How far along the ray it is met inside its outline; none when it is missed.</summary>
    public float? Meet(Vector3 origin, Vector3 direction)
    {
        var normal = Node.Up;
        var slope = Vector3.Dot(normal, direction);
        if (MathF.Abs(slope) < 1e-6f)
            return null;
        var distance = Vector3.Dot(normal, Node.Position - origin) / slope;
        return distance > 0 && Contains(origin + direction * distance) ? distance : null;
    }

    /// <summary>Whether a point lies over or under it.</summary>
    public bool Contains(Vector3 world)
    {
        var local = Node.ToLocal(world);
        var isInside = false;
        for (var i = 0; i < Boundary.Count; i++)
        {
            var (one, other) = (Boundary[i], Boundary[(i + 1) % Boundary.Count]);
            if (one.Y > local.Z != other.Y > local.Z
                && local.X < one.X + (local.Z - one.Y) / (other.Y - one.Y) * (other.X - one.X))
                isInside = !isInside;
        }

        return isInside;
    }

    /// <summary>Where a thing of this breadth comes to rest that is put down on a point of it: not over the edge.</summary>
    public Vector3 RestAt(Vector3 world, float breadth)
    {
        if (Rim <= 0)
            return world;
        var (low, high) = (Boundary[0], Boundary[0]);
        for (var i = 1; i < Boundary.Count; i++)
            (low, high) = (Vector2.Min(low, Boundary[i]), Vector2.Max(high, Boundary[i]));
        // What is too large for it stands in the middle.
        var reach = Vector2.Max((high - low) / 2 - new Vector2(Rim + breadth / 2), Vector2.Zero);
        var (middle, local) = ((low + high) / 2, Node.ToLocal(world));
        var place = Vector2.Clamp(new(local.X, local.Z), middle - reach, middle + reach);
        return Node.ToWorld(new(place.X, local.Y, place.Y));
    }

    protected override void OnEnabled()
    {
        _manager = Node.FindInParents<ARPlaneManager>();
        _manager?.Add(this);
    }

    protected override void OnDisabled() => _manager?.Remove(this);
}
