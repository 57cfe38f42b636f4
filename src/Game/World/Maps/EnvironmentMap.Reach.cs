namespace Pelmora.World.Maps;

// Nothing is lost: what comes to rest can be seen, and lies beside what is there already.
public partial class EnvironmentMap
{
    /// <summary>That much of a thing is to be seen at the ends, whatever its collider says.</summary>
    private const float LeastHalfWidth = 0.7f;

    /// <summary>Two may lie a little closer together than the boxes around them.</summary>
    private const float Closeness = 0.75f;
    private const int WaysAside = 8;
    private const int StepsAside = 10;

    /// <summary>Whether it would be seen there, and lie in nothing else.</summary>
    public bool HasRoom(EnvObject obj, Vector3 place) => !IsHidden(obj, place) && !_objects.Exists(other => IsInTheWay(other, obj, place));

    /// <summary>The two ends between which the camera stands when it looks at a place.</summary>
    protected virtual (Vector3 Left, Vector3 Right) FindStandpoints(Vector3 place) =>
        (EnvCam.Node.Position with { X = CamLeftEdge }, EnvCam.Node.Position with { X = CamRightEdge });

    /// <summary>Beyond the ends, where no camera goes, a thing would be lost.</summary>
    protected Vector3 KeepBetweenEnds(Vector3 place, float halfWidth)
    {
        var (left, right) = FindStandpoints(place);
        var seen = MathF.Max(EnvCam.ViewportToWorld(new(1, 0.5f, place.Z - left.Z)).X - EnvCam.Node.Position.X - halfWidth, 0);
        return left.X > right.X ? place : place with { X = Math.Clamp(place.X, left.X - seen, right.X + seen) };
    }

    /// <summary>From where the camera sees it best.</summary>
    private Vector3 FindEye(Vector3 place)
    {
        var (left, right) = FindStandpoints(place);
        return left with { X = MathF.Max(left.X, MathF.Min(place.X, right.X)) };
    }

    /// <summary>The nearest place that is seen and free; the place itself when there is none.</summary>
    private Vector3 FindRoom(EnvObject obj, Vector3 place)
    {
        if (HasRoom(obj, place))
            return place;
        for (var step = 1; step <= StepsAside; step++)
        {
            for (var way = 0; way < WaysAside; way++)
            {
                var (z, x) = MathF.SinCos(MathF.Tau * way / WaysAside);
                var aside = KeepBetweenEnds(place + new Vector3(x, 0, -z) * step * LeastHalfWidth, obj.ColliderExtents.X);
                if (FloorMap.Current.Nearest(aside, LeastHalfWidth / 2) is { } floor && HasRoom(obj, floor))
                    return floor;
            }
        }

        return place;
    }

    /// <summary>
    /// What was left behind scenery comes out again, and all that stood on it comes down. What cannot be taken hold of stays, such as a
    /// figure in the printer.
    /// </summary>
    protected void BringIntoView(EnvObject obj)
    {
        var place = obj.MoveTarget.Position;
        if (obj is not { Movable: true, IsPet: false, IsDragging: false, IsFalling: false, IsIntercepted: false, Collider.IsRunning: true }
            || obj is IConstrainable { CurrentlyConstrained: true } || !IsHidden(obj, place) || FindRoom(obj, place) is var seen && seen == place)
            return;
        CheckDisturbStack(obj, instant: true);
        obj.SetObjectPosition(seen);
        obj.ShadowManager?.UpdateShadow(loose: false);
    }

    private static bool IsInTheWay(EnvObject other, EnvObject obj, Vector3 place)
    {
        if (other == obj || !other.Exists() || other is not { Movable: true, IsPet: false, IsDragging: false, IsIntercepted: false, Node.IsActive: true })
            return false;
        var apart = Vector3.Abs((other.IsFalling ? other.Landing : other.MoveTarget.Position) - place);
        var room = (other.ColliderExtents + obj.ColliderExtents) * Closeness;
        return apart.X < room.X && apart.Z < room.Z && apart.Y < room.Y;
    }

    /// <summary>Whether scenery stands before most of it.</summary>
    private bool IsHidden(EnvObject obj, Vector3 place)
    {
        var eye = FindEye(place);
        var (aside, height) = (obj.ColliderExtents.X * 0.6f, obj.ColliderExtents.Y);
        ReadOnlySpan<Vector3> parts = [new(0, height * 1.6f, 0), new(-aside, height, 0), new(aside, height, 0), new(0, height * 0.6f, 0)];
        var seen = 0;
        foreach (var part in parts)
            seen += IsBehindModel(eye, place + part) || IsBehindBox(eye, place + part + Vector3.UnitY * height * 2) ? 0 : 1;
        return seen < parts.Length / 2;
    }

    private static bool IsBehindModel(Vector3 eye, Vector3 part) => Renderer.Current.IsCovered(
        eye, part, static node => node.FindInParents<IConstrainable>() == null && node.FindInParents<EnvObject>() is not { Movable: true });

    /// <summary>What stands in a box is mostly lower than that.</summary>
    private static bool IsBehindBox(Vector3 eye, Vector3 above) =>
        Physics.Ray(eye, above - eye, Vector3.Distance(eye, above), MapLayers.Obstacles) is { } hit && hit.Collider.Node.FindInParents<EnvObject>() == null;
}
