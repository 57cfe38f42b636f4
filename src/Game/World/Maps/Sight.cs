namespace Pelmora.World.Maps;

/// <summary>What can be seen of a map: from where the camera stands now, or from wherever it can go.</summary>
public sealed class Sight(EnvironmentMap map, bool isFromHere)
{
    /// <summary>Beyond the ends of what is seen a thing would be lost.</summary>
    public Vector3 KeepBetweenEnds(Vector3 place, float halfWidth)
    {
        var camera = map.EnvCam.Node.Position;
        var (left, right) = isFromHere ? (camera, camera) : map.FindStandpoints(place);
        var seen = MathF.Max(
            map.EnvCam.ViewportToWorld(new(1, 0.5f, place.Z - left.Z)).X - camera.X - halfWidth, 0);
        return left.X > right.X ? place : place with { X = Math.Clamp(place.X, left.X - seen, right.X + seen) };
    }

    /// <summary>Where the camera stands when it is as nearly as possible right before a place.</summary>
    public Vector3 FindEye(Vector3 place)
    {
        var (left, right) = map.FindStandpoints(place);
        return left with { X = MathF.Max(left.X, MathF.Min(place.X, right.X)) };
    }

    public bool IsHidden(EnvObject obj, Vector3 place) => IsHidden(obj.MoveTarget, obj.ColliderExtents, place);

    /// <summary>Whether scenery stands before most of a thing, or, from here, another toy.</summary>
    /// <param name="halfSize">of the thing</param>
    public bool IsHidden(Node thing, Vector3 halfSize, Vector3 place) =>
        IsHidden(thing, halfSize, place, FindEye(place), behindToys: false)
            || isFromHere && IsHidden(thing, halfSize, place, map.EnvCam.Node.Position, behindToys: true);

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
            ? countsToys && IsRestingToy(toy)
            : node.FindInParents<IConstrainable>() == null));

    /// <summary>It stays where it is until somebody takes it.</summary>
    private static bool IsRestingToy(EnvObject thing) =>
        thing is { IsPet: false, IsDragging: false, IsFalling: false, IsIntercepted: false };

    /// <summary>
    /// The box around a piece of scenery is mostly higher than the scenery, so the thing counts as hidden only when a point well
    /// above it lies behind the box too.
    /// </summary>
    private static bool IsBehindBox(Vector3 eye, Vector3 above) =>
        PhysicsWorld.Current.Ray(eye, above - eye, Vector3.Distance(eye, above), MapLayers.Obstacles) is { } hit
            && hit.Collider.Node.FindInParents<EnvObject>() == null;
}
