namespace Pelmora.Drawing;

// The view of the page: two fingers zoom and move it, and it springs back when they let go too far out.
public abstract partial class ViewedSurface : IPinchListener
{
    private const float SettleSeconds = 0.5f;
    private const float ClosestView = 250;
    private const float WindowMargin = 1.3f;

    private float _baseZoomSize = 1;
    private float _zoomedSize = 1;
    private bool _pinchDisabled;
    private Pinch? _pinch;
    private KivTween.Set? _settlingZoom;
    private KivTween.Set? _settlingPan;

    /// <summary>Shows the page. Zoom 1 shows all of it.</summary>
    public required Camera MainCamera { get; set; }

    /// <summary>Goes with the main camera, for what lies over everything else.</summary>
    public Camera? EffectCamera { get; set; }

    /// <summary>Leaves the main camera where the scene has put it.</summary>
    public bool SkipMainCameraAlign { get; set; }
    public float StartingCameraViewScale { get; set; } = 1;

    /// <summary>
    /// Room around the whole page for tools: left, bottom, right, top, in reference pixels of the screen. The page is shown as
    /// large as they allow, in every shape of window.
    /// </summary>
    public Vector4 PageMargins { get; set; }

    public float MinZoomFactor { get; set; } = 1;
    public float MaxZoomFactor { get; set; } = 3;

    /// <summary>How far the view may leave the middle at the closest zoom, as shares of the page.</summary>
    public float PanLimitX { get; set; } = 0.35f;
    public float PanLimitY { get; set; } = 0.4f;

    /// <summary>
    /// For a screen that hides all but this part of itself behind a frame: in reference pixels, from the middle of the screen.
    /// Nothing but the page ever shows in it.
    /// </summary>
    public Rect? Window { get; set; }

    public bool PinchAllowed { get; set; } = true;
    public bool CanPinch => PinchAllowed && !_pinchDisabled;

    private IEnumerable<Camera> Viewers => new[] { MainCamera, EffectCamera }.OfType<Camera>();

    public void AllowPinch(bool isAllowed) => PinchAllowed = isAllowed;
    public void EnablePinch() => _pinchDisabled = false;

    /// <summary>
    /// Fingers that hold the page let go of it, and it is back in its limits at once: others may move the view from now on.
    /// </summary>
    public void DisablePinch()
    {
        _pinchDisabled = true;
        if (_pinch == null && _settlingZoom is not { Active: true } && _settlingPan is not { Active: true })
            return;
        _pinch = null;
        _settlingZoom?.Kill();
        _settlingPan?.Kill();
        var (zoom, pan) = FindSettledView();
        SetZoomFactor(zoom);
        SetPanPosition(pan);
    }

    public float GetZoomFactor() => _baseZoomSize / MainCamera.Size;
    public void SetZoomFactor(float zoom) => SetViewSize(_baseZoomSize / zoom);
    public void ResetZoom() => SetViewSize(_baseZoomSize);

    /// <summary>Where the middle of the view is; how far away the camera stands makes no difference.</summary>
    public Vector2 GetPanPosition() => new(MainCamera.Node.Position.X, MainCamera.Node.Position.Y);

    public void SetPanPosition(Vector2 position)
    {
        if (Window is { } window)
        {
            var unitsPerPixel = MainCamera.Size * 2 / Screen.Height;
            var middle = new Vector2(Node.Position.X, Node.Position.Y) - window.Center * unitsPerPixel;
            var reach = Vector2.Max(Size - window.Size * unitsPerPixel, Vector2.Zero) / 2;
            position = Vector2.Clamp(position, middle - reach, middle + reach);
        }

        foreach (var camera in Viewers)
            camera.Node.Position = new(position, camera.Node.Position.Z);
    }

    public void ResetPan() => SetPanPosition(Vector2.Zero);

    /// <summary>Lets a camera look at the middle of the page, and see it from top to bottom.</summary>
    public void AlignCameraToSurface(Camera camera)
    {
        var page = new Bounds(default, new(Size, 0)).Transformed(Node.WorldMatrix);
        camera.Node.Position = new(page.Center.X, page.Center.Y, camera.Node.Position.Z);
        camera.Size = page.Size.Y / 2;
    }

    /// <summary>Shows the whole page in every shape of window.</summary>
    public void AlignMainCamera()
    {
        AlignCameraToSurface(MainCamera);
        SetViewSize(MainCamera.Size * MathF.Max(GetBaseAspectRatio() / App.Current.Get<Screen>().Aspect, 1));
        SetPanPosition(GetPanPosition());
    }

