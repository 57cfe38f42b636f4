namespace Pelmora.World.Maps;

/// <summary>
/// A camera that one finger pushes over the surface on the layer "CameraController", and that two fingers bring nearer.
/// </summary>
public sealed class DragCameraController : Component, IPinchListener
{
    private RigidBody _cameraRigidbody = null!;
    private RingBuffer<Vector3> _inputDeltas = null!;
    private Vector3? _lastHitPoint;
    private float _startZoomDistance;

    public required Camera TargetCamera { get; set; }

    /// <summary>The camera glides on when the finger lets go. Its speed is the length of its last move, times this.</summary>
    public float InertiaStrength { get; set; } = 60;

    /// <summary>How many of its last moves are averaged for the speed of that glide.</summary>
    public int RingBufferSize { get; set; } = 6;

    /// <summary>Slows the glide of a camera that has no body of its own.</summary>
    public float CameraDrag { get; set; } = 4;

    /// <summary>The depths between which the camera zooms. The near one is the greater number.</summary>
    public float ZoomNearLimit { get; set; } = -5;
    public float ZoomFarLimit { get; set; } = -15;
    public float ZoomStrength { get; set; } = 1;

    /// <summary>The speed of the zoom, from the near limit to the far one.</summary>
    public Curve ZoomCurve { get; set; } = Curve.Constant(1);

    public void OnPinchStart(Vector2 first, Vector2 second) =>
        (_startZoomDistance, _lastHitPoint) = (Vector2.Distance(first, second), null);

    public void OnPinchUpdate(Vector2 first, Vector2 second)
    {
        var distance = Vector2.Distance(first, second);
        var (spread, z) = (distance - _startZoomDistance, TargetCamera.Node.Position.Z);
        _startZoomDistance = distance;
        if (spread > 0 ? z > ZoomNearLimit : z < ZoomFarLimit)
            return;
        var speed = ZoomCurve.At((z - ZoomNearLimit) / (ZoomFarLimit - ZoomNearLimit)) * ZoomStrength;
        TargetCamera.Node.ZPositionSet(z + Clock.DeltaSeconds * speed * spread);
    }

    public void OnPinchEnd(Vector2 first, Vector2 second) { }

    protected override void OnStart()
    {
        _cameraRigidbody = TargetCamera.Find<RigidBody>()
            ?? TargetCamera.Node.Add(new RigidBody { GravityScale = 0, Drag = CameraDrag, Frozen = Axes.Turn | Axes.Z });
        _inputDeltas = new(RingBufferSize);
        var input = Managers.InputManager;
        Listen(input.Downs, OnDown);
        Listen(input.Updates, OnUpdate);
        Listen(input.Ups, OnUp);
        Listen(input.Pinches, this);
        input.SetMultiTouchActive(true);
    }

    protected override void OnDestroyed() => Managers.GetManager<InputManager>()?.SetMultiTouchActive(false);

    private Vector3? GetHitPoint(Vector2 position) =>
        PhysicsWorld.Current.Ray(TargetCamera.ScreenRay(position), layers: Layers.Mask("CameraController"))?.Point;

    private void OnDown(Vector2 position) => (_lastHitPoint, _cameraRigidbody.Velocity) = (GetHitPoint(position), Vector3.Zero);

    private void OnUpdate(Vector2 position)
    {
        if (_lastHitPoint - GetHitPoint(position) is not { } way)
            return;
        TargetCamera.Node.Position += way with { Z = 0 };
        _inputDeltas.Add(way with { Z = 0 });
    }

    private void OnUp(Vector2 position)
    {
        var inertia = Vector3.Zero;
        for (var age = 0; age < _inputDeltas.Size; age++)
            inertia += _inputDeltas.ValueAt(age) / _inputDeltas.Size;
        (_lastHitPoint, _cameraRigidbody.Velocity) = (null, inertia * InertiaStrength);
        _inputDeltas.Clear();
    }
}
