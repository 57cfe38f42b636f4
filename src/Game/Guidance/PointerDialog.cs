namespace Pelmora.Guidance;

/// <summary>
/// A hand over the world. It points down at a place that is in view, and from the edge of the screen towards one that is not.
/// Touches go through it.
/// </summary>
public sealed class PointerDialog : DialogController, IWorldPointer
{
    private const string DialogName = "PointerDialog";
    private const float DownDegrees = 270;
    private const float AppearSeconds = 0.35f;
    private const float PopSoundSeconds = 0.24f;

    /// <summary>The shares of the screen's width and height that the finger tip keeps from the edges.</summary>
    private static readonly Vector2 Margin = new(0.08f, 0.22f);

    private readonly DampenedAngle _turn = new(smoothTime: 0.05f);
    private Vector3? _targetPosition;
    private FrameTask? _pointCoroutine;
    private Camera? _camera;
    private bool _initialized;
    private string _source = "";

    /// <summary>Stands where the finger tip is, and points to the right while it is not turned.</summary>
    public required Node Pointer { get; set; }

    /// <summary>How far above its target the hand aims, in the world.</summary>
    public float Offset { get; set; }

    /// <summary>The size of the hand while it appears.</summary>
    public Curve AnimationCurve { get; set; } = Curve.Linear;

    /// <summary>There is nothing to point at outside the world, nor where the pets have their homes.</summary>
    public static bool InValidLocation =>
        WorldEnvironment.S_World_Environment != null && !WorldEnvironment.SceneLoaded("WorldNeighborhood");

    /// <summary>In degrees from 0 to 360, against the clock from the right.</summary>
    public static float GetAngleFromVectorFloat(Vector2 direction) =>
        direction.Length() <= 0.00001f ? 0 : Angles.Full(float.RadiansToDegrees(MathF.Atan2(direction.Y, direction.X)));

    /// <param name="source">who wants it, such as "quest" or "chest"; nobody else can close it</param>
    public void Setup(Vector3 position, string source) => Aim(position, source);

    /// <summary>Points at where something is now; it is not followed when it moves.</summary>
    public void Setup(Node? target, string source) => Aim(target?.Position, source);

    public void SetPointerVisibility(bool isVisible) => Pointer.IsSwitchedOn = isVisible;

    public void Close(string source)
    {
        if (source == _source)
            Remove();
    }

    protected override void OnCreated() => Listen(SignalType.LocationEnterFinishing, HandleArrival);
    protected override void OnInitialize() => (_camera, _initialized) = (Camera.Main, true);

    protected override void OnEnter()
    {
        Entered();
        if (InValidLocation)
            Run(Appear());
        else
            Remove();
    }

    protected override void OnTerminate() => SetShownPlace(null);

    private static void Remove() => Managers.DialogManager.Remove(DialogName);

    private void HandleArrival(string from, string destination)
    {
        if (!destination.Contains("world", StringComparison.OrdinalIgnoreCase)
            || destination.Contains("neighborhood", StringComparison.OrdinalIgnoreCase))
            Remove();
    }

    private void Aim(Vector3? position, string source)
    {
        (_targetPosition, _source) = (position, source);
        _pointCoroutine?.Stop();
        _pointCoroutine = Run(Point());
    }

    private IEnumerator<Step> Appear()
    {
        Pointer.LocalScale = Vector3.Zero;
        yield return Step.Seconds(0.3f);
        for (var elapsed = 0f; elapsed < AppearSeconds;)
        {
            var before = elapsed;
            elapsed += Clock.DeltaSeconds;
            Pointer.LocalScale = new(AnimationCurve.At(elapsed / AppearSeconds));
            if (before < PopSoundSeconds && elapsed >= PopSoundSeconds)
                Managers.SoundManager.PlaySound("General_Button_Release");
            yield return Step.NextFrame;
        }

        Pointer.LocalScale = Vector3.One;
    }

    private IEnumerator<Step> Point()
    {
        yield return Step.Until(() => _initialized);
        while (InValidLocation)
        {
            if (!_camera.Exists())
                _camera = Camera.Main;
            if (_targetPosition is not { } target || _camera == null)
                yield break;
            PointAt(target, _camera);
            yield return Step.NextFrame;
        }

        Remove();
    }

    private void PointAt(Vector3 target, Camera camera)
    {
        var eye = camera.Node.Position;
        var aim = new Vector3(target.X, target.Y + Offset, MathF.Max(target.Z, eye.Z + camera.Near));
        var (way, seen) = ((aim - eye).AsVector2(), camera.WorldToScreen(aim).AsVector2());
        var size = App.Current.Get<Screen>().Size;
        var (least, most) = (size * Margin, size - size * Margin);
        var isInView = Vector2.GreaterThanAll(seen, least) && Vector2.LessThanAll(seen, most);
        // What is behind the camera comes out on the wrong side of the screen.
        if (!isInView && ((way.X < 0 ? seen.X >= size.X : seen.X < 0) || (way.Y < 0 ? seen.Y >= size.Y : seen.Y < 0)))
            seen = -seen;

        if (Node.FindInParents<Canvas>()?.PointOn(Pointer.Parent!, Vector2.Clamp(seen, least, most)) is not { } onCanvas)
            return;
        Pointer.LocalPosition = new(onCanvas, 0);
        SetShownPlace(target);
        (_turn.CurrentValue, _turn.Velocity) = (Pointer.LocalAngles.Z, 0);
        Pointer.LocalAngles = new(0, 0, _turn.Update(isInView ? DownDegrees : GetAngleFromVectorFloat(way)));
    }

    // Another hand may take its turn meanwhile.
    private void SetShownPlace(Vector3? place)
    {
        if (Pointer.IsSwitchedOn)
            WorldEnvironment.S_World_Environment?.ShownPlace = place;
    }
}
