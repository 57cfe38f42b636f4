using Pelmora.GardenAr.Tracking;

namespace Pelmora.GardenAr.CameraView;

/// <summary>Looks after one kind of things in the room, of which one may be selected.</summary>
public abstract class ARObjectController : Component
{
    private const int StepsRound = 5;

    /// <summary>Leaves may touch a little.</summary>
    private const float Leeway = 0.01f;
    private const float DepthInPicture = 0.3f;
    private const float DepthInCrowd = 0.6f;

    /// <summary>In heights of the picture.</summary>
    private const float AboveButtons = 0.3f;

    // How far above and below the finger ground is looked for.
    private const int StepsUpAndDown = 25;
    private const float StepShareOfScreen = 0.01f;

    // To the sides and behind, where it hides no other; in front only when there is more room. The bear sits to the right.
    private static readonly Vector2[] WaysRound =
        [new(-1, 0), new(1, 0), new(-1, 1), new(1, 1), new(0, 1), new(-1, -1), new(1, -1)];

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
        for (var look = 0; look <= 2 * StepsUpAndDown; look++)
        {
            var above = look <= StepsUpAndDown ? look : StepsUpAndDown - look;
            if (!InputController.GetTouchHit(out ARRaycastHit hit, above * StepShareOfScreen)
                || WorldMapController.GetGround(hit) is not { } ground)
                continue;
            place = hit.Position;
            return ground;
        }

        place = default;
        return null;
    }

    /// <summary>
    /// Where a thing can stand in the picture without hiding another: as near as possible to where it is wanted. In a full place
    /// it only has to keep out of the others.
    /// </summary>
    protected Vector3 FindRoom(ARPlane ground, Vector3 wanted, IResizable thing)
    {
        wanted = ground.RestAt(wanted, thing.Breadth);
        var (place, room) = FindRoom(ground, wanted, thing, DepthInPicture);
        return room < 0 ? FindRoom(ground, wanted, thing, DepthInCrowd).Place : place;
    }

    /// <param name="depth">how much it counts that something stands further back, and not further aside</param>
    private (Vector3 Place, float Room) FindRoom(ARPlane ground, Vector3 wanted, IResizable thing, float depth)
    {
        var camera = InputController.Camera.Node;
        var right = camera.Right;
        var ahead = Vector3.Cross(right, Vector3.UnitY);
        var (best, mostRoom) = (wanted, RoomAround(wanted));
        for (var i = 0; i < StepsRound * WaysRound.Length && mostRoom < 0; i++)
        {
            var way = WaysRound[i % WaysRound.Length] * (1 + i / WaysRound.Length) * thing.Breadth / 2;
            var place = ground.RestAt(wanted + right * way.X + ahead * way.Y, thing.Breadth);
            if (ground.Contains(place) && IsSeen(place, thing.Breadth)
                && RoomAround(place) is var room && room > mostRoom + 0.01f)
                (best, mostRoom) = (place, room);
        }

        return (best, mostRoom);

        // How far it is to the nearest other thing; less than nothing where they would touch.
        float RoomAround(Vector3 place)
        {
            var room = float.PositiveInfinity;
            var sight = Vector3.Normalize((place - camera.Position) with { Y = 0 });
            foreach (var other in SceneTree.Current.FindAll<ARObject>())
            {
                if (other.Node.Find<IResizable>() is not { Breadth: > 0 } neighbor || neighbor == thing)
                    continue;
                var way = other.Node.Position - place;
                way -= sight * Vector3.Dot(way, sight) * (1 - depth);
                room = MathF.Min(room, way.Length() - (neighbor.Breadth + thing.Breadth) / 2 + Leeway);
            }

            return room;
        }
    }

    /// <summary>Whether a thing stands wholly between the sides of the picture, and above the buttons.</summary>
    private bool IsSeen(Vector3 place, float breadth)
    {
        var camera = InputController.Camera;
        var side = camera.Node.Right * breadth / 2;
        Vector3 left = camera.WorldToViewport(place - side), right = camera.WorldToViewport(place + side);
        return left is { X: > 0, Y: > AboveButtons, Z: > 0 } && right.X < 1;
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
