namespace Pelmora.World;

// A finger drags the world and flicks it; the camera stays within the bounds of where it is.
public sealed partial class WorldEnvironment
{
    /// <summary>A flick that is let go this near to a limit does not glide along that axis.</summary>
    private const float CalmMargin = 5;

    /// <summary>A drag of this much in a frame pulls the camera off a bound that pushes.</summary>
    private const float LeavingWay = 0.2f;

    private readonly DampenedVector3 _follow = new();
    private RigidBody? _cameraRigidbody;
    private RingBuffer<Vector3> _inputDeltas = new(1);
    private int _cameraControlLayerMask;
    private Vector2 _xBounds;
    private Vector2 _yBounds;
    private bool _dragging;
    private bool _leftDragDisabled;
    private bool _rightDragDisabled;
    private Vector3? _currentHitPoint;

    /// <summary>What the finger has taken hold of. After the camera was moved by others, it takes hold anew.</summary>
    private Vector3? _lastHitPoint;

    /// <summary>From the way in a frame to the speed at which a flick goes on.</summary>
    public float InertiaStrength { get; set; } = 36;

    /// <summary>How quickly a flick dies away.</summary>
    public float CameraDrag
    {
        get;
        set
        {
            field = value;
            _cameraRigidbody?.Drag = value;
        }
    } = 3;

    /// <summary>In seconds: how softly the camera follows the finger.</summary>
    public float SmoothTime { get; set; } = 0.025f;

    /// <summary>How many of the last moves make a flick.</summary>
    public int RingBufferSize { get; set; } = 5;

    /// <summary>Clouds, main street, cave, space, neighbourhood.</summary>
    public required IReadOnlyList<WorldBound> WorldBounds { get; set; }

    public Vector3 CameraPosition
    {
        get => EnvCam.Node.Position;
        private set => EnvCam.Node.Position = value;
    }

    public bool IsCameraMoving => _dragging || Glide.Length() > 0.1f;

    private Vector3 Glide
    {
        get => _cameraRigidbody?.Velocity ?? Vector3.Zero;
        set => _cameraRigidbody?.Velocity = value;
    }

    public WorldBound GetBound(Vector3 position) => WorldBounds[position switch
    {
        { Y: > 105 } => 3,
        { Y: > 25 } => 0,
        { Y: <= -1000 } => 4,
        { Y: < -3 } or { Y: < 0, X: > -19 and < -11 } => 2,
        _ => 1,
    }];

    /// <summary>Where a finger meets the unseen plane by which the world is dragged; none beside it.</summary>
    public Vector3? GetHitPoint(Vector2 position) => PhysicsWorld.Current.Ray(EnvCam.ScreenRay(position), layers: _cameraControlLayerMask)?.Point;

    public override void OnDown(Vector2 position)
    {
        base.OnDown(position);
        _lastHitPoint = _currentHitPoint = GetHitPoint(position);
        Glide = Vector3.Zero;
    }

    public void OnUpdate(Vector2 position)
    {
        _currentHitPoint = GetHitPoint(position) ?? _lastHitPoint;
        _lastHitPoint ??= _currentHitPoint;
    }

    public override void OnDragStart(Vector2 position)
    {
        _dragging = true;
        base.OnDragStart(position);
    }

    public override void OnDragEnd(Vector2 position)
    {
        _dragging = _leftDragDisabled = _rightDragDisabled = false;
        ReleaseDragged(position);
    }

    public override void OnUp(Vector2 position)
    {
        _lastHitPoint = _currentHitPoint;
        var inertia = Vector3.Zero;
        for (var age = 0; age < _inputDeltas.Size; age++)
            inertia += _inputDeltas.ValueAt(age) / _inputDeltas.Size;
        var place = CameraPosition;
        if (place.Y - _yBounds.X < CalmMargin)
            inertia.Y = 0;
        if (place.X - _xBounds.X < CalmMargin || _xBounds.Y - place.X < CalmMargin)
            inertia.X = 0;
        Glide = inertia * InertiaStrength;
        _inputDeltas.Clear();
    }

