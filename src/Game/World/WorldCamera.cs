namespace Pelmora.World;

/// <summary>A finger drags the world and flicks it, and the game moves the camera by itself.</summary>
public sealed class WorldCamera(WorldEnvironment world)
{
    /// <summary>A flick that is let go this near to a limit does not glide along that axis.</summary>
    private const float CalmMargin = 5;
    public const float SpaceZoomFarLimit = -18;

    /// <summary>
    /// In multiples of its mean speed. A leg of a flight that began or ended faster would go too far and come back.
    /// </summary>
    public const float FastestEnd = 1.5f;

    /// <summary>
    /// A <see cref="WorldBound"/> that pushes holds the camera at its edge until the finger moves it by this much in one frame.
    /// </summary>
    private const float LeavingWay = 0.2f;

    /// <summary>In units above the lowest view. A thing that has to stay in its district takes the camera no higher.</summary>
    private const float RiseWithinDistrict = 4;

    /// <summary>The camera sinks by this as it comes a unit nearer, to see what stands on the ground.</summary>
    private const float StoopPerUnitNearer = 0.38f;

    /// <summary>In units above the lowest view. From higher up, the camera comes nearer along its line of sight alone.</summary>
    private const float HighestStoop = 1;
    private const float ZoomProbeDistance = 25;
    private const float ManualZoomSeconds = 10;

    /// <summary>Before the end of a leg, while the next district is still loading.</summary>
    private const float BrakeSeconds = 0.2f;

    private readonly DampenedVector3 _follow = new();
    private readonly Queue<IEnumerator<Step>> _coroutinesToExecute = [];
    private readonly DampenedFloat _zoom = new(smoothTime: 0.3f);
    private RigidBody? _cameraRigidbody;
    private RingBuffer<Vector3> _inputDeltas = new(1);
    private int _cameraControlLayerMask;
    private Vector2 _xBounds;
    private Vector2 _yBounds;
    private bool _dragging;
    private bool _leftDragDisabled;
    private bool _rightDragDisabled;
    private Vector3? _currentHitPoint;
    private Vector3 _placeBefore;

    /// <summary>How fast the last frame has moved the camera, in units a second.</summary>
    private Vector3 _speed;

    /// <summary>
    /// The point of the world that the finger holds. Once the game has moved the camera, the finger takes hold of another.
    /// </summary>
    private Vector3? _lastHitPoint;
    private FrameTask? _executeRoutine;
    private int _cameraHolds;
    private int _cameraJumps;
    private FrameTask? _manualZoomCoroutine;
    private float _previousSpread;

    public Vector3 CameraPosition
    {
        get => world.EnvCam.Node.Position;
        internal set => world.EnvCam.Node.Position = value;
    }

    public bool IsCameraMoving => _dragging || Glide.Length() > 0.1f;

    private Vector3 Glide
    {
        get => _cameraRigidbody?.Velocity ?? Vector3.Zero;
        set => _cameraRigidbody?.Velocity = value;
    }

    public bool IsHeld => _cameraHolds > 0;

    /// <summary>The game is moving the camera.</summary>
    public bool IsTravelling => _executeRoutine is { Running: true };

    public bool IsBehindCurtain { get; private set; }

    /// <summary>Whether two fingers may bring the camera nearer or farther.</summary>
    public bool ZoomEnabled { get; set; } = true;

    private static Clock Clock => App.Current.Clock;

    public WorldBound GetBound(Vector3 position) => world.WorldBounds[position switch
    {
        { Y: > 105 } => 3,
        { Y: > 25 } => 0,
        { Y: <= -1000 } => 4,
        { Y: < -3 } or { Y: < 0, X: > -19 and < -11 } => 2,
        _ => 1,
    }];

    /// <summary>Where a finger meets the unseen plane by which the world is dragged; none beside it.</summary>
    public Vector3? GetHitPoint(Vector2 position) =>
        PhysicsWorld.Current.Ray(world.EnvCam.ScreenRay(position), layers: _cameraControlLayerMask)?.Point;

    public void ChangeDrag(float drag) => _cameraRigidbody?.Drag = drag;

    public void OnDown(Vector2 position)
    {
        _lastHitPoint = _currentHitPoint = GetHitPoint(position);
        Glide = Vector3.Zero;
    }

    public void OnDragStart() => _dragging = true;
    public void OnDragEnd() => _dragging = _leftDragDisabled = _rightDragDisabled = false;

