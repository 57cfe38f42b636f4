namespace Pelmora.World.Maps;

// Where things may come to rest.
public partial class EnvironmentMap
{
    /// <summary>The search for the ground begins this high above a place, which may lie a little below it.</summary>
    private const float Headroom = 0.75f;
    private const int MostObstacles = 10;

    /// <summary>Further than this from all floors, as in open space, a thing stays where it is put.</summary>
    private const float FarthestFloor = 40;

    private readonly RayHit[] _hits = new RayHit[8];

    /// <summary>The depth of the obstacle that was met first; a thing that is carried along a row of them keeps to one side.</summary>
    private float? _originalCollisionCenter;

    /// <summary>Nothing comes to rest nearer to the viewer, or further to the sides.</summary>
    public float MinDropEdge { get; set; } = float.NegativeInfinity;
    public float LeftDropEdge { get; set; } = float.NegativeInfinity;
    public float RightDropEdge { get; set; } = float.PositiveInfinity;

    /// <summary>The nearest place where a thing can rest.</summary>
    /// <param name="obj">none knows neither piles nor obstacles</param>
    /// <param name="drop">it really lands there: walls stop it, and over a pile of its kind it becomes part of that</param>
    public Vector3 VerifyDestination(EnvObject? obj, Vector3 target, bool drop)
    {
        if (drop && obj != null && CheckDropOnStack(obj, target) is { } top)
        {
            Managers.NotificationManager.CancelNotification("Easter2");
            return top;
        }

        var x = target.X > RightDropEdge ? RightDropEdge - 1 : target.X < LeftDropEdge ? LeftDropEdge + 1 : target.X;
        var halfWidth = MathF.Max(obj?.ColliderExtents.X ?? 0, LeastHalfWidth);
        var place = KeepBetweenEnds(VerifyZCoord(new(x, target.Y + Headroom, target.Z), drop), halfWidth);
        if (obj != null)
            place = VerifyCollisions(obj, target, place);
        var floor = CheckFloorHit((place, -Vector3.UnitY), includePlatforms: true);
        var rest = FloorMap.Current.Nearest(floor ?? place, FarthestFloor) ?? floor ?? place with { Y = target.Y };
        // The floor may be nearer to the viewer, where less is seen to the sides.
        if (KeepBetweenEnds(rest, halfWidth) is var seen && seen != rest)
            rest = FloorMap.Current.Nearest(seen, FarthestFloor) ?? seen;
        // A pet walks on by itself.
        return drop && obj is { IsPet: false } ? obj.Landing = FindRoom(obj, rest) : rest;
    }

    /// <summary>A place to land a little way off, to any side.</summary>
    /// <param name="radius">makes no difference: it is always 0.75 to 2 units along x, and as much along z</param>
    public Vector3 PickDropTarget(EnvObject? obj, Vector3 source, float radius = 0)
    {
        static float Aside() => (Chance.Range(0, 10) % 2 == 1 ? 1 : -1) * Chance.Range(0.75f, 2f);
        return VerifyDestination(obj, source + new Vector3(Aside(), 0, Aside()), drop: true);
    }

    /// <summary>The floor or platform below a place; one above it does not count.</summary>
    private Vector3? FindGround(Vector3 place) => Physics.Ray(place + Vector3.UnitY * Headroom, -Vector3.UnitY, RayCastDistance, MapLayers.Ground)?.Point;

    /// <summary>None when the ray meets a wall or a platform first.</summary>
    private Vector3? CheckFloorHit((Vector3 Origin, Vector3 Direction) ray, bool includePlatforms) =>
        Physics.Ray(ray, RayCastDistance, MapLayers.Floor | MapLayers.Walls | (includePlatforms ? MapLayers.Platforms : 0)) is { } hit
        && 1 << hit.Collider.Node.Layer == MapLayers.Floor
            ? hit.Point
            : null;

    private (Vector3 Wall, Vector3 Below)? CheckWallHit((Vector3 Origin, Vector3 Direction) ray) =>
        Physics.Ray(ray, RayCastDistance, MapLayers.Walls) is { } wall
        && Physics.Ray(wall.Point + Vector3.UnitY, -Vector3.UnitY, 300, MapLayers.Ground) is { } below
            ? (wall.Point, below.Point)
            : null;

    private Vector3 VerifyZCoord(Vector3 place, bool drop)
    {
        if (place.Z < MinDropEdge)
            return place with { Z = MinDropEdge + 0.1f };
        // Far beyond the ends there is no wall any more.
        return drop && Physics.Ray(new(FindEye(place).X, place.Y, 0), Vector3.UnitZ, place.Z, MapLayers.Walls) is { } wall ? place with { Z = wall.Point.Z } : place;
    }

    /// <summary>Steps before or behind whatever stands in the way.</summary>
    private Vector3 VerifyCollisions(EnvObject obj, Vector3 target, Vector3 place)
    {
        var met = 0;
        for (; met < MostObstacles && FindObstacle(obj, place) is { } obstacle; met++)
        {
            _originalCollisionCenter ??= obstacle.Center.Z;
            var clear = obstacle.Size.Z / 2 + obj.ColliderExtents.Z + 0.01f;
            place.Z = obstacle.Center.Z + (target.Z <= _originalCollisionCenter ? -clear : clear);
            place.Y = Managers.BackendManager.IsWorldEnabled ? place.Y + 5 : 5;
        }

        if (met > 0)
            return VerifyZCoord(place, drop: true);
        _originalCollisionCenter = null;
        return place;
    }

    private Bounds? FindObstacle(EnvObject obj, Vector3 place)
    {
        var count = Physics.SweepBox(place, Vector3.Max(obj.ColliderExtents * 2, new(0.01f)), new(0, -20, 0), _hits, MapLayers.Obstacles);
        foreach (var hit in _hits.AsSpan(0, count))
        {
            // A large toy is an obstacle for others, but not for itself.
            if (!hit.Collider.Node.IsBelow(obj.MoveTarget))
                return hit.Collider.Bounds;
        }

        return null;
    }
}
