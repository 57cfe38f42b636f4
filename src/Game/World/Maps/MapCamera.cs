namespace Pelmora.World.Maps;

/// <summary>
/// The camera of a map goes to the sides: with a finger, with what is carried to the edge of the screen, or by itself.
/// </summary>
public sealed class MapCamera(EnvironmentMap map)
{
    /// <summary>The share of the view at each side in which what is carried takes the camera along.</summary>
    private const float EdgeShare = 0.2f;

    /// <summary>Above this share of the view lie the buttons and the meter.</summary>
    private const float FreeShare = 0.86f;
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

    private static Clock Clock => App.Current.Clock;

    /// <summary>The pet with which the next visit begins, if there is one.</summary>
    public Character? IntroPet => _introCamTarget != null && _introPet.Exists() ? _introPet : null;

    /// <summary>From now on, what the child carries may move the camera once again.</summary>
    public void BeginFrame() => _edgeDragChecked = false;

    /// <summary>A finger came down: a move that is under way ends at once.</summary>
    public void Stop()
    {
        if (_cameraSlide == null)
            return;
        _introCamTarget = null;
        _cameraSlide.ForceEnd();
    }

    /// <summary>A finger begins to drag the place.</summary>
    public void BeginDrag() => _buffer.Clear();

    /// <summary>To be called again after the edges were moved.</summary>
    public void SetUpEnvironmentConstraints()
    {
        float ViewX(float share, float depth) => map.EnvCam.ViewportToWorld(new(share, 0.5f, depth)).X;
        float CameraAt(Node marker, float share) => marker.Position.X - ViewX(
            share, map.EnvCam.WorldToViewport(marker.Position).Z) + map.EnvCam.Node.Position.X;

        (map.CamLeftEdge, map.CamRightEdge) = (CameraAt(map.LeftEdge, 0), CameraAt(map.RightEdge, 1));
        _worldWidth = ViewX(1, map.DragFocusDistance) - ViewX(0, map.DragFocusDistance);
        _dragScale = _worldWidth / App.Current.Get<Screen>().Width;
    }

    /// <summary>The next <see cref="EnvironmentMap.Enter"/> begins with this pet chosen.</summary>
    public void SetIntroCameraTarget(Vector3 target, Character? pet) => (_introCamTarget, _introPet) = (target, pet);

    /// <param name="endAction">runs when it has arrived, or when a finger or another move has stopped it</param>
    public void SlideCameraToTarget(Vector3 target, Action? endAction = null)
    {
        var slide = BeginCamSlide("cameraTarget");
        var from = map.EnvCam.Node.Position;
        var x = MathF.Max(map.CamLeftEdge, MathF.Min(target.X, map.CamRightEdge));
        slide.AddTrack(0).AddMoveTo(
            map.EnvCam.Node, new(x, from.Y, map.IsLobbyEnv ? target.Z : from.Z), 1.25f, EaseType.EaseOutCubic);
        slide.SetEndAction(endAction);
        slide.Play();
    }

    /// <summary>A finger drags the place itself, by this much of the screen.</summary>
    public void MoveCamera(Vector2 dragDelta)
    {
        var shownBeyond = dragDelta.X > 0 ? ViewportX(map.LeftEdge) : 1 - ViewportX(map.RightEdge);
        var share = Math.Clamp(1 - MathF.Max(shownBeyond, 0) * (1 - map.CameraElasticity) * _worldWidth, 0, 1);
        var way = share * dragDelta.X * _dragScale;
        _buffer.Add(way);
        map.EnvCam.Node.Position -= Vector3.UnitX * way;
    }

    /// <summary>Glides in from the side, which shows that there is more than one screenful.</summary>
    public void IntroCamera(Action? endAction)
    {
        var start = map.EnvCam.Node.Position;
        var savedX = start.X;
        if (map.IsLobbyEnv)
            savedX = Managers.LocationManager.CurrentLocation?.LocationStateInfo.Get(DestinationKey.CameraPos, savedX) ?? savedX;
        var returns = MathF.Abs(savedX - start.X) > 1e-4f;
        var target = _introCamTarget ?? start with { X = savedX };

        var offset = 0.2f * MathF.Abs(map.RightEdge.Position.X - map.LeftEdge.Position.X) * (target.X > start.X ? -1 : 1);
        if (target.X + offset < map.CamLeftEdge || target.X + offset > map.CamRightEdge)
            offset = -offset;
        map.EnvCam.Node.Position = returns ? new(target.X, start.Y, start.Z + 2) : start with { X = target.X + offset };
        SlideCameraToTarget(target, endAction);
    }

    /// <summary>Brings a glide that is under way to its end at once.</summary>
    public void EndCameraSlide()
    {
        // What runs at the end of one move may begin another.
        while (_cameraSlide != null)
            _cameraSlide.ForceEnd();
    }

