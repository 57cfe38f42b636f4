namespace Pelmora.World;

// The game moves the camera itself, one task after the other. Meanwhile the child cannot.
public sealed partial class WorldEnvironment
{
    private readonly Queue<IEnumerator<Step>> _coroutinesToExecute = [];
    private FrameTask? _executeRoutine;
    private int _cameraHolds;
    private int _cameraJumps;

    public Curve PanCurve { get; set; } = Curve.EaseInOut;

    public bool IsBehindCurtain { get; private set; }

    /// <summary>True while it is set, and while anybody holds the camera. Setting it back ends no hold.</summary>
    public override bool CameraMovementDisabled => base.CameraMovementDisabled || _cameraHolds > 0;

    /// <summary>Keeps the child from moving the camera until this is disposed of. In a task, <c>using</c> ends it however the task ends.</summary>
    public IDisposable HoldCamera() => new CameraHold(this);

    /// <param name="restartZoomHold">the camera stays at that depth until a while after the next drag</param>
    /// <param name="remember">the next visit begins there</param>
    /// <returns>ends when all that is queued has been done</returns>
    public FrameTask PanCamera(Vector3 position, float seconds, bool restartZoomHold, bool remember) =>
        QueueCameraTask(Travel(position, seconds, restartZoomHold, remember));

    /// <summary>Keeps a thing in view for a while, or until it is gone or the camera is sent elsewhere. The camera keeps its depth.</summary>
    /// <inheritdoc cref="PanCamera"/>
    public FrameTask CameraFollow(Node thing, float seconds, Vector3 offset, bool restartZoomHold, bool remember) =>
        QueueCameraTask(FollowRoutine(thing, seconds, offset, restartZoomHold, remember));

    /// <summary>At once.</summary>
    public void JumpTo(Vector3 position)
    {
        EndCameraSlide();
        LetGo();
        _cameraJumps++;
        CameraLocation = CameraPosition = position;
    }

    /// <summary>At once; the camera stays at that depth until a while after the next drag.</summary>
    public void SetCameraPosition(Vector3 position)
    {
        JumpTo(position);
        RestartManualZoom();
    }

    public void SetCameraMovementEnabled(float delaySeconds) => Tween.Wait(delaySeconds, () => CameraMovementDisabled = false);

    /// <summary>To or from the neighbourhood, which lies so far off that there is nothing to see on the way.</summary>
    public IEnumerator<Step> GoBehindCurtain(Vector3 position)
    {
        IsBehindCurtain = true;
        try
        {
            Managers.DialogManager.ShowLoading();
            yield return Step.Seconds(0.5f);
            SetCameraPosition(position);
            yield return Step.Within(LongestWaitSeconds, () => SceneLoaded(DistrictAt(position).Scene));
            yield return Step.Frames(2);
            Managers.DialogManager.Hide("LoadingScreen");
        }
        finally
        {
            IsBehindCurtain = false;
        }
    }

    private IEnumerator<Step> Travel(Vector3 position, float seconds, bool restartZoomHold, bool remember)
    {
        var (from, to) = (DistrictAt(CameraPosition), DistrictAt(position));
        // The menu of the lift belongs to the place that is left.
        if (from != to)
            (Managers.DialogManager.GetDialog(Elevator_Ctrl.DialogName) as Elevator_Ctrl)?.ButtonClose();
        var isFarOff = from != to && (from == District.Neighborhood || to == District.Neighborhood);
        return isFarOff ? GoBehindCurtain(position) : PanRoutine(position, seconds, restartZoomHold, remember);
    }

    private static void BlockBackButton(bool isBlocked) =>
        (Managers.DialogManager.GetDialog("NavigationDialog") as INavigationBar)?.BackBlocked = isBlocked;

    private FrameTask QueueCameraTask(IEnumerator<Step> task)
    {
        _coroutinesToExecute.Enqueue(task);
        return _executeRoutine is { Running: true } running ? running : _executeRoutine = Run(CameraExecutionRoutine());
    }

    private IEnumerator<Step> CameraExecutionRoutine()
    {
        using var hold = HoldCamera();
        BlockBackButton(true);
        while (_coroutinesToExecute.TryDequeue(out var task))
            yield return Step.Through(task);
        BlockBackButton(false);
    }

    private IEnumerator<Step> PanRoutine(Vector3 position, float seconds, bool restartZoomHold, bool remember)
    {
        EndCameraSlide();
        var start = CameraPosition;
        for (var elapsed = 0f; elapsed < seconds; elapsed += Clock.DeltaSeconds)
        {
            CameraPosition = Vector3.Lerp(start, position, Math.Clamp(PanCurve.At(elapsed / seconds), 0, 1));
            yield return Step.NextFrame;
        }

        CameraPosition = position;
        Arrive(restartZoomHold, remember);
    }

    private IEnumerator<Step> FollowRoutine(Node thing, float seconds, Vector3 offset, bool restartZoomHold, bool remember)
    {
        EndCameraSlide();
        var jumps = _cameraJumps;
        for (var elapsed = 0f; elapsed < seconds && thing.Exists() && jumps == _cameraJumps; elapsed += Clock.DeltaSeconds)
        {
            CameraPosition = Vector3.Lerp(CameraPosition, (thing.Position + offset) with { Z = CameraPosition.Z }, MathF.Min(3 * Clock.DeltaSeconds, 1));
            yield return Step.NextFrame;
        }

        Arrive(restartZoomHold, remember);
    }

    private void Arrive(bool restartZoomHold, bool remember)
    {
        LetGo();
        if (remember && !IsExiting)
            CameraLocation = CameraPosition;
        if (restartZoomHold)
            RestartManualZoom();
    }

    private IEnumerator<Step> WaitForSceneRoutine(string sceneName)
    {
        yield return Step.Within(LongestWaitSeconds, () => SceneLoaded(sceneName) || HasGivenUpLoading);
    }

    private static IEnumerator<Step> WaitRoutine(float seconds)
    {
        yield return Step.Seconds(seconds);
    }

    private sealed class CameraHold : IDisposable
    {
        private WorldEnvironment? _world;

        public CameraHold(WorldEnvironment world) => (_world = world)._cameraHolds++;

        public void Dispose()
        {
            _world?._cameraHolds -= 1;
            _world = null;
        }
    }
}
