namespace Pelmora.World.Maps;

// The camera goes from side to side: with a finger, with what is carried to the edge of the screen, or by itself.
public partial class EnvironmentMap
{
    /// <summary>The share of the view at each side in which what is carried takes the camera along.</summary>
    private const float EdgeShare = 0.2f;
    private const float SlideRampSeconds = 2.5f;

    private readonly RingBuffer<float> _buffer = new(6);
    private float _worldWidth;
    private float _dragScale;
    private KivTween.Set? _cameraSlide;
    private Vector3? _introCamTarget;
    private Character? _introPet;
    private bool _edgeDragChecked;
    private float _slideSpeed = 0.2f;
    private FrameTask? _slideSpeedCoroutine;

    public required Camera EnvCam { get; set; }

    /// <summary>Where the scenery ends.</summary>
    public required Node LeftEdge { get; set; }
    public required Node RightEdge { get; set; }

    /// <summary>A lobby opens where the child left it, and its camera goes into the depth as well.</summary>
    public bool IsLobbyEnv { get; set; }

    /// <summary>What lies this far before the camera stays under the finger.</summary>
    public float DragFocusDistance { get; set; } = 12;

    /// <summary>How far and how long the camera goes on after a drag.</summary>
    public float CameraDeceleration { get; set; } = 0.6f;

    /// <summary>From 0 to 1: how easily it is pulled past an end.</summary>
    public float CameraElasticity { get; set; } = 0.5f;

    public float TabletFOV { get; set; } = 33;
    public float PhoneFOV { get; set; } = 28;
    public float XFOV { get; set; } = 28;

    /// <summary>In units a frame, when it begins to follow what is carried and when it is at its fastest.</summary>
    public Vector2 SlideSpeedBounds { get; set; } = new(0.08f, 0.2f);
    public Curve? SlideSpeedCurve { get; set; } = Curve.EaseInOut;

    /// <summary>How high and low it follows what is carried; unless they are set, it keeps its height.</summary>
    public float CamTopEdge { get; set; } = float.NegativeInfinity;
    public float CamBottomEdge { get; set; } = float.PositiveInfinity;

    /// <summary>Where the camera stands when the view ends at an edge of the scenery.</summary>
    public float CamLeftEdge { get; protected set; }
    public float CamRightEdge { get; protected set; }

    /// <summary>The camera does not follow what is carried.</summary>
    public virtual bool CameraMovementDisabled { get; set; }

    /// <summary>To be called again by whoever moves the edges.</summary>
    public void SetUpEnvironmentConstraints()
    {
        float ViewX(float share, float depth) => EnvCam.ViewportToWorld(new(share, 0.5f, depth)).X;
        float CameraAt(Node marker, float share) => marker.Position.X - ViewX(share, EnvCam.WorldToViewport(marker.Position).Z) + EnvCam.Node.Position.X;

        (CamLeftEdge, CamRightEdge) = (CameraAt(LeftEdge, 0), CameraAt(RightEdge, 1));
        _worldWidth = ViewX(1, DragFocusDistance) - ViewX(0, DragFocusDistance);
        _dragScale = _worldWidth / App.Current.Get<Screen>().Width;
    }

    /// <summary>The next <see cref="Enter"/> begins with this pet chosen.</summary>
    public void SetIntroCameraTarget(Vector3 target, Character? pet) => (_introCamTarget, _introPet) = (target, pet);

    /// <param name="endAction">runs when it has arrived, or when a finger or another move has stopped it</param>
    public void SlideCameraToTarget(Vector3 target, Action? endAction = null)
    {
        var slide = BeginCamSlide("cameraTarget");
        var from = EnvCam.Node.Position;
        var x = MathF.Max(CamLeftEdge, MathF.Min(target.X, CamRightEdge));
        slide.AddTrack(0).AddMoveTo(EnvCam.Node, new(x, from.Y, IsLobbyEnv ? target.Z : from.Z), 1.25f, EaseType.EaseOutCubic);
        slide.SetEndAction(endAction);
        slide.Play();
    }

    /// <summary>A finger drags the place itself, by this much of the screen.</summary>
    protected virtual void MoveCamera(Vector2 dragDelta)
    {
        var shownBeyond = dragDelta.X > 0 ? ViewportX(LeftEdge) : 1 - ViewportX(RightEdge);
        var share = Math.Clamp(1 - MathF.Max(shownBeyond, 0) * (1 - CameraElasticity) * _worldWidth, 0, 1);
        var way = share * dragDelta.X * _dragScale;
        _buffer.Add(way);
        EnvCam.Node.Position -= Vector3.UnitX * way;
    }

    /// <summary>Glides in from the side, which shows that there is more than one screenful.</summary>
    protected virtual void IntroCamera(Action? endAction)
    {
        var start = EnvCam.Node.Position;
        var savedX = start.X;
        if (IsLobbyEnv)
            savedX = Managers.LocationManager.CurrentLocation?.LocationStateInfo.Get(DestinationKey.CameraPos, savedX) ?? savedX;
        var returns = MathF.Abs(savedX - start.X) > 1e-4f;
        var target = _introCamTarget ?? start with { X = savedX };

        var offset = 0.2f * MathF.Abs(RightEdge.Position.X - LeftEdge.Position.X) * (target.X > start.X ? -1 : 1);
        if (target.X + offset < CamLeftEdge || target.X + offset > CamRightEdge)
            offset = -offset;
        EnvCam.Node.Position = returns ? new(target.X, start.Y, start.Z + 2) : start with { X = target.X + offset };
        SlideCameraToTarget(target, endAction);
    }