    /// <summary>Remembers which place of the world a camera without perspective shows at each point of the screen.</summary>
    public static Matrix4x4 CalculateScreenToWorldMatrix(Camera camera)
    {
        var corner = camera.ScreenToWorld(Vector3.Zero);
        Vector4 Along(Vector3 axis) => new((camera.ScreenToWorld(axis * Screen.Height) - corner) / Screen.Height, 0);
        return Matrix4x4.Create(Along(Vector3.UnitX), Along(Vector3.UnitY), Along(Vector3.UnitZ), new(corner, 1));
    }

    public static Vector2 ConvertScreenToWorld(Matrix4x4 screenToWorld, Vector2 screen) =>
        Vector2.Transform(screen, screenToWorld);

    /// <summary>Goes back to the whole page.</summary>
    public void ResetCameraView(Action? end = null)
    {
        LogZoom(GetZoomFactor());
        TweenPan(Vector2.Zero);
        TweenZoom(MinZoomFactor, "camReset", end);
    }

    public void GlideTo(float zoom, Vector2 pan)
    {
        TweenZoom(zoom);
        TweenPan(pan);
    }

    /// <summary>Whether the child sees this place of the page now.</summary>
    public bool Shows(Vector3 place)
    {
        var screen = App.Current.Get<Screen>().Size;
        return (Window ?? Rect.Around(default, screen)).Contains(MainCamera.WorldToScreen(place).AsVector2() - screen / 2);
    }

    /// <summary>Goes to a part of the page.</summary>
    public void SetCameraView(Bounds box)
    {
        var screen = App.Current.Get<Screen>().Aspect;
        var aspect = box.Size.Y > 0 ? box.Size.X / box.Size.Y : 5;
        var size = aspect > screen ? box.Size.X * 0.3f / screen : box.Size.Y * 0.4f;
        var endPan = new Vector2(box.Center.X, box.Center.Y);
        // What the box is about fills half of it, and must not lie under the frame.
        if (Window is { } frame)
            size = MathF.Max(size,
                MathF.Max(box.Size.X / frame.Width, box.Size.Y / frame.Height) * WindowMargin * Screen.Height / 4);
        size = Math.Clamp(size, Math.Min(ClosestView, _baseZoomSize), _baseZoomSize);
        endPan -= (Window?.Center ?? default) * size * 2 / Screen.Height;

        var (startSize, startPan) = (MainCamera.Size, GetPanPosition());
        Tween.StepFunction(
            progress =>
            {
                var share = Math.Clamp(progress, 0, 1);
                SetViewSize(float.Lerp(startSize, size, share));
                SetPanPosition(Vector2.Lerp(startPan, endPan, share));
            },
            SettleSeconds, EaseType.EaseOutQuint, tag: "cameraAnimation");
    }

    public void OnPinchStart(Vector2 first, Vector2 second)
    {
        // These fingers hold the page in another place than the last ones, even if they are only let at it later.
        _pinch = null;
        if (!CanPinch)
            return;
        if (!IsPinchTaken)
            _pinch = Hold(first, second);
        foreach (var handler in PinchHandlers)
            handler.OnPinchStart(first, second);
    }

    public void OnPinchUpdate(Vector2 first, Vector2 second)
    {
        if (!CanPinch)
            return;
        if (!IsPinchTaken)
        {
            // What had the fingers to itself may have been taken off the page meanwhile.
            var (zoom, pan) = (_pinch ??= Hold(first, second)).Follow(first, second);
            SetZoomFactor(zoom);
            SetPanPosition(pan);
        }

        foreach (var handler in PinchHandlers)
            handler.OnPinchUpdate(first, second);
    }

    public void OnPinchEnd(Vector2 first, Vector2 second)
    {
        if (!CanPinch)
            return;
        if (IsPinchTaken && _pinch == null)
            NoteChange();
        else
            Settle();
        _pinch = null;
        foreach (var handler in PinchHandlers)
            handler.OnPinchEnd(first, second);
    }

    /// <summary>Something on the page has both fingers to itself, and the view stands still.</summary>
    protected virtual bool IsPinchTaken => false;
    protected virtual IEnumerable<ISurfaceInputHandler> PinchHandlers => Handlers;

    protected virtual void OnZoomed() { }

