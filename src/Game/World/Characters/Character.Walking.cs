namespace Pelmora.World.Characters;

// The walker finds the way; the body turns to where it goes, and moves its legs.
public sealed partial class Character
{
    private const float Tiny = 1e-5f;
    private const float ViewerDegrees = 180;

    private bool _navigationEnabled;
    private Vector3 _prevPos;
    private bool _prevStopped = true;
    private Vector3 _smoothedVelocity;
    private Vector3 _prevDest;
    private float _baseSpeed;
    private int _floorLayerMask;

    /// <summary>None for a character that only stands. It is switched on when it is first needed.</summary>
    public FloorWalker? Agent { get; private set; }

    /// <summary>A node that the character follows, wherever it goes.</summary>
    public Node? DestObject { get; set; }

    /// <summary>
    /// A character that moves less than this in a step, and slower than <see cref="VelocityThreshold"/>, counts as standing.
    /// </summary>
    public float MoveDistThreshold { get; set; } = 0.01f;
    public float VelocityThreshold { get; set; } = 0.01f;

    /// <summary>A character that slows down counts as standing from this speed on.</summary>
    public float SmoothedVelocityThreshold { get; set; } = 0.2f;
    public float VelocitySmoothFactor { get; set; } = 0.7f;
    public float RotationSmoothFactor { get; set; } = 0.6f;

    /// <summary>The parameter of the animation that is told the speed.</summary>
    public string SpeedParamName { get; set; } = "Speed";
    public float SpeedParamScale { get; set; } = 1;

    public void SetNavigationEnabled(bool enabled)
    {
        if (IsDestroyed || !Agent.Exists())
            return;
        (_navigationEnabled, Agent.MovesNode, Agent.IsStopped) = (enabled, enabled, !enabled);
        Agent.Enabled |= enabled;
        WarpAgent();
        ForgetWalk();
        if (enabled)
            AdjustOrientationToSurface();
    }

    /// <summary>Does nothing unless it stands on a floor.</summary>
    public void SetDestination(Vector3 destination)
    {
        if (Agent is { IsRunning: true, IsOnFloor: true })
            Agent.GoTo(destination);
    }

    /// <summary>Stops dead: the walker forgets its way and stands where the body is.</summary>
    public void WarpAgent()
    {
        if (Agent is { IsRunning: true })
            Agent.Warp(Node.Position);
    }

    /// <summary>Puts it somewhere else at once, with its walker and its shadow.</summary>
    public void PutAt(Vector3 place)
    {
        Node.Position = place;
        WarpAgent();
        ForgetWalk();
        DragEnvObject?.ShadowManager?.Node.LocalPosition = Vector3.Zero;
    }

    /// <summary>
    /// Makes it larger, with longer steps to match. To be called before its first frame, in which it notes its size and its
    /// speed.
    /// </summary>
    public void Grow(float scale)
    {
        Node.LocalScale *= scale;
        SpeedParamScale /= scale;
        Agent?.Speed *= scale;
        Agent?.Radius *= scale;
    }

    public void FaceChild() => Node.WorldAngles = new(0, ViewerDegrees, 0);

    public float GetBaseSpeed() => _baseSpeed;
    public void SetSpeedOverride(float speed) => Agent?.Speed = speed;
    public void ClearSpeedOverride() => SetSpeedOverride(_baseSpeed);

    /// <summary>Turns a step further that way, and stays upright on the ground.</summary>
    public void FaceDirection(Vector3 direction)
    {
        direction.Y = 0;
        if (direction.Length() <= Tiny)
            return;
        var up = GetSurfaceNormal();
        RotateTowards(Along(Vector3.Normalize(direction), up), up);
    }

    /// <summary>
    /// Turns a step further towards the child, until both eyes are in sight. While it walks, it looks where it goes.
    /// </summary>
    public void ShowFace()
    {
        if (!IsSeen || !_prevStopped)
            return;
        // Near the edge of a wide view, straight ahead is already half a profile.
        var viewer = DragEnvObject?.Map?.EnvCam.Node.Position - Node.Position is { } way
            ? float.RadiansToDegrees(MathF.Atan2(way.X, way.Z))
            : ViewerDegrees;
        var heading = Staging.ShowFace(Node.WorldAngles.Y, viewer);
        if (MathF.Abs(Angles.Difference(heading, Node.WorldAngles.Y)) > 1)
            FaceDirection(Vector3.Transform(Vector3.UnitZ, Angles.Turn(0, heading, 0)));
    }

