using Pelmora.GardenAr.Tracking;

namespace Pelmora.GardenAr.CameraView;

/// <summary>Looks after one kind of things in the room, of which one may be selected.</summary>
public abstract class ARObjectController : Component
{
    private const int StepsRound = 5;

    /// <summary>Ground is looked for as far as a quarter of the screen from the finger.</summary>
    private const int LooksForGround = 25;
    private const float LookForGround = 0.01f;

    // To the sides and behind, where it hides no other.
    private static readonly Vector2[] WaysRound = [new(1, 0), new(-1, 0), new(1, 1), new(-1, 1), new(0, 1)];

    private float _startZoomScale = 1;

    public required ARInputController InputController { get; set; }
    public required ARWorldMapController WorldMapController { get; set; }

    protected abstract IResizable? Selected { get; }

    /// <summary>Selects what was touched, if it is of this kind; whatever it is, nothing else stays selected.</summary>
    public abstract void SelectObject(Node? thing);

    public abstract void RemoveSelected();

    /// <summary>
    /// Where a finger wants its thing to stand. That is the nearest ground above it, as on a table whose legs it touches, or else
    /// below.
    /// </summary>
    protected ARPlane? FindGround(out Vector3 place)
    {
        for (var look = 0; look <= 2 * LooksForGround; look++)
        {
            var above = look <= LooksForGround ? look : LooksForGround - look;
            if (!InputController.GetTouchHit(out ARRaycastHit hit, above * LookForGround)
                || WorldMapController.GetGround(hit) is not { } ground)
                continue;
            place = hit.Position;
            return ground;
        }

        place = default;
        return null;
    }

    /// <summary>
    /// Where a thing can stand without melting into another: as near as possible to where it is wanted. In a full place all stand
    /// closer.
    /// </summary>
    protected Vector3 FindRoom(ARPlane ground, Vector3 wanted, IResizable thing)
    {
        var right = InputController.Camera.Node.Right;
        var ahead = Vector3.Cross(right, Vector3.UnitY);
        wanted = ground.RestAt(wanted, thing.Breadth);
        var (best, mostRoom) = (wanted, RoomAround(wanted, thing));
        for (var step = 1; step <= StepsRound && mostRoom < 0; step++)
        {
            foreach (var way in WaysRound)
            {
                var place = ground.RestAt(wanted + (right * way.X + ahead * way.Y) * step * thing.Breadth / 2, thing.Breadth);
                if (ground.Contains(place) && RoomAround(place, thing) is var room && room > mostRoom + 0.01f)
                    (best, mostRoom) = (place, room);
            }
        }

        return best;
    }

    /// <summary>How far it is to the nearest other thing; less than nothing where they would touch.</summary>
    private static float RoomAround(Vector3 place, IResizable thing)
    {
        var room = float.PositiveInfinity;
        foreach (var other in SceneTree.Current.FindAll<ARObject>())
        {
            if (other.Node.Find<IResizable>() is { Breadth: > 0 } neighbor && neighbor != thing)
                room = MathF.Min(room, Vector3.Distance(other.Node.Position, place) - (neighbor.Breadth + thing.Breadth) / 2);
        }

        return room;
    }

    protected override void OnStart()
    {
        Listen(InputController.OnZoomCallback, OnZoom);
        Listen(InputController.OnZoomStartCallback, OnZoomStart);
        Listen(InputController.OnRotateCallback, OnRotate);
        Listen(InputController.OnObjectSelectedCallback, SelectObject);
        Listen(InputController.OnRemoveCallback, RemoveSelected);
    }

    private void OnZoomStart() => _startZoomScale = Selected?.Scale ?? _startZoomScale;

    private void OnZoom(float factor)
    {
        if (Selected is not { } thing)
            return;
        thing.Scale = _startZoomScale * factor;
        // At the end of a table it would grow over the edge.
        if (InputController.GetHit((thing.Node.Position + Vector3.UnitY * 0.1f, -Vector3.UnitY), out ARRaycastHit hit)
            && WorldMapController.GetGround(hit) is { } ground)
            thing.Node.Position = ground.RestAt(thing.Node.Position, thing.Breadth);
    }

    private void OnRotate(float angleChange) => Selected?.Rotation += angleChange * 100;
}