    /// <summary>Brings a glide that is under way to its end at once.</summary>
    protected void EndCameraSlide()
    {
        // What runs at the end of one move may begin another.
        while (_cameraSlide != null)
            _cameraSlide.ForceEnd();
    }

    /// <summary>From -1 at the lower end of the view to 1 at the upper one, and 0 in all its middle.</summary>
    private static float EdgePull(float viewport) =>
        Math.Clamp((viewport - (1 - EdgeShare)) / EdgeShare, 0, 1) - Math.Clamp(1 - viewport / EdgeShare, 0, 1);

    private float ViewportX(Node marker) => EnvCam.WorldToViewport(marker.Position).X;

    private void FitToScreen()
    {
        EnvCam.FieldOfView = Managers.Game.ScreenType switch
        {
            ScreenAspectType.Tablet => TabletFOV,
            ScreenAspectType.Phone => PhoneFOV,
            _ => XFOV,
        };
        SetUpEnvironmentConstraints();
    }

    /// <summary>The finger has let go of the place.</summary>
    private void SettleCamera()
    {
        if (ViewportX(LeftEdge) > 0)
            SnapBackCamera(left: true);
        else if (ViewportX(RightEdge) < 1)
            SnapBackCamera(left: false);
        else
            EaseCamera();
    }

    private void SnapBackCamera(bool left)
    {
        var slide = BeginCamSlide("cameraSnapBack");
        var way = (left ? CamLeftEdge : CamRightEdge) - EnvCam.Node.Position.X;
        slide.AddTrack(0).AddMoveBy(EnvCam.Node, Vector3.UnitX * way, 0.25f, EaseType.EaseOutQuad);
        slide.Play();
    }

    private void EaseCamera()
    {
        var slide = BeginCamSlide("cameraSettle");
        var mean = Enumerable.Range(0, _buffer.Size).Select(_buffer.ValueAt).DefaultIfEmpty().Average();
        var (x, way, seconds) = (EnvCam.Node.Position.X, mean * CameraDeceleration * -10, 2 * CameraDeceleration);
        if (way < 0 ? x + way < CamLeftEdge : x + way > CamRightEdge)
        {
            way = (way < 0 ? CamLeftEdge : CamRightEdge) - x;
            seconds = MathF.Abs(way * 0.25f);
        }

        slide.AddTrack(0).AddMoveBy(EnvCam.Node, Vector3.UnitX * way, seconds, EaseType.EaseOutQuint);
        slide.Play();
    }

    private KivTween.Set BeginCamSlide(string tag)
    {
        EndCameraSlide();
        return _cameraSlide = Tween.CreateSet(tag, EndCamSlide);
    }

    private void EndCamSlide() => _cameraSlide = null;

    private bool IsEdgeDrag(EnvObject obj) => EnvCam.WorldToViewport(obj.MoveTarget.Position) is var seen && (EdgePull(seen.X) != 0 || EdgePull(seen.Y) != 0);

    private void SlideCameraForEdgeDrag(EnvObject obj)
    {
        if (_edgeDragChecked || CameraMovementDisabled)
            return;
        _edgeDragChecked = true;
        var (seen, place) = (EnvCam.WorldToViewport(obj.MoveTarget.Position), EnvCam.Node.Position);
        if (Managers.Game.ScreenType == ScreenAspectType.X)
            seen.X = (seen.X - 0.5f) * 1.25f + 0.5f;

        float Way(float viewport, float at, float least, float most) =>
            Math.Clamp(EdgePull(viewport) * _slideSpeed, MathF.Min(least - at, 0), MathF.Max(most - at, 0));
        var step = new Vector3(Way(seen.X, place.X, CamLeftEdge, CamRightEdge),
            Managers.BackendManager.IsWorldEnabled ? Way(seen.Y, place.Y, CamBottomEdge, CamTopEdge) : 0, 0);
        if (step == Vector3.Zero)
        {
            ResetSlideSpeed();
            return;
        }

        EnvCam.Node.Position += step;
        _slideSpeedCoroutine ??= Run(SlideSpeedRoutine());
    }

    private void ResetSlideSpeed()
    {
        this.StopCoroutineNull(ref _slideSpeedCoroutine);
        _slideSpeed = SlideSpeedBounds.X;
    }

    private IEnumerator<Step> SlideSpeedRoutine()
    {
        for (var elapsed = 0f; SlideSpeedCurve != null && elapsed < SlideRampSeconds; elapsed += Clock.DeltaSeconds)
        {
            _slideSpeed = float.Lerp(SlideSpeedBounds.X, SlideSpeedBounds.Y, Math.Clamp(SlideSpeedCurve.At(elapsed / SlideRampSeconds), 0, 1));
            yield return Step.NextFrame;
        }
    }
}
