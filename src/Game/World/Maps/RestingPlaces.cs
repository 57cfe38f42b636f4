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

    /// <summary>That much of a thing is to be seen at the ends, whatever its collider says.</summary>
    private const float LeastHalfWidth = 0.7f;

    /// <summary>Put down nearer than this to the side of the view, a pet would soon have walked out of it.</summary>
    private const float RoomOfPet = 2.5f;

    /// <summary>Two may lie a little closer together than the boxes around them.</summary>
    private const float Closeness = 0.75f;
    private const int WaysAside = 8;
    private const int StepsAside = 10;

    private readonly RayHit[] _hits = new RayHit[8];

    /// <summary>
    /// The depth of the obstacle that was met first; a thing that is carried along a row of them keeps to one side.
    /// </summary>
    private float? _originalCollisionCenter;

    private static Chance Chance => App.Current.Get<Chance>();

    /// <summary>The nearest place where a thing can rest.</summary>
    /// <param name="obj">without one only the ground is looked for, and neither piles nor obstacles count</param>
    /// <param name="drop">it really lands there: walls stop it, and over a pile of its kind it becomes part of that</param>
    /// <param name="inView">the child has let go of it, and is to see it land</param>
    public Vector3 VerifyDestination(EnvObject? obj, Vector3 target, bool drop, bool inView = false)
    {
        if (drop && obj != null && stacks.CheckDropOnStack(obj, target) is { } top)
        {
            // A child who piles things up is playing again, and needs no reminder that eggs are waiting.
            Managers.NotificationManager.CancelNotification("Easter2");
            return top;
        }

        var x =
            target.X > map.RightDropEdge ? map.RightDropEdge - 1 : target.X < map.LeftDropEdge ? map.LeftDropEdge + 1 : target.X;
        var halfWidth = MathF.Max(obj?.ColliderExtents.X ?? 0, inView && obj is { IsPet: true } ? RoomOfPet : LeastHalfWidth);
        var place = KeepBetweenEnds(VerifyZCoord(new(x, target.Y + Headroom, target.Z), drop), halfWidth, inView);
        if (obj != null)
            place = VerifyCollisions(obj, target, place);
        var floor = CheckFloorHit((place, -Vector3.UnitY), includePlatforms: true);
        var rest = FindFloorBefore(floor ?? place) ?? FloorMap.Current.Nearest(floor ?? place, FarthestFloor)
            ?? floor ?? place with { Y = target.Y };
        // The floor may be nearer to the viewer, where less is seen to the sides.
        if (KeepBetweenEnds(rest, halfWidth, inView) is var seen && seen != rest)
            rest = FloorMap.Current.Nearest(seen, FarthestFloor) ?? seen;
        // A pet walks on by itself, so it needs no free place.
        return drop && obj is { IsPet: false } ? obj.Landing = FindRoom(obj, rest, inView) : rest;
    }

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
    /// <param name="inView">it has to be seen from where the camera stands now, too</param>
    public bool HasRoom(EnvObject obj, Vector3 place, bool inView = false) =>
        !IsHidden(obj, place, inView) && !map.EnvObjects.Any(other => IsInTheWay(other, obj, place));

    /// <summary>Whether scenery stands before most of a thing.</summary>
    /// <param name="halfSize">of the thing</param>
    /// <param name="inView">it has to be seen from where the camera stands now, too, and not behind another toy</param>
    public bool IsHidden(Node thing, Vector3 halfSize, Vector3 place, bool inView) =>
        IsHidden(thing, halfSize, place, FindEye(place), behindToys: false)
            || inView && IsHidden(thing, halfSize, place, map.EnvCam.Node.Position, behindToys: true);

    /// <summary>Beyond the ends, where no camera goes, a thing would be lost.</summary>
    /// <param name="inView">it has to be seen from where the camera stands now</param>
    public Vector3 KeepBetweenEnds(Vector3 place, float halfWidth, bool inView = false)
    {
        var camera = map.EnvCam.Node.Position;
        var (left, right) = inView ? (camera, camera) : map.FindStandpoints(place);
        var seen = MathF.Max(
            map.EnvCam.ViewportToWorld(new(1, 0.5f, place.Z - left.Z)).X - camera.X - halfWidth, 0);
        return left.X > right.X ? place : place with { X = Math.Clamp(place.X, left.X - seen, right.X + seen) };
    }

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
        if (!IsHidden(obj, place, inView: false) || FindRoom(obj, place, inView: false) is var seen && seen == place)
            return;
        stacks.CheckDisturbStack(obj, instant: true);
        obj.SetObjectPosition(seen);
        obj.ShadowManager?.UpdateShadow(loose: false);
    }

    private Vector3 VerifyZCoord(Vector3 place, bool drop)
    {
        if (place.Z < map.MinDropEdge)
            return place with { Z = map.MinDropEdge + 0.1f };
        // Far beyond the ends there is no wall any more.
        if (!drop)
            return place;
        var front = new Vector3(FindEye(place).X, place.Y, 0);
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

    /// <summary>Where the camera stands when it is as nearly as possible right before a place.</summary>
    private Vector3 FindEye(Vector3 place)
    {
        var (left, right) = map.FindStandpoints(place);
        return left with { X = MathF.Max(left.X, MathF.Min(place.X, right.X)) };
    }

    /// <summary>The nearest place that is seen and free; the place itself when there is none.</summary>
    private Vector3 FindRoom(EnvObject obj, Vector3 place, bool inView)
    {
        if (HasRoom(obj, place, inView))
            return place;
        if (inView && IsHidden(obj, place, inView) && FindRoomBefore(obj, place) is { } before)
            return before;
        for (var step = 1; step <= StepsAside; step++)
        {
            for (var way = 0; way < WaysAside; way++)
            {
                var (z, x) = MathF.SinCos(MathF.Tau * way / WaysAside);
                var aside = KeepBetweenEnds(
                    place + new Vector3(x, 0, -z) * step * LeastHalfWidth, obj.ColliderExtents.X, inView);
                if (FindFloor(aside) is { } floor && HasRoom(obj, floor, inView))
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
            var isSeen = !IsHidden(obj, place, inView: true);
            // Nearer to the viewer less is seen to the sides.
            place = KeepBetweenEnds(
                place - Vector3.UnitZ * LeastHalfWidth, MathF.Max(obj.ColliderExtents.X, LeastHalfWidth), inView: true);
            if (isSeen && FindFloor(place) is { } floor && HasRoom(obj, floor, inView: true))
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
        var room = (other.ColliderExtents + obj.ColliderExtents) * Closeness;
        return apart.X < room.X && apart.Z < room.Z && apart.Y < room.Y;
    }

    private bool IsHidden(EnvObject obj, Vector3 place, bool inView) =>
        IsHidden(obj.MoveTarget, obj.ColliderExtents, place, inView);

    private static bool IsHidden(Node thing, Vector3 halfSize, Vector3 place, Vector3 eye, bool behindToys)
    {
        var (aside, height) = (halfSize.X * 0.6f, halfSize.Y);
        ReadOnlySpan<Vector3> parts =
            [new(0, height * 1.6f, 0), new(-aside, height, 0), new(aside, height, 0), new(0, height * 0.6f, 0)];
        var seen = 0;
        foreach (var part in parts)
        {
            var spot = place + part;
            seen += IsBehindModel(thing, eye, spot, behindToys) || IsBehindBox(eye, spot + Vector3.UnitY * height * 2) ? 0 : 1;
        }

        return seen < parts.Length / 2;
    }

    private static bool IsBehindModel(Node thing, Vector3 eye, Vector3 part, bool countsToys) => Renderer.Current.IsCovered(
        eye, part,
        node => !node.IsBelow(thing) && (node.FindInParents<EnvObject>() is { Movable: true } toy
            ? countsToys && Lies(toy)
            : node.FindInParents<IConstrainable>() == null));

    /// <summary>It is a toy, and stays where it is until somebody takes it.</summary>
    private static bool Lies(EnvObject toy) => toy is { IsPet: false, IsDragging: false, IsFalling: false, IsIntercepted: false };

    /// <summary>
    /// The box around a piece of scenery is mostly higher than the scenery, so the thing counts as hidden only when a point well
    /// above it lies behind the box too.
    /// </summary>
    private static bool IsBehindBox(Vector3 eye, Vector3 above) =>
        PhysicsWorld.Current.Ray(eye, above - eye, Vector3.Distance(eye, above), MapLayers.Obstacles) is { } hit
            && hit.Collider.Node.FindInParents<EnvObject>() == null;
}