    /// <summary>The camera goes by what is under the finger, in <see cref="StepCamera"/>.</summary>
    protected override void MoveCamera(Vector2 dragDelta) { }

    protected override void IntroCamera(Action? endAction)
    {
        if (CameraMovementDisabled)
            endAction?.Invoke();
        else
            SlideCameraToTarget(CameraLocation, endAction);
    }

    private void SetUpCamera()
    {
        _cameraRigidbody = EnvCam.Find<RigidBody>() ?? EnvCam.Node.Add(new RigidBody { GravityScale = 0, Drag = CameraDrag, Frozen = Axes.Turn | Axes.Z });
        _inputDeltas = new(RingBufferSize);
        _cameraControlLayerMask = Layers.Mask("CameraController");
        _follow.SmoothTime = SmoothTime;
    }

    private void StepCamera()
    {
        if (CurrentInteraction is InteractType.Drag or InteractType.Custom)
            _dragging = false;
        var place = CameraPosition;
        var bound = GetBound(place);
        (_xBounds, _yBounds) = (bound.GetXBounds(place.Y), bound.GetYBounds(place.X));
        // What is carried or pushed takes the camera along so far, and never below the floor.
        (CamLeftEdge, CamRightEdge, CamBottomEdge, CamTopEdge) = (_xBounds.X, _xBounds.Y, bound.YBounds.X, _yBounds.Y);
        if (CameraMovementDisabled)
        {
            LetGo();
            return;
        }

        var target = place with { Z = CalculateTargetZoom() };
        var isLeavingEdge = false;
        if (_dragging && _currentHitPoint - _lastHitPoint is { } pull)
            target += MoveOfDrag(pull, out isLeavingEdge);

        if (place.X < _xBounds.X || place.X > _xBounds.Y)
            Glide = Glide with { X = 0 };
        if (place.Y < _yBounds.X || place.Y > _yBounds.Y)
            Glide = Glide with { Y = 0 };
        if (bound.PushToCenter && !isLeavingEdge)
        {
            _leftDragDisabled |= place.X < _xBounds.X;
            _rightDragDisabled |= place.X > _xBounds.Y;
            place.X = Math.Clamp(place.X, _xBounds.X, _xBounds.Y);
        }

        target = new(Math.Clamp(target.X, _xBounds.X, _xBounds.Y), Math.Clamp(target.Y, _yBounds.X, _yBounds.Y), target.Z);
        // Two steps in each frame.
        _follow.CurrentValue = place;
        _follow.Update(target);
        CameraLocation = CameraPosition = _follow.Update(target);
    }

    /// <param name="pull">how far the finger is from what it has taken hold of</param>
    private Vector3 MoveOfDrag(Vector3 pull, out bool isLeavingEdge)
    {
        var place = CameraPosition;
        var (isAtLeft, isAtRight) = (place.X <= _xBounds.X || _leftDragDisabled, place.X >= _xBounds.Y || _rightDragDisabled);
        var isBarredUpright = place.Y <= _yBounds.X && pull.Y > 0 || place.Y >= _yBounds.Y && pull.Y < 0;
        isLeavingEdge = isAtLeft ? pull.X < -LeavingWay : isAtRight && pull.X > LeavingWay;
        if (isAtLeft || isAtRight || isBarredUpright)
        {
            _inputDeltas.Clear();
            Glide = Vector3.Zero;
        }

        pull.X = isAtLeft ? MathF.Min(pull.X, 0) : isAtRight ? MathF.Max(pull.X, 0) : pull.X;
        pull.Y = MathF.Min(place.Y - _yBounds.X, isBarredUpright ? 0 : pull.Y);
        _inputDeltas.Add(-pull);
        return -pull;
    }

    /// <summary>Nothing that the finger has done so far moves the camera any more.</summary>
    private void LetGo()
    {
        _lastHitPoint = null;
        _inputDeltas.Clear();
        Glide = _follow.Velocity = Vector3.Zero;
    }
}
