/*
 * Turns touches into calls on the train controller. StartDrag halts the train, Drag moves it as
 * far as the finger goes, and EndDrag lets it set off again after a pause. Near a screen edge
 * Update takes over: it pushes the train frame by frame, even under a still finger, while a
 * coroutine centres the camera, and Drag then only notes where the finger is.
 */
namespace Pelmora.World.Trains;

/// <summary>
/// Lets a finger push the train along its rails, by any of its cars. At the edge of the screen the camera goes along.
/// </summary>
public sealed class TrainDrag : Touchable
{
    private const float WallReach = 100;
    private const float EdgeShare = 0.2f;
    private const float CameraDistance = 20;
    private const float SecondsUntilItGoesOn = 5;

    private readonly DampenedVector3 _cameraPlace = new(smoothTime: 0.1f);
    private bool _dragging;
    private Vector2 _lastDrag;
    private FrameTask? _centerCoroutine;

    public required TrainController TrainController { get; set; }
    public required Camera EnvCam { get; set; }
    public required EnvironmentMap WorldEnvironment { get; set; }

    /// <summary>In units a frame, with the finger at the very edge.</summary>
    public float TrainEdgeDragSpeed { get; set; } = 0.2f;

    public override void StartDrag(Vector2 position)
    {
        if (TrainController.IsSpace)
            return;
        (_dragging, _lastDrag) = (true, position);
        TrainController.StopTrain(immediate: true);
        // Keeps the controller from braking, and later setting off by itself, when the train is
        // pushed past a station.
        TrainController.IsDragging = true;
        base.StartDrag(position);
    }

    public override void Drag(Vector2 position, Vector2 delta)
    {
        if (TrainController.IsSpace)
            return;
        _lastDrag = position;
        if (_centerCoroutine != null)
            return;
        _dragging = IsBeforeWall(position);
        if (!_dragging)
            return;

        var locomotive = TrainController.TrainPositioner.Node;
        var depth = MathF.Abs(locomotive.Position.Z - EnvCam.Node.Position.Z);
        // Both points are taken at the locomotive's depth, so that the train keeps pace with the
        // finger on the screen.
        var way = EnvCam.ScreenToWorld(new(position + delta, depth)) - EnvCam.ScreenToWorld(new(position, depth));
        TrainController.DragTrain(Vector3.Dot(way, locomotive.Forward) < 0 ? -way.Length() : way.Length());
        base.Drag(position, delta);
    }

    public override void EndDrag(Vector2 position)
    {
        // A train that went to space while it was held must still be let go of.
        if (TrainController is { IsSpace: true, IsDragging: false })
            return;
        _dragging = TrainController.IsDragging = false;
        TrainController.StartTrain(SecondsUntilItGoesOn);
        this.StopCoroutineNull(ref _centerCoroutine);
        base.EndDrag(position);
    }

    protected override void Update()
    {
        if (!_dragging || !IsBeforeWall(_lastDrag))
            return;
        var slide = TrainController.IsSpace ? 0 : EdgePull() * TrainEdgeDragSpeed;
        if (MathF.Abs(slide) <= 0.00001f)
        {
            this.StopCoroutineNull(ref _centerCoroutine);
            return;
        }

        // The tracks run from right to left, so a pull to the right goes backwards: a full pull of
        // 1 moves the train by -0.2.
        TrainController.DragTrain(-slide);
        _centerCoroutine ??= Run(CenterRoutine());
    }

    private bool IsBeforeWall(Vector2 finger) =>
        PhysicsWorld.Current.Ray(EnvCam.ScreenRay(finger), WallReach, MapLayers.Walls) != null;

    /// <summary>From -1 at the left edge to 1 at the right one; 0 where the camera can go no farther.</summary>
    private float EdgePull()
    {
        var x = _lastDrag.X / App.Current.Get<Screen>().Width;
        // Stretches the share about the middle, so that the full pull comes before the edge: 0.9
        // becomes 1, and 0.1 becomes 0.
        if (Managers.Game.ScreenType == ScreenAspectType.X)
            x = (x - 0.5f) * 1.25f + 0.5f;
        var cameraX = EnvCam.Node.Position.X;
        // A share of 0.9 gives (0.9 - 0.8) / 0.2 = 0.5; a finger beyond the edge gives no more
        // than 1.
        if (x > 1 - EdgeShare && cameraX < WorldEnvironment.CamRightEdge)
            return MathF.Min((x - (1 - EdgeShare)) / EdgeShare, 1);
        return x < EdgeShare && cameraX > WorldEnvironment.CamLeftEdge ? MathF.Max(x / EdgeShare, 0) - 1 : 0;
    }

    /// <summary>
    /// Has no end of its own: Update stops it when the pull is gone, and EndDrag when the finger
    /// lifts.
    /// </summary>
    private IEnumerator<Step> CenterRoutine()
    {
        while (true)
        {
            (_cameraPlace.CurrentValue, _cameraPlace.Velocity) = (EnvCam.Node.Position, Vector3.Zero);
            EnvCam.Node.Position =
                _cameraPlace.Update(TrainController.TrainCameraTarget.Position - Vector3.UnitZ * CameraDistance);
            yield return Step.NextFrame;
        }
    }
}
