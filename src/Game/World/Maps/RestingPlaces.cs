namespace Pelmora.World.Maps;

/// <summary>Where the things of a map may come to rest: on a floor, in sight, and beside what lies there already.</summary>
public sealed class RestingPlaces(EnvironmentMap map, MapStacks stacks)
{
    /// <summary>The search for the ground begins this high above a place, which may lie a little below it.</summary>
    public const float Headroom = 0.75f;
    private const int MostObstacles = 10;

    /// <summary>Further than this from all floors, as in open space, a thing stays where it is put.</summary>
    private const float FarthestFloor = 40;

    private const float FarthestAside = 2;

    /// <summary>Half of what is seen at least of a thing at the ends, however small its collider is.</summary>
    private const float LeastHalfWidth = 0.7f;

    /// <summary>Put down nearer than this to the side of the view, a pet would soon have walked out of it.</summary>
    private const float PetGapToEdge = 2.5f;

    /// <summary>Two may lie a little closer together than the boxes around them.</summary>
    private const float ShareOfBoxes = 0.75f;
    private const int WaysAside = 8;
    private const int StepsAside = 10;

    private readonly RayHit[] _hits = new RayHit[8];

    /// <summary>
    /// The depth of the obstacle that was met first; a thing that is carried along a row of them keeps to one side.
    /// </summary>
    private float? _originalCollisionCenter;

    public Sight FromAnywhere { get; } = new(map, isFromHere: false);
    public Sight FromHere { get; } = new(map, isFromHere: true);

    private static Chance Chance => App.Current.Get<Chance>();

    /// <summary>The nearest place where a thing can rest.</summary>
    /// <param name="obj">without one only the ground is looked for, and neither piles nor obstacles count</param>
    /// <param name="drop">it really lands there: walls stop it, and over a pile of its kind it becomes part of that</param>
    public Vector3 VerifyDestination(EnvObject? obj, Vector3 target, bool drop) =>
        (drop ? FindPile(obj, target) : null) ?? FindRest(obj, target, drop, FromAnywhere);

    /// <summary>Where a thing lands that the child has let go of, and is to see again.</summary>
    public Vector3 FindLandingInView(EnvObject obj, Vector3 target) =>
        FindPile(obj, target) ?? FindRest(obj, target, drop: true, FromHere);

    /// <summary>A place to land a little way off, to any side.</summary>
    /// <param name="radius">has no effect: the place is always 0.75 to 2 units away along x, and as much along z</param>
    public Vector3 PickDropTarget(EnvObject? obj, Vector3 source, float radius = 0)
    {
        static float Aside() => (Chance.Range(0, 10) % 2 == 1 ? 1 : -1) * Chance.Range(0.75f, 2f);
        return VerifyDestination(obj, source + new Vector3(Aside(), 0, Aside()), drop: true);
    }

    /// <summary>None when the ray meets a wall or a platform first, or comes from below.</summary>
    public Vector3? CheckFloorHit((Vector3 Origin, Vector3 Direction) ray, bool includePlatforms) =>
        PhysicsWorld.Current.Ray(
            ray, map.RayCastDistance, MapLayers.Floor | MapLayers.Walls | (includePlatforms ? MapLayers.Platforms : 0)) is { } hit
        && 1 << hit.Collider.Node.Layer == MapLayers.Floor && hit.Normal.Y > 0
            ? hit.Point
            : null;

    public (Vector3 Wall, Vector3 Below)? CheckWallHit((Vector3 Origin, Vector3 Direction) ray) =>
        PhysicsWorld.Current.Ray(ray, map.RayCastDistance, MapLayers.Walls) is { } wall
        && PhysicsWorld.Current.Ray(wall.Point + Vector3.UnitY, -Vector3.UnitY, 300, MapLayers.Ground) is { } below
            ? (wall.Point, below.Point)
            : null;

    /// <summary>Whether it would be seen there, and lie in nothing else.</summary>
    public bool HasRoom(EnvObject obj, Vector3 place) => HasRoom(obj, place, FromAnywhere);

    /// <summary>
    /// What was left behind scenery comes out again, and all that stood on it comes down. What cannot be taken hold of stays,
    /// such as a figure in the printer.
    /// </summary>
    public void BringIntoView(EnvObject obj)
    {
        var place = obj.MoveTarget.Position;
        if (obj is not { Movable: true, IsPet: false, IsDragging: false, IsFalling: false, IsIntercepted: false })
            return;
        if (obj is not { Collider.IsRunning: true } or IConstrainable { CurrentlyConstrained: true })
            return;
        if (!FromAnywhere.IsHidden(obj, place) || FindRoom(obj, place, FromAnywhere) is var seen && seen == place)
            return;
        stacks.CheckDisturbStack(obj, instant: true);
        obj.SetObjectPosition(seen);
        obj.ShadowManager?.UpdateShadow(loose: false);
    }

    private Vector3? FindPile(EnvObject? obj, Vector3 target)
    {
        var top = obj == null ? null : stacks.CheckDropOnStack(obj, target);
        // A child who piles things up is playing again, and needs no reminder that eggs are waiting.
        if (top != null)
            Managers.NotificationManager.CancelNotification("Easter2");
        return top;
    }