    public void OnUp()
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
        Glide = inertia * world.InertiaStrength;
        _inputDeltas.Clear();
    }

    public void OnUpdate(Vector2 position)
    {
        _currentHitPoint = GetHitPoint(position) ?? _lastHitPoint;
        _lastHitPoint ??= _currentHitPoint;
    }

    public void SetUpCamera()
    {
        _cameraRigidbody = world.EnvCam.Find<RigidBody>()
            ?? world.EnvCam.Node.Add(new RigidBody { GravityScale = 0, Drag = world.CameraDrag, Frozen = Axes.Turn | Axes.Z });
        _inputDeltas = new(world.RingBufferSize);
        _cameraControlLayerMask = Layers.Mask("CameraController");
        _follow.SmoothTime = world.SmoothTime;
    }

    public void StepCamera()
    {
        (_speed, _placeBefore) = ((CameraPosition - _placeBefore) / Clock.DeltaSeconds, CameraPosition);
        if (world.CurrentInteraction is InteractType.Drag or InteractType.Custom)
            _dragging = false;
        var place = CameraPosition;
        var bound = GetBound(place);
        (_xBounds, _yBounds) = (bound.GetXBounds(place.Y), bound.GetYBounds(place.X) - new Vector2(StoopAt(place.Z), 0));
        // Up to these edges the camera goes along with what is carried or pushed, and never below the floor.
        (world.CamLeftEdge, world.CamRightEdge, world.CamBottomEdge, world.CamTopEdge) = (_xBounds.X, _xBounds.Y, bound.YBounds.X,
            world.CurrentObject is { IsDestroyed: false } carried && !MayComeAlong(carried)
                ? bound.YBounds.X + RiseWithinDistrict
                : _yBounds.Y);
        if (world.CameraMovementDisabled)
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
        // Twice in each frame, so that the camera falls behind the finger only half as far.
        _follow.CurrentValue = place;
        _follow.Update(target);
        WorldEnvironment.CameraLocation = CameraPosition = _follow.Update(target);
    }

    /// <summary>Keeps the child from moving the camera.</summary>
    public Hold HoldCamera()
    {
        _cameraHolds++;
        return new(() => _cameraHolds--);
    }

    /// <param name="restartZoomHold">zoom regions leave the depth alone until some seconds after the child next drags the
    /// camera</param>
    /// <param name="remember">the next visit begins there</param>
    /// <returns>ends when all that is queued has been done</returns>
    public FrameTask PanCamera(Vector3 position, float seconds, bool restartZoomHold, bool remember) =>
        QueueCameraTask(Travel(position, seconds, restartZoomHold, remember));

    /// <summary>
    /// Keeps a thing in view for a while, or until it is gone or the camera is sent elsewhere. The camera keeps its depth.
    /// </summary>
    /// <inheritdoc cref="PanCamera"/>
    public FrameTask CameraFollow(Node thing, float seconds, Vector3 offset, bool restartZoomHold, bool remember) =>
        QueueCameraTask(FollowRoutine(thing, seconds, offset, restartZoomHold, remember));

    /// <summary>At once.</summary>
    public void JumpTo(Vector3 position)
    {
        world.EndCameraSlide();
        LetGo();
        _cameraJumps++;
        WorldEnvironment.CameraLocation = CameraPosition = _placeBefore = position;
    }

    /// <summary>At once.</summary>
    /// <param name="secondsBeforeZoom">the time after the next drag until zoom regions choose the depth again</param>
    public void SetCameraPosition(Vector3 position, float secondsBeforeZoom = ManualZoomSeconds)
    {
        JumpTo(position);
        RestartManualZoom(secondsBeforeZoom);
    }

    public void SetCameraMovementEnabled(float delaySeconds) =>
        world.Tween.Wait(delaySeconds, () => world.CameraMovementDisabled = false);

    /// <summary>Goes to or from the neighbourhood, which lies so far off that there is nothing to see on the way.</summary>
    /// <inheritdoc cref="SetCameraPosition"/>
    public IEnumerator<Step> GoBehindCurtain(Vector3 position, float secondsBeforeZoom = ManualZoomSeconds)
    {
        IsBehindCurtain = true;
        try
        {
            Managers.DialogManager.ShowLoading();
            yield return Step.Seconds(0.5f);
            SetCameraPosition(position, secondsBeforeZoom);
            yield return Step.Within(
                WorldEnvironment.LongestWaitSeconds, () => WorldDistricts.SceneLoaded(world.DistrictAt(position).Scene));
            yield return Step.Frames(2);
            Managers.DialogManager.Hide("LoadingScreen");
        }
        finally
        {
            IsBehindCurtain = false;
        }
    }

    public FrameTask QueueCameraTask(IEnumerator<Step> task)
    {
        _coroutinesToExecute.Enqueue(task);
        if (_executeRoutine is not { Running: true })
            _executeRoutine = world.Run(CameraExecutionRoutine());
        return _executeRoutine;
    }

    public IEnumerator<Step> PanRoutine(Vector3 position, float seconds, bool restartZoomHold, bool remember) =>
        PanRoutine(position, seconds, speedBefore: default, speedAfter: default, () => true, restartZoomHold, remember);

    /// <summary>
    /// A leg of a longer flight: begins as fast as the camera already is, and ends with a speed for the next one. Until it may
    /// arrive, the camera comes nearer and nearer to its end, slower and slower.
    /// </summary>
    public IEnumerator<Step> FlyRoutine(Vector3 position, float seconds, Vector3 speedAfter, Func<bool> mayArrive, bool remember)
    {
        var way = position - CameraPosition;
        var speedBefore = way
            * Math.Clamp(Vector3.Dot(_speed, way) / MathF.Max(way.LengthSquared(), 0.1f), 0, FastestEnd / seconds);
        return PanRoutine(position, seconds, speedBefore, speedAfter, mayArrive, restartZoomHold: false, remember);
    }

    public WorldZoomRegion? GetCurrentZoomRegion(Vector3 point)
    {
        for (var i = 0; i < world.ZoomRegions.Count; i++)
        {
            if (world.ZoomRegions[i].InBounds(point))
                return world.ZoomRegions[i];
        }

        return null;
    }

    public void OnPinchStart(Vector2 first, Vector2 second)
    {
        _previousSpread = Vector2.Distance(first, second);
        // A pinch during a flight must not keep the zoom region from choosing the depth where it ends.
        if (ZoomEnabled && !world.CameraMovementDisabled)
            RestartManualZoom();
    }

    public void OnPinchUpdate(Vector2 first, Vector2 second)
    {
        var (before, now) = (_previousSpread, Vector2.Distance(first, second));
        _previousSpread = now;
        if (world.CameraMovementDisabled || !ZoomEnabled || before == 0 || now == 0)
            return;

        world.EndCameraSlide();
        var (place, forward) = (CameraPosition, world.EnvCam.Node.Forward);
        var nearness = MathF.Max(world.ZoomNearLimit + 1 - place.Z, 1);
        // High up, the region may have taken the camera farther off than two fingers can.
        var farthest = MathF.Min(place.Z, world.ZoomFarLimit);
        var depth = Math.Clamp(
            place.Z + forward.Z * nearness * world.ZoomStrength * (1 - before / now), farthest, world.ZoomNearLimit);
        // Along the line of sight, and no farther than the depth goes: at a limit the camera would creep up or down otherwise.
        var next = place + forward * ((depth - place.Z) / forward.Z);
        var height = place.Y + StoopAt(place.Z);
        if (height < world.CamBottomEdge + HighestStoop)
            next.Y = height - StoopAt(depth);
        CameraPosition = next;
    }

    public void OnPinchEnd(Vector2 first, Vector2 second) { }

    /// <summary>Leaves the depth to the region again.</summary>
    public void EndManualZoom() => _manualZoomCoroutine?.Stop();

    /// <summary>
    /// Whether it stays in the child's hand on the way to the next district. A toy goes when its own district goes, and there is
    /// nothing to see on the way out of the neighbourhood.
    /// </summary>
    private bool MayComeAlong(EnvObject carried) =>
        carried.Node.Scene == world.Node.Scene && world.DistrictAt(CameraPosition) != District.Neighborhood;

    private static float StoopAt(float depth) => MathF.Max(depth - District.ViewDepth, 0) * StoopPerUnitNearer;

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

    private IEnumerator<Step> PanRoutine(
        Vector3 position, float seconds, Vector3 speedBefore, Vector3 speedAfter, Func<bool> mayArrive, bool restartZoomHold,
        bool remember)
    {
        world.EndCameraSlide();
        var (start, pace) = (CameraPosition, 1f);
        for (var elapsed = 0f; elapsed < seconds - Clock.DeltaSeconds / 2 || !mayArrive(); elapsed += pace * Clock.DeltaSeconds)
        {
            var (done, left) = (elapsed / seconds, 1 - elapsed / seconds);
            GoTo(Vector3.Lerp(start, position, Math.Clamp(world.PanCurve.At(done), 0, 1))
                + (speedBefore * left - speedAfter * done) * (done * left * seconds));
            var fastest = mayArrive() ? 1 : MathF.Min((seconds - elapsed) / BrakeSeconds, 1);
            pace = MathF.Min(pace + Clock.DeltaSeconds / BrakeSeconds, fastest);
            yield return Step.NextFrame;
        }

        GoTo(position);
        Arrive(restartZoomHold, remember);
    }

    private IEnumerator<Step> Travel(Vector3 position, float seconds, bool restartZoomHold, bool remember)
    {
        var (from, to) = (world.DistrictAt(CameraPosition), world.DistrictAt(position));
        // The menu of the lift belongs to the place that is left.
        if (from != to)
            (Managers.DialogManager.GetDialog(Elevator_Ctrl.DialogName) as Elevator_Ctrl)?.ButtonClose();
        var isFarOff = from != to && (from == District.Neighborhood || to == District.Neighborhood);
        return isFarOff ? GoBehindCurtain(position) : PanRoutine(position, seconds, restartZoomHold, remember);
    }

    private IEnumerator<Step> CameraExecutionRoutine()
    {
        using var hold = HoldCamera();
        using var blocked = new Hold(() => BlockWayBack(false));
        BlockWayBack(true);
        while (_coroutinesToExecute.TryDequeue(out var task))
            yield return Step.Through(task);

        static void BlockWayBack(bool isBlocked) =>
            (Managers.DialogManager.GetDialog("NavigationDialog") as INavigationBar)?.BackBlocked = isBlocked;
    }

    private IEnumerator<Step> FollowRoutine(Node thing, float seconds, Vector3 offset, bool restartZoomHold, bool remember)
    {
        world.EndCameraSlide();
        var jumps = _cameraJumps;
        for (var elapsed = 0f; elapsed < seconds && thing.Exists() && jumps == _cameraJumps; elapsed += Clock.DeltaSeconds)
        {
            CameraPosition = Vector3.Lerp(
                CameraPosition, (thing.Position + offset) with { Z = CameraPosition.Z }, MathF.Min(3 * Clock.DeltaSeconds, 1));
            yield return Step.NextFrame;
        }

        Arrive(restartZoomHold, remember);
    }

    /// <summary>What the child carries goes along, also where there is no wall over which it could follow the finger.</summary>
    private void GoTo(Vector3 position)
    {
        var way = position - CameraPosition;
        CameraPosition = position;
        if (world.CurrentObject is not { IsDestroyed: false } carried)
            return;
        carried.SetObjectPosition(carried.MoveTarget.Position + way);
        if (carried.ShadowManager is { } shadow)
            carried.SetShadowPosition(world.FindGround(carried.MoveTarget.Position) ?? shadow.Target + way);
    }

    private void Arrive(bool restartZoomHold, bool remember)
    {
        LetGo();
        if (remember && !world.IsExiting)
            WorldEnvironment.CameraLocation = CameraPosition;
        if (restartZoomHold)
            RestartManualZoom();
    }

    /// <summary>The depth for this frame: a step nearer to that of the region.</summary>
    private float CalculateTargetZoom()
    {
        var probe = CameraPosition + world.EnvCam.Node.Forward * ZoomProbeDistance;
        if (_manualZoomCoroutine is { Running: true } || GetCurrentZoomRegion(probe) is not { } region)
            return CameraPosition.Z;
        _zoom.CurrentValue = CameraPosition.Z;
        return _zoom.Update(region.DepthAt(probe.Y));
    }

    private void RestartManualZoom(float seconds = ManualZoomSeconds)
    {
        EndManualZoom();
        _manualZoomCoroutine = world.Run(ManualZoomRoutine(seconds));
    }

    private IEnumerator<Step> ManualZoomRoutine(float seconds)
    {
        yield return Step.Until(() => _dragging);
        yield return Step.Seconds(seconds);
    }
}
