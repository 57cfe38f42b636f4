using Pelmora.Engine.Interface.Pointers;
using Pelmora.GardenAr.Tracking;

namespace Pelmora.GardenAr.CameraView;

/// <summary>
/// Tells what fingers do in the room: what they choose, how two of them spread and turn, and which surface or thing lies under
/// one.
/// </summary>
public sealed class ARInputController : Component
{
    /// <summary>A finger that chooses something never lies quite still.</summary>
    private const float DragThreshold = 24;

    private static readonly Vector2 Middle = new(0.5f);

    private float _zoomDistanceStart;
    private float _startRotateAngle;
    private bool _isPair;
    private bool _isZooming;
    private Vector2 _pressPosition;
    private Vector2 _grip;

    public required Camera Camera { get; set; }
    public required ARRaycastManager RaycastManager { get; set; }

    /// <summary>How many times farther apart two fingers are than when they came down.</summary>
    public Listeners<Action<float>> OnZoomCallback { get; } = new();
    public Listeners<Action> OnZoomStartCallback { get; } = new();

    /// <summary>How far two fingers have turned clockwise since the frame before, in radians.</summary>
    public Listeners<Action<float>> OnRotateCallback { get; } = new();

    /// <summary>The thing that was touched, or none when all are to be let go.</summary>
    public Listeners<Action<Node?>> OnObjectSelectedCallback { get; } = new();
    public Listeners<Action> OnRemoveCallback { get; } = new();

    /// <summary>One finger does something, and not two together.</summary>
    public bool IsSingleInput => InputState.Current is { Leading: not null, Pair: null };
    public bool IsInputStart => InputState.Current.Leading is { Phase: TouchPhase.Began };
    public bool IsInputEnd => InputState.Current.Leading is { IsDown: false };
    public bool IsOverUI => IsInterface(TouchPosition);

    /// <summary>The finger is no longer where it came down.</summary>
    public bool IsMoving { get; private set; }

    public static Vector2 TouchPosition => InputState.Current.Pointer;

    /// <summary>Whether a button or a panel lies at a place of the screen.</summary>
    public static bool IsInterface(Vector2 place) => PointerRouter.Current.Find(place) is { IsInterface: true };

    /// <summary>
    /// The surface under the finger; under the foot of what the finger holds, if it took hold of something higher up.
    /// </summary>
    /// <param name="above">how much higher on the screen, in shares of its height</param>
    public bool GetTouchHit(out ARRaycastHit hit, float above = 0) =>
        GetHit(Camera.ScreenRay(TouchPosition + _grip + new Vector2(0, above * Screen.Height)), out hit);

    /// <summary>The surface in the middle of the view.</summary>
    public bool GetLookHit(out ARRaycastHit hit) => GetHit(LookRay(), out hit);

    public bool GetHit((Vector3 Origin, Vector3 Direction) ray, out ARRaycastHit hit)
    {
        var found = RaycastManager.Raycast(ray);
        hit = found ?? default;
        return found != null;
    }

    /// <summary>The thing under the finger.</summary>
    public bool GetTouchHit(out RayHit hit) => GetHit(Camera.ScreenRay(TouchPosition), out hit);

    /// <summary>The thing in the middle of the view.</summary>
    public bool GetLookHit(out RayHit hit) => GetHit(LookRay(), out hit);

    public bool GetHit((Vector3 Origin, Vector3 Direction) ray, out RayHit hit)
    {
        var found = PhysicsWorld.Current.Ray(ray);
        hit = found ?? default;
        return found != null;
    }

    public void OnRemoveSelected()
    {
        this.PlayOwnSound("Gardening_Removing_Plant_Room");
        OnRemoveCallback.Tell();
    }

    /// <summary>Lets go of whatever is chosen.</summary>
    public void SelectNothing() => OnObjectSelectedCallback.Tell(null);

    protected override void LateUpdate()
    {
        if (IsInputStart)
        {
            (_pressPosition, _grip, IsMoving) = (TouchPosition, default, false);
            if (!IsOverUI)
                DetectTouchedObject();
        }

        IsMoving |= Vector2.Distance(TouchPosition, _pressPosition) > DragThreshold;
        FollowTwoFingers();
    }

    private (Vector3 Origin, Vector3 Direction) LookRay() => Camera.ScreenRay(App.Current.Get<Screen>().Size * Middle);

    private void DetectTouchedObject()
    {
        if (!GetTouchHit(out RayHit hit) || hit.Collider.Node.Layer == Layers.Number("EnvCollider"))
        {
            SelectNothing();
        }
        else if (hit.Collider.Find<ARObject>() != null)
        {
            var thing = hit.Collider.Node;
            _grip = Camera.WorldToScreen(thing.Position).AsVector2() - TouchPosition;
            OnObjectSelectedCallback.Tell(thing);
        }
    }

    private void FollowTwoFingers()
    {
        if (InputState.Current.Pair is not var (first, second))
        {
            _isPair = _isZooming = false;
            return;
        }

        var way = second - first;
        var (angle, distance) = (MathF.Atan2(way.Y, way.X), way.Length());
        if (_isZooming)
        {
            OnRotateCallback.Tell(MathF.IEEERemainder(_startRotateAngle - angle, MathF.Tau));
            OnZoomCallback.Tell(distance / _zoomDistanceStart);
        }
        // A finger that carries something already, or takes it out of the tray, has no part in what another one does.
        else if (!_isPair && !IsMoving && !IsInterface(first) && !IsInterface(second))
        {
            (_isZooming, _zoomDistanceStart) = (true, MathF.Max(distance, 1));
            OnZoomStartCallback.Tell();
        }

        _isPair = true;

        _startRotateAngle = angle;
    }
}
