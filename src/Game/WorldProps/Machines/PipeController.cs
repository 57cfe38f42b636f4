/*
 * Lets a drag pull the free end of a spline pipe along, lengthening path and mesh together. OnDrag
 * only notes the finger's place and starts CenterCameraRoutine if it is not running. That routine
 * works frame by frame: the camera follows DragFollower, while MoveEnd checks the limits, steps
 * the follower towards the finger and adds points. OnEndDrag stops it. Reset puts back the shape
 * that OnStart saved, so OnStart has to run before a press.
 */
using Pelmora.Engine.Interface.Pointers;
using Pelmora.WorldProps.Weathers;

namespace Pelmora.WorldProps.Machines;

/// <summary>A pipe that grows behind the finger while the camera follows its end. The next press lets it snap back.</summary>
public sealed class PipeController : Component, IPointerDown, IBeginDrag, IDrag, IEndDrag
{
    private static readonly SoundId Growing = "Cloud_Color_Pipe_Movement";

    private readonly List<Node> _pipeSections = [];
    private Vector3[] _originalPointPositions = [];
    private int _originalCount;
    /// <summary>
    /// In screen coordinates. The routine reads it in each pass, so the end keeps nearing a finger
    /// that is held still.
    /// </summary>
    private Vector2 _lastDrag;
    private FrameTask? _centerCoroutine;
    private bool _isExtended;
    private Vector3? _cameraStartPosition;
    /// <summary>
    /// The length of the way covered, not the distance from the start: one unit out and one back
    /// make 2.
    /// </summary>
    private float _distanceDragged;

    /// <summary>When none is named, that of the district.</summary>
    public CloudWeatherController? WeatherController { get => field ??= SceneTree.Current.Find<CloudWeatherController>(); set; }
    public required Node DragFollower { get; set; }
    public required Node EndPeice { get; set; }
    public required Node StartPosition { get; set; }

    /// <summary>How long the last stretch gets before a new one begins.</summary>
    public float NodeDistance { get; set; } = 1;
    public required SplinePath SplineComputer { get; set; }
    public required SplineMesh SplineMesh { get; set; }

    /// <summary>The last point of the path goes along with it.</summary>
    public required Node MovementNode { get; set; }
    public required Drawable CloudRenderer { get; set; }

    /// <summary>Of the follower in its parent, whose x runs against that of this node.</summary>
    public Vector2 XBounds { get; set; }
    public Vector2 YBounds { get; set; }
    public float MaximumDragDistance { get; set; }
    public Vector3 PointerDirection { get; set; }

    private static WorldEnvironment World => WorldEnvironment.S_World_Environment!;

    public void OnPointerDown(PointerEvent pointer)
    {
        if (_isExtended)
            Reset();
        else
            _cameraStartPosition = World.CameraPosition;
        _isExtended = true;
    }

    public void OnBeginDrag(PointerEvent pointer) => this.PlayOwnSound(Growing);

    public void OnDrag(PointerEvent pointer)
    {
        _lastDrag = pointer.Position;
        if (_centerCoroutine is not { Running: true })
            _centerCoroutine = Run(CenterCameraRoutine());
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        _centerCoroutine?.Stop();
        Managers.SoundManager.StopSounds(Growing);
    }

    public void Reset()
    {
        (SplineComputer.Points, SplineMesh.Count) = (_originalPointPositions, _originalCount);
        WeatherController?.Cloud.TeleportPoof();
        EndPeice.Position = DragFollower.Position = StartPosition.Position;
        if (_cameraStartPosition is { } start)
            World.PanCamera(start, 0.5f, restartZoomHold: true, remember: true);
        (_isExtended, _cameraStartPosition, _distanceDragged) = (false, null, 0);
        Managers.SoundManager.PlaySound("Cloud_Snapping_Back");
    }

    /// <summary>
    /// Each axis is tested only against the limit that the direction points to, so a follower past
    /// one can come back. With YBounds (-2, 3) and a local y of 3.5, moving up is refused, while
    /// moving down passes the test for y.
    /// </summary>
    public bool IsOutOfBounds(Vector3 direction)
    {
        var place = DragFollower.LocalPosition;
        return (Vector3.Dot(direction, Node.Up) > 0 ? place.Y > YBounds.Y : place.Y < YBounds.X)
            || (Vector3.Dot(direction, Node.Right) < 0 ? place.X > XBounds.Y : place.X < XBounds.X);
    }

    public void SetColor(Color color) => CloudRenderer.OwnMaterial.Set("_EmissionColor", color);

    public void AddPipeSection(Vector3 position, Quaternion rotation, Node parent, Template template)
    {
        var section = template.Spawn(parent);
        (section.Position, section.Rotation) = (position, rotation);
        _pipeSections.Add(section);
    }

    protected override void OnStart()
    {
        (_originalPointPositions, _originalCount) = ([.. SplineComputer.Points], SplineMesh.Count);
        EndPeice.Position = DragFollower.Position = StartPosition.Position;
    }

    /// <summary>The first step of a spring that starts from rest.</summary>
    private static Vector3 StepTowards(Vector3 from, Vector3 to, DampenedVector3 spring)
    {
        (spring.CurrentValue, spring.Velocity) = (from, Vector3.Zero);
        // Start value and velocity are set anew for each call, so no momentum carries over between
        // frames.
        return spring.Update(to);
    }

    private IEnumerator<Step> CenterCameraRoutine()
    {
        // The loop has no end of its own, so the camera stays held until the task is stopped.
        using var hold = World.HoldCamera();
        var (camera, endSpring, cameraSpring) =
            (World.EnvCam, new DampenedVector3(smoothTime: 0.05f), new DampenedVector3(smoothTime: 0.1f));
        while (true)
        {
            var offCenter = DragFollower.Position - camera.ViewportToWorld(new(0.5f, 0.5f, DragFollower.Position.Z));
            // The "with" applies before the plus: only the offset loses its Z, and the camera
            // keeps its own depth.
            World.SetCameraPosition(
                StepTowards(World.CameraPosition, World.CameraPosition + offCenter with { Z = 0 }, cameraSpring));
            // After the first frame, each one moves the end before the camera follows it.
            yield return Step.NextFrame;
            MoveEnd(camera, endSpring);
        }
    }

    private void MoveEnd(Camera camera, DampenedVector3 spring)
    {
        // The camera looks down a little: without the last step the end would creep to the back or the front.
        var from = DragFollower.Position;
        var target = camera.ScreenToWorld(new(_lastDrag, Node.Position.Z - camera.Node.Position.Z)) with { Z = from.Z };
        // The total is compared before the step, so it may end slightly over: with a maximum of
        // 10, a step of 0.3 from 9.9 goes through, and the next is refused until Reset.
        if (IsOutOfBounds((target - from).Direction) || _distanceDragged >= MaximumDragDistance)
            return;
        EndPeice.Position = DragFollower.Position = StepTowards(from, target, spring);
        _distanceDragged += Vector3.Distance(from, DragFollower.Position);

        var (path, end) = (SplineComputer, SplineComputer.Node.ToLocal(MovementNode.Position));
        path.MovePoint(path.Points.Count - 1, end);
        // Points are local to the path, but the distance is measured in world space. With a
        // NodeDistance of 1, an end 0.9 from the last point but one only stretches the pipe; at
        // 1.1 a new point is laid on the end, and the former last one stays put.
        if (Vector3.Distance(path.Node.ToWorld(path.Points[^2]), MovementNode.Position) <= NodeDistance)
            return;
        path.AddPoint(end);
        SplineMesh.Count++;
    }
}