    protected virtual void FrameCameras()
    {
        if (PageMargins != default)
        {
            var screen = App.Current.Get<Screen>().Size;
            var room = screen - new Vector2(PageMargins.X + PageMargins.Z, PageMargins.Y + PageMargins.W);
            var unitsPerPixel = MathF.Max(SurfaceBaseWidth / room.X, SurfaceBaseHeight / room.Y);
            MainCamera.Size = screen.Y / 2 * unitsPerPixel * MinZoomFactor;
        }
        else if (!SkipMainCameraAlign)
        {
            AlignMainCamera();
            SetViewSize(MainCamera.Size * StartingCameraViewScale);
        }

        _baseZoomSize = _zoomedSize = MainCamera.Size;
        if (Window is { } window)
        {
            _baseZoomSize = MathF.Min(Size.X / window.Width, Size.Y / window.Height) * Screen.Height / 2;
            SetViewSize(_baseZoomSize);
        }
    }

    /// <summary>In a window of another shape the view stays as close as it was, and at its place.</summary>
    protected void FrameCamerasAnew()
    {
        var (zoom, pan) = (_baseZoomSize / _zoomedSize, GetPanPosition());
        // A screen that places the camera itself may have given it a new size for the whole page.
        if (MainCamera.Size == _zoomedSize)
            ResetZoom();
        FrameCameras();
        SetZoomFactor(zoom);
        SetPanPosition(pan);
    }

    /// <summary>Brings the view back to where a child finds its way.</summary>
    private void Settle()
    {
        var (now, (zoom, pan)) = (GetZoomFactor(), FindSettledView());
        if (now < MinZoomFactor)
            LogZoom(now);
        if (zoom != now)
            _settlingZoom = TweenZoom(zoom);
        if (pan != GetPanPosition())
            _settlingPan = TweenPan(pan);
    }

    /// <summary>The nearest view within the limits: the closer, the farther it may be from the middle.</summary>
    private (float Zoom, Vector2 Pan) FindSettledView()
    {
        var zoom = GetZoomFactor();
        if (zoom < MinZoomFactor)
            return (MinZoomFactor, Vector2.Zero);
        zoom = MathF.Min(zoom, MaxZoomFactor);
        var closeness = MaxZoomFactor > MinZoomFactor ? (zoom - MinZoomFactor) / (MaxZoomFactor - MinZoomFactor) : 0;
        var reach = Size * new Vector2(PanLimitX, PanLimitY) * Easing.Ease(EaseType.EaseOutCirc, 0, 1, closeness);
        return (zoom, Vector2.Clamp(GetPanPosition(), -reach, reach));
    }

    private KivTween.Set TweenZoom(float zoom, string? tag = null, Action? end = null)
    {
        var start = GetZoomFactor();
        return Tween.StepFunction(
            progress => SetZoomFactor(float.Lerp(start, zoom, Math.Clamp(progress, 0, 1))), SettleSeconds,
            EaseType.EaseOutQuint, end, tag: tag);
    }

    private KivTween.Set TweenPan(Vector2 pan)
    {
        var start = GetPanPosition();
        return Tween.StepFunction(
            progress => SetPanPosition(Vector2.Lerp(start, pan, Math.Clamp(progress, 0, 1))),
            SettleSeconds, EaseType.EaseOutQuint);
    }

    private void SetViewSize(float size)
    {
        if (Window != null)
            size = MathF.Min(size, _baseZoomSize);
        foreach (var camera in Viewers)
            camera.Size = size;
        _zoomedSize = size;
        if (Window != null)
            SetPanPosition(GetPanPosition());
        OnZoomed();
    }

    private Pinch Hold(Vector2 first, Vector2 second)
    {
        // A page that still springs back would slip away from the fingers.
        _settlingZoom?.Kill();
        _settlingPan?.Kill();
        return new(first, second, GetZoomFactor(), GetPanPosition(), CalculateScreenToWorldMatrix(MainCamera));
    }

    private void LogZoom(float zoom) => Log.Message($"Pinch End: {zoom} , {MinZoomFactor}");

    /// <summary>Two fingers that hold on to the page, as it was shown when they touched it.</summary>
    private readonly struct Pinch(Vector2 first, Vector2 second, float zoom, Vector2 pan, Matrix4x4 screenToWorld)
    {
        private readonly float _spread = MathF.Max(Vector2.Distance(first, second), 1);
        private readonly Vector2 _middle = (first + second) / 2;

        /// <summary>The spot that was between the fingers stays there.</summary>
        public (float Zoom, Vector2 Pan) Follow(Vector2 newFirst, Vector2 newSecond)
        {
            var ratio = MathF.Max(Vector2.Distance(newFirst, newSecond), 1) / _spread;
            var (held, reached) =
                (ConvertScreenToWorld(screenToWorld, _middle), ConvertScreenToWorld(screenToWorld, (newFirst + newSecond) / 2));
            return (zoom * ratio, held - (reached - pan) / ratio);
        }
    }
}