    public void FitToScreen()
    {
        map.EnvCam.FieldOfView = Managers.Game.ScreenType switch
        {
            ScreenAspectType.Tablet => map.TabletFOV,
            ScreenAspectType.Phone => map.PhoneFOV,
            _ => map.XFOV,
        };
        SetUpEnvironmentConstraints();
    }

    /// <returns>false if the view ends within the scenery</returns>
    public bool SnapBackCamera()
    {
        var isBeyondLeft = ViewportX(map.LeftEdge) > 0;
        if (!isBeyondLeft && ViewportX(map.RightEdge) >= 1)
            return false;
        var slide = BeginCamSlide("cameraSnapBack");
        var way = (isBeyondLeft ? map.CamLeftEdge : map.CamRightEdge) - map.EnvCam.Node.Position.X;
        slide.AddTrack(0).AddMoveBy(map.EnvCam.Node, Vector3.UnitX * way, 0.25f, EaseType.EaseOutQuad);
        slide.Play();
        return true;
    }

    /// <summary>The finger has let go of the place.</summary>
    public void SettleCamera()
    {
        if (!SnapBackCamera())
            EaseCamera();
    }

    public bool IsAtEdge(Vector3 carriedTo) =>
        map.EnvCam.WorldToViewport(carriedTo) is var seen && (EdgePull(seen.X) != 0 || EdgePull(seen.Y) != 0);

    /// <summary>How far something has to be lowered to be seen below the controls.</summary>
    public float HeightAboveView(Vector3 top) => map.EnvCam.WorldToViewport(top) is { Y: > FreeShare } seen
        ? top.Y - map.EnvCam.ViewportToWorld(seen with { Y = FreeShare }).Y
        : 0;

    /// <summary>What is carried or pulled to the edge of the view takes the camera along.</summary>
    public void SlideForEdgeDrag(Vector3 carriedTo)
    {
        if (_edgeDragChecked || map.CameraMovementDisabled)
            return;
        _edgeDragChecked = true;
        var (seen, place) = (map.EnvCam.WorldToViewport(carriedTo), map.EnvCam.Node.Position);
        if (Managers.Game.ScreenType == ScreenAspectType.X)
            seen.X = (seen.X - 0.5f) * 1.25f + 0.5f;

        float Way(float viewport, float at, float least, float most) =>
            Math.Clamp(EdgePull(viewport) * _slideSpeed, MathF.Min(least - at, 0), MathF.Max(most - at, 0));
        var step = new Vector3(Way(seen.X, place.X, map.CamLeftEdge, map.CamRightEdge),
            Way(seen.Y, place.Y, map.CamBottomEdge, map.CamTopEdge), 0);
        if (step == Vector3.Zero)
        {
            ResetSlideSpeed();
            return;
        }

        map.EnvCam.Node.Position += step;
        _slideSpeedCoroutine ??= map.Run(SlideSpeedRoutine());
    }

    public void ResetSlideSpeed()
    {
        map.StopCoroutineNull(ref _slideSpeedCoroutine);
        _slideSpeed = map.SlideSpeedBounds.X;
    }

    /// <summary>From -1 at the lower end of the view to 1 at the upper one, and 0 in all its middle.</summary>
    private static float EdgePull(float viewport) =>
        Math.Clamp((viewport - (1 - EdgeShare)) / EdgeShare, 0, 1) - Math.Clamp(1 - viewport / EdgeShare, 0, 1);

    private float ViewportX(Node marker) => map.EnvCam.WorldToViewport(marker.Position).X;

    private void EaseCamera()
    {
        var slide = BeginCamSlide("cameraSettle");
        var mean = Enumerable.Range(0, _buffer.Size).Select(_buffer.ValueAt).DefaultIfEmpty().Average();
        var (x, way, seconds) = (map.EnvCam.Node.Position.X, mean * map.CameraDeceleration * -10, 2 * map.CameraDeceleration);
        if (way < 0 ? x + way < map.CamLeftEdge : x + way > map.CamRightEdge)
        {
            way = (way < 0 ? map.CamLeftEdge : map.CamRightEdge) - x;
            seconds = MathF.Abs(way * 0.25f);
        }

        slide.AddTrack(0).AddMoveBy(map.EnvCam.Node, Vector3.UnitX * way, seconds, EaseType.EaseOutQuint);
        slide.Play();
    }

    private KivTween.Set BeginCamSlide(string tag)
    {
        EndCameraSlide();
        return _cameraSlide = map.Tween.CreateSet(tag, EndCamSlide);
    }

    private void EndCamSlide() => _cameraSlide = null;

    private IEnumerator<Step> SlideSpeedRoutine()
    {
        for (var elapsed = 0f; map.SlideSpeedCurve != null && elapsed < SlideRampSeconds; elapsed += Clock.DeltaSeconds)
        {
            _slideSpeed = float.Lerp(
                map.SlideSpeedBounds.X, map.SlideSpeedBounds.Y,
                Math.Clamp(map.SlideSpeedCurve.At(elapsed / SlideRampSeconds), 0, 1));
            yield return Step.NextFrame;
        }
    }
}
