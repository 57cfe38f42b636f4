namespace Pelmora.GardenAr.Tracking;

public enum ARPlaneAlignment
{
    /// <summary>Things can stand on it.</summary>
    HorizontalUp,
    HorizontalDown,
    Vertical,
}

/// <summary>A flat surface that was found in the room. It lies across its node's up axis, and is known as long as it works.</summary>
public sealed class ARPlane : Component
{
    private ARPlaneManager? _manager;

    public ARTrackableId TrackableId { get; } = ARTrackableId.Create();
    public ARPlaneAlignment Alignment { get; set; }

    /// <summary>The corners of its outline, on the node's x and z axes, in order.</summary>
    public required IReadOnlyList<Vector2> Boundary { get; set; }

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
            if (one.Y > local.Z != other.Y > local.Z && local.X < one.X + (local.Z - one.Y) / (other.Y - one.Y) * (other.X - one.X))
                isInside = !isInside;
        }

        return isInside;
    }

    protected override void OnEnabled()
    {
        _manager = Node.FindInParents<ARPlaneManager>();
        _manager?.Add(this);
    }

    protected override void OnDisabled() => _manager?.Remove(this);
}
