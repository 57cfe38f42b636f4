namespace Pelmora.WorldProps.Rides;

/// <summary>A cart that rolls after the finger over the ground, with whoever sits in it. Its front is its z axis.</summary>
public class PullAlongController : Constrainer
{
    private const float FingerReach = 2000;

    /// <summary>The finger has hold of its body, and not of the ground far behind that.</summary>
    private const float GripHeight = 1;

    /// <summary>It stops short of the finger, which would otherwise hide it.</summary>
    private const float GapToFinger = 1.73f;

    /// <summary>In units: how far its body reaches to each side of the place that the finger leads it to.</summary>
    private const float BodyReach = 3;
    private const float BodyRate = 5;
    private const float SecondsBetweenSounds = 1;

    private static readonly Vector3 HalfSize = new(1.5f, 0.6f, 1.5f);

    private Vector3 _pullObjectPosition;
    private Vector3 _previousPosition;
    private float _audioDelay;
    private FrameTask? _comingOut;

    /// <summary>Its body, which trails behind the point that steers.</summary>
    public required Node PullObject { get; set; }

    /// <summary>On its own node.</summary>
    public required FloorWalker NavMeshAgent { get; set; }
    public float RotationSmoothFactor { get; set; } = 0.6f;

    /// <summary>Heard once a second while it is pulled.</summary>
    public SoundId LoopingSound { get; set; }

    protected bool IsDragging { get; private set; }

    public void OnStartDrag()
    {
        _comingOut?.Stop();
        IsDragging = true;
        SetNavigationEnabled(true);
    }

    public void OnDrag((Vector2 Position, Vector2 Delta) drag)
    {
        if (!IsDragging || Managers.LocationManager.GetCurrentLocationController()?.SceneCamera is not { } camera)
            return;
        var (eye, view) = camera.ScreenRay(drag.Position);
        // Above the horizon there is only the wall, and behind a portal nobody would find the cart again.
        const int Reached = MapLayers.Ground | MapLayers.Walls | MapLayers.Obstacles;
        if (PhysicsWorld.Current.Ray((eye - Vector3.UnitY * GripHeight, view), FingerReach, Reached) is not { Point: var place })
            return;
        place.Y = MathF.Min(place.Y, Node.Position.Y + GripHeight);
        var aside = Vector3.UnitX * BodyReach;
        place.Z = MathF.Min(DepthInSight(eye, place - aside), DepthInSight(eye, place + aside));
        SetDestination(place);
        EnvironmentMap.Current?.SlideForEdgeDrag(place);
    }

    public void OnEndDrag()
    {
        IsDragging = false;
        if (EnvironmentMap.Current is { } map && FindPlaceInSight(map) is { } place)
            _comingOut = Run(ComeOut(place));
        else
            SetNavigationEnabled(false);
    }

    protected override void OnCreated()
    {
        SetNavigationEnabled(false);
        base.OnCreated();
    }

    protected override void Update()
    {
        if (!IsDragging)
            return;
        if ((_audioDelay -= Clock.DeltaSeconds) <= 0)
        {
            _audioDelay += SecondsBetweenSounds;
            this.PlayHere(LoopingSound);
        }

        Roll();
    }

    private void Roll()
    {
        FaceDirection(Node.Position - _previousPosition);
        _previousPosition = Node.Position;
        PullObject.Position = _pullObjectPosition =
            Vector3.Lerp(_pullObjectPosition, Node.Position, MathF.Min(BodyRate * Clock.DeltaSeconds, 1));
    }

    /// <summary>Nearer to the child, where no scenery hides it. None when it is seen already.</summary>
    private Vector3? FindPlaceInSight(EnvironmentMap map)
    {
        var place = PullObject.Position;
        while (place.Z > map.MinDropEdge && map.IsHidden(Node, HalfSize, place))
            place.Z--;
        return place == PullObject.Position ? null : place;
    }

    /// <summary>Let go of on its way past a portal, it rolls on until it is before that.</summary>
    private IEnumerator<Step> ComeOut(Vector3 place)
    {
        SetNavigationEnabled(true);
        NavMeshAgent.GoTo(place);
        while (NavMeshAgent.HasPath || Vector3.Distance(PullObject.Position, Node.Position) > 0.1f)
        {
            Roll();
            yield return Step.NextFrame;
        }

        SetNavigationEnabled(false);
    }

    /// <summary>The depth of a place; if that is hidden, one that brings out the cart although it stops short.</summary>
    private static float DepthInSight(Vector3 eye, Vector3 place) =>
        PhysicsWorld.Current.Ray((eye, place - eye), Vector3.Distance(eye, place), MapLayers.Obstacles)?.Point.Z - GapToFinger
        ?? place.Z;

    private static Vector3 Along(Vector3 way, Vector3 normal) => way - normal * Vector3.Dot(way, normal);

    private void SetNavigationEnabled(bool enabled)
    {
        // A walker that is switched on stands where its node is, and one that is switched off forgets its way.
        NavMeshAgent.Enabled = enabled;
        (_previousPosition, _pullObjectPosition) = (Node.Position, PullObject.Position);
        if (enabled)
            AdjustOrientationToSurface();
    }

    private void SetDestination(Vector3 point)
    {
        NavMeshAgent.Enabled = Vector3.Distance(Node.Position, point) > GapToFinger;
        if (NavMeshAgent.Enabled)
            NavMeshAgent.GoTo(point);
    }

    private void FaceDirection(Vector3 movement)
    {
        var way = movement.Level.Direction;
        if (way == Vector3.Zero)
            return;
        var normal = GetSurfaceNormal();
        RotateTowards(Along(way, normal), normal);
    }

    private void RotateTowards(Vector3 forward, Vector3 normal) =>
        Node.Rotation =
        MathUtils.SmoothedRotation(Node.Rotation, Angles.Facing(forward, normal), RotationSmoothFactor, Clock.DeltaSeconds);

    private void AdjustOrientationToSurface() => Node.Rotation = GetSurfaceOrientedRotation();

    private Quaternion GetSurfaceOrientedRotation()
    {
        var normal = GetSurfaceNormal();
        return Angles.Facing(Along(Node.Forward, normal), normal);
    }

    private Vector3 GetSurfaceNormal() =>
        PhysicsWorld.Current.Ray(Node.Position
            + Vector3.UnitY * NavMeshAgent.Radius / 4, -Vector3.UnitY, NavMeshAgent.Radius, MapLayers.Ground)?.Normal
        ?? Vector3.UnitY;
}

/// <summary>A cart for putting toys away.</summary>
public sealed class StorageController : PullAlongController;
