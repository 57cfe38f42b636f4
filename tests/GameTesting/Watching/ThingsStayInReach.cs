/*
 * Remembers where resting pets and toys were at the last look, takes those that have not moved
 * since as settled, and checks that a camera could show them and that they do not share a spot.
 * FindBreach carries _resting from look to look, while _settled is filled anew in each. Rests
 * decides which things count, and CanBeShown works out where the camera could stand and what it
 * would see from there.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing.Watching;

/// <summary>
/// Pets and toys come to rest where a child finds them: within the view of the place's camera, and not inside each other.
/// </summary>
public sealed class ThingsStayInReach : Rule
{
    private const float SameSpot = 0.1f;
    /// <summary>
    /// Added to half the view in both directions, so a thing whose middle is just past the edge
    /// still counts as shown.
    /// </summary>
    private const float Size = 1;

    private readonly Dictionary<EnvObject, Vector3> _resting = [];
    private readonly List<(EnvObject Thing, Vector3 Place)> _settled = [];

    public override int StepsBetweenLooks => 180;

    public override string? FindBreach()
    {
        _settled.Clear();
        if (EnvironmentMap.Current is not { Initialized: true } map || !Launch.IsIdle
            || map is WorldEnvironment { SubSceneLoaded: false })
        {
            // Places from before a load must not be compared with those after it; things need two
            // new looks to settle.
            _resting.Clear();
            return null;
        }

        foreach (var thing in map.EnvObjects)
        {
            // What is in a district that has gone waits for the child to come there.
            if (!Rests(thing) || map is WorldEnvironment world
                && !WorldEnvironment.SceneLoaded(world.GetWorldSceneNameForObject(thing.MoveTarget)))
            {
                _resting.Remove(thing);
                continue;
            }

            var place = thing.MoveTarget.Position;
            // A thing met for the first time is only noted; it settles at the next look if it has
            // moved less than 0.01.
            if (_resting.TryGetValue(thing, out var before) && Vector3.Distance(before, place) < 0.01f)
                _settled.Add((thing, place));
            _resting[thing] = place;
        }

        foreach (var (thing, place) in _settled)
        {
            if (!CanBeShown(map, place))
                return $"no camera shows {thing.Container.Name} at {place}";
        }

        for (var i = 0; i < _settled.Count; i++)
        {
            for (var j = 0; j < i; j++)
            {
                // Pets walk apart by themselves.
                if (!(_settled[i].Thing.IsPet && _settled[j].Thing.IsPet)
                    && Vector3.Distance(_settled[i].Place, _settled[j].Place) < SameSpot)
                    return $"{_settled[i].Thing.Container.Name} lies inside {_settled[j].Thing.Container.Name} at {_settled[i].Place}";
            }
        }

        return null;
    }

    /// <summary>It lies or stands by itself: nobody carries or holds it, and it does not fly.</summary>
    private static bool Rests(EnvObject thing) =>
        thing.Exists() && thing.Node.IsActive && thing.MoveTarget.IsActive && (thing.Movable || thing.IsPet)
        && thing is { IsDragging: false, IsFalling: false, IsIntercepted: false } and not PetDrag { Pet.IsFree: false }
        && thing.Node.FindInParents<IConstrainable>() is not { CurrentlyConstrained: true };

    private static bool CanBeShown(EnvironmentMap map, Vector3 place)
    {
        var eye = map.EnvCam.Node.Position;
        if (map is WorldEnvironment world)
        {
            var bound = world.GetBound(place);
            eye = new(0, Math.Clamp(place.Y + 2, bound.YBounds.X, bound.YBounds.Y), District.ViewDepth);
            // The side bounds depend on the height, which therefore has to be clamped first.
            var sides = bound.GetXBounds(eye.Y);
            eye.X = Math.Clamp(place.X, sides.X, sides.Y);
        }
        else
        {
            // If the edges are crossed the left one wins here, where Math.Clamp would throw; the
            // height is clamped only when its edges are in order, and otherwise stays the camera's
            // own.
            eye.X = MathF.Max(map.CamLeftEdge, MathF.Min(place.X, map.CamRightEdge));
            if (map.CamBottomEdge <= map.CamTopEdge)
                eye.Y = Math.Clamp(place.Y + 2, map.CamBottomEdge, map.CamTopEdge);
        }

        var seen = Vector3.Transform(place - eye, Quaternion.Inverse(map.EnvCam.Node.Rotation));
        var screen = App.Current.Get<Screen>().Size;
        // Half the height of the view at the thing's depth. Half the width follows from the
        // window's shape, taken as 4:3 at least: 600 x 900 would give 0.67 but counts as 1.33.
        var high = seen.Z * MathF.Tan(float.DegreesToRadians(map.EnvCam.FieldOfView / 2));
        return seen.Z > 0 && MathF.Abs(seen.Y) < high + Size
            && MathF.Abs(seen.X) < high * MathF.Max(screen.X / screen.Y, 4 / 3f) + Size;
    }
}