    /// <summary>A step of the turn.</summary>
    public void RotateTowards(Vector3 forward, Vector3 up) =>
        Node.Rotation =
        MathUtils.SmoothedRotation(Node.Rotation, Angles.Facing(forward, up), RotationSmoothFactor, Clock.DeltaSeconds);

    public void AdjustOrientationToSurface() => Node.Rotation = GetSurfaceOrientedRotation();

    public Quaternion GetSurfaceOrientedRotation()
    {
        var up = GetSurfaceNormal();
        var forward = Along(Node.Forward, up);
        // A character that lies flat on its back or its nose gets up facing the child.
        return Angles.Facing(forward.Length() > Tiny ? forward : Along(-Vector3.UnitZ, up), up);
    }

    public Vector3 GetSurfaceNormal() => Agent is { IsRunning: true, Radius: var radius }
        && PhysicsWorld.Current.Ray(Agent.NextPosition + Vector3.UnitY * radius / 4, -Vector3.UnitY, radius, _floorLayerMask)
            is { } ground
            ? ground.Normal
            : Vector3.UnitY;

    /// <summary>One step of turning and of telling the animation.</summary>
    public void UpdateMovement()
    {
        if (Agent == null)
            return;
        if (DestObject.Exists() && Vector3.Distance(DestObject.Position, _prevDest) > 0.01f)
            SetDestination(_prevDest = DestObject.Position);

        var (place, velocity) = (Node.Position, Agent.Velocity);
        _smoothedVelocity = MathUtils.SmoothedVector(_smoothedVelocity, velocity, VelocitySmoothFactor, Clock.DeltaSeconds);
        var (way, speed, smoothedSpeed) = (place - _prevPos, velocity.Length() * SpeedParamScale, _smoothedVelocity.Length());
        // A character that has only just set off is slow too, and would stumble between walking and standing.
        var hasSlowedDown = !_prevStopped && smoothedSpeed < SmoothedVelocityThreshold && velocity.Length() <= smoothedSpeed;
        var isStopped = way.Length() < MoveDistThreshold && speed < VelocityThreshold || hasSlowedDown;

        if (isStopped != _prevStopped)
        {
            if (isStopped)
                RestLegs();
            else
                AnimationController.GoToState(AnimNames.GENERIC_Moving);
            Agent.MovesNode = !isStopped;
        }

        if (!isStopped)
        {
            FaceDirection(way);
            AnimationController.UpdateLiveParam(SpeedParamName, speed);
        }

        (_prevPos, _prevStopped) = (place, isStopped);
    }

    protected override void Update()
    {
        if (Agent is not { IsRunning: true })
            return;
        if (!IsSeen)
        {
            // Otherwise the walker would go on alone, and the body leap after it when it is seen again.
            Agent.MovesNode = _navigationEnabled;
            ForgetWalk();
        }
        else if (_navigationEnabled)
        {
            UpdateMovement();
        }
        else
        {
            WarpAgent();
        }
    }

    private static Vector3 Along(Vector3 direction, Vector3 normal) => direction - normal * Vector3.Dot(direction, normal);

    private void FindAgent()
    {
        Agent = Find<FloorWalker>();
        (_baseSpeed, _floorLayerMask) = (Agent?.Speed ?? 0, Agent == null ? 0 : Layers.Mask("EnvFloor", "EnvPlatform"));
    }

    private void ForgetWalk()
    {
        if (!_prevStopped)
            RestLegs();
        (_prevPos, _prevStopped) = (Node.Position, true);
    }

    private void RestLegs()
    {
        // Another state may have been asked for on the way.
        if (AnimationController.GetBoolParam(AnimNames.GENERIC_Moving))
            AnimationController.GoToState(AnimNames.GENERIC_Idle);
        AnimationController.UpdateLiveParam(SpeedParamName, 0);
    }
}