    private Vector3 FindRest(EnvObject? obj, Vector3 target, bool drop, Sight sight)
    {
        var x =
            target.X > map.RightDropEdge ? map.RightDropEdge - 1 : target.X < map.LeftDropEdge ? map.LeftDropEdge + 1 : target.X;
        var halfWidth =
            MathF.Max(obj?.ColliderExtents.X ?? 0, sight == FromHere && obj is { IsPet: true } ? PetGapToEdge : LeastHalfWidth);
        var place = sight.KeepBetweenEnds(VerifyZCoord(new(x, target.Y + Headroom, target.Z), drop), halfWidth);
        if (obj != null)
            place = VerifyCollisions(obj, target, place);
        var floor = CheckFloorHit((place, -Vector3.UnitY), includePlatforms: true);
        var rest = FindFloorBefore(floor ?? place) ?? FloorMap.Current.Nearest(floor ?? place, FarthestFloor)
            ?? floor ?? place with { Y = target.Y };
        // The floor may be nearer to the viewer, where less is seen to the sides.
        if (sight.KeepBetweenEnds(rest, halfWidth) is var seen && seen != rest)
            rest = FloorMap.Current.Nearest(seen, FarthestFloor) ?? seen;
        // A pet walks on by itself, so it needs no free place.
        if (!drop || obj is not { IsPet: false })
            return rest;
        obj.Landing = FindRoom(obj, rest, sight);
        return obj.Landing;
    }

    private Vector3 VerifyZCoord(Vector3 place, bool drop)
    {
        if (place.Z < map.MinDropEdge)
            return place with { Z = map.MinDropEdge + 0.1f };
        // The wall behind the scenery does not reach far beyond the ends.
        if (!drop)
            return place;
        var front = new Vector3(FromAnywhere.FindEye(place).X, place.Y, 0);
        return PhysicsWorld.Current.Ray(front, Vector3.UnitZ, place.Z, MapLayers.Walls) is { } wall
            ? place with { Z = wall.Point.Z }
            : place;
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
            // The floor is then looked for from above the obstacle.
            place.Y += 5;
        }

        if (met > 0)
            return VerifyZCoord(place, drop: true);
        _originalCollisionCenter = null;
        return place;
    }

    private Bounds? FindObstacle(EnvObject obj, Vector3 place)
    {
        var count = PhysicsWorld.Current.SweepBox(
            place, Vector3.Max(obj.ColliderExtents * 2, new(0.01f)), new(0, -20, 0), _hits, MapLayers.Obstacles);
        foreach (var hit in _hits.AsSpan(0, count))
        {
            // A large toy is an obstacle for others, but not for itself.
            if (!hit.Collider.Node.IsBelow(obj.MoveTarget))
                return hit.Collider.Bounds;
        }

        return null;
    }

    /// <summary>The nearest place that is seen and free; the place itself when there is none.</summary>
    private Vector3 FindRoom(EnvObject obj, Vector3 place, Sight sight)
    {
        if (HasRoom(obj, place, sight))
            return place;
        if (sight == FromHere && sight.IsHidden(obj, place) && FindRoomBefore(obj, place) is { } before)
            return before;
        for (var step = 1; step <= StepsAside; step++)
        {
            for (var way = 0; way < WaysAside; way++)
            {
                var (z, x) = MathF.SinCos(MathF.Tau * way / WaysAside);
                var aside = sight.KeepBetweenEnds(
                    place + new Vector3(x, 0, -z) * step * LeastHalfWidth, obj.ColliderExtents.X);
                if (FindFloor(aside) is { } floor && HasRoom(obj, floor, sight))
                    return floor;
            }
        }

        return place;
    }

    /// <summary>What was let go of over a portal is looked for there, and not behind or beside it.</summary>
    private Vector3? FindRoomBefore(EnvObject obj, Vector3 place)
    {
        for (var step = 1; step <= StepsAside; step++)
        {
            // Once its middle is seen, it goes on until its back is out of the scenery, too.
            var isSeen = !FromHere.IsHidden(obj, place);
            // Nearer to the viewer less is seen to the sides.
            place = FromHere.KeepBetweenEnds(
                place - Vector3.UnitZ * LeastHalfWidth, MathF.Max(obj.ColliderExtents.X, LeastHalfWidth));
            if (isSeen && FindFloor(place) is { } floor && HasRoom(obj, floor, FromHere))
                return floor;
        }

        return null;
    }

    /// <summary>Over water a thing comes down there or before it, and not on a shore at the side.</summary>
    private Vector3? FindFloorBefore(Vector3 place)
    {
        for (; place.Z >= map.MinDropEdge; place.Z--)
        {
            if (FloorMap.Current.Nearest(place, FarthestAside) is { } floor)
                return floor;
        }

        return null;
    }

    private static Vector3? FindFloor(Vector3 place) => FloorMap.Current.Nearest(place, LeastHalfWidth / 2);

    private static bool IsInTheWay(EnvObject other, EnvObject obj, Vector3 place)
    {
        if (other == obj || !other.Exists())
            return false;
        if (other is not { Movable: true, IsPet: false, IsDragging: false, IsIntercepted: false, Node.IsActive: true })
            return false;
        var apart = Vector3.Abs((other.IsFalling ? other.Landing : other.MoveTarget.Position) - place);
        var room = (other.ColliderExtents + obj.ColliderExtents) * ShareOfBoxes;
        return apart.X < room.X && apart.Z < room.Z && apart.Y < room.Y;
    }

    private bool HasRoom(EnvObject obj, Vector3 place, Sight sight) =>
        !sight.IsHidden(obj, place) && !map.EnvObjects.Any(other => IsInTheWay(other, obj, place));
}
