namespace Pelmora.Guidance;

/// <summary>
/// A hand over the world. It points at a place that is in view, and from the edge of the screen towards one that is not.
/// There it has an arrow, and whoever touches either is taken a screenful that way.
/// </summary>
public sealed class PointerDialog : DialogController, IWorldPointer
{
    private const string DialogName = "PointerDialog";
    private const float DownDegrees = 270;
    private const float UpDegrees = 90;
    private const float AppearSeconds = 0.35f;
    private const float PopSoundSeconds = 0.24f;

    /// <summary>Higher up, there is no room for the large hand above its tip.</summary>
    private const float TipFromTop = 338;

    /// <summary>So far the finger tip keeps from the edge, which the arrow of the small hand just does not touch.</summary>
    private const float TipFromEdge = 90;

    /// <summary>Points all over the small hand, from arrow to chest, as seen from the tip while it points to the right.</summary>
    private static readonly Vector2[] Shape =
    [
        new(80, 0), new(10, 60), new(10, -80), new(-65, 60), new(-65, -10), new(-65, -80), new(-140, 60), new(-140, -80),
        new(-195, -10),
    ];

    /// <summary>It goes so far along the edge, in shares of the screen, where it would lie over a button or a toy.</summary>
    private static readonly float[] Sidesteps = [0, -0.12f, 0.12f, -0.24f, 0.24f];

    /// <summary>At the sides, in shares of the screen's height: below the pictures of the signs, and above most faces.</summary>
    private const float HeightAtSides = 0.45f;

    /// <summary>At the top, in shares of the width: there is sky between the meter and the buttons.</summary>
    private const float GapAtTop = 0.755f;

    /// <summary>Whoever plays where the small hand comes would be taken away in the middle of it.</summary>
    private const float SecondsAfterTouch = 2;

    /// <summary>A chest is not what the child is doing, unless it follows the hand.</summary>
    private const float SecondsUntilChest = 20;

    private readonly DampenedAngle _turn = new(smoothTime: 0.05f);
    private Vector3? _targetPosition;
    private FrameTask? _pointCoroutine;
    private Camera? _camera;
    private bool _initialized;
    private float _secondsAtRest = SecondsAfterTouch;
    private bool _isChildPlaying;
    private bool _isFollowed;
    private float _sidestep;
    private string _source = "";

    /// <summary>Stands where the finger tip is, and points to the right while it is not turned.</summary>
    public required Node Pointer { get; set; }

    /// <summary>The large hand, for a target that is in view.</summary>
    public required Node Here { get; set; }

    /// <summary>The small one with an arrow, for a target that is not.</summary>
    public required Node Onward { get; set; }

    /// <summary>Tells what the small hand leads to, when it is a chest.</summary>
    public required Node Chest { get; set; }

    /// <summary>How far beside its target the large hand points, in the world.</summary>
    public float Offset { get; set; }

    /// <summary>The size of the hand while it appears.</summary>
    public Curve AnimationCurve { get; set; } = Curve.Linear;

    /// <summary>It leads to a chest, and the child has not taken it up.</summary>
    private bool IsOnlyOffer => Chest.IsSwitchedOn && !_isFollowed;

    /// <summary>There is nothing to point at outside the world, nor where the pets have their homes.</summary>
    public static bool InValidLocation => WorldEnvironment.S_World_Environment != null && !IsLoaded("WorldNeighborhood");

    /// <summary>In degrees from 0 to 360, against the clock from the right.</summary>
    public static float GetAngleFromVectorFloat(Vector2 direction) =>
        direction.Length() <= 0.00001f ? 0 : Angles.Full(float.RadiansToDegrees(MathF.Atan2(direction.Y, direction.X)));

    /// <param name="source">who wants it, such as "quest" or "chest"; nobody else can close it</param>
    public void Setup(Vector3 position, string source) => Aim(position, source);

    /// <summary>Points at where something is now; it is not followed when it moves.</summary>
    public void Setup(Node? target, string source) => Aim(target?.Position, source);

    public void SetPointerVisibility(bool isVisible) => Pointer.IsSwitchedOn = isVisible;

    public void GoOnward()
    {
        _isFollowed = true;
        if (_targetPosition is { } target)
            WorldEnvironment.S_World_Environment?.GoTowards(target);
    }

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

    private static bool IsLoaded(string scene)
    {
        var scenes = SceneTree.Current.Scenes;
        for (var i = 0; i < scenes.Count; i++)
        {
            if (scenes[i].Name == scene)
                return true;
        }

        return false;
    }

    private void HandleArrival(string from, string destination)
    {
        if (!destination.Contains("world", StringComparison.OrdinalIgnoreCase)
            || destination.Contains("neighborhood", StringComparison.OrdinalIgnoreCase))
            Remove();
    }

    private void Aim(Vector3? position, string source)
    {
        (_targetPosition, _source) = (position, source);
        Chest.IsSwitchedOn = source == ChestBehavior.PointerSource;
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
            WatchChild();
            PointAt(target, _camera);
            yield return Step.NextFrame;
        }

        Remove();
    }

    private void WatchChild()
    {
        var isBusy = OnboardingManager.IsChildBusy;
        if (isBusy && _secondsAtRest > 0)
            _isFollowed = false;
        _secondsAtRest = isBusy ? 0 : _secondsAtRest + Clock.DeltaSeconds;
        // The finger may be on this very hand, which stays until it has been let go.
        if (!isBusy)
            _isChildPlaying = _secondsAtRest < (IsOnlyOffer ? SecondsUntilChest : SecondsAfterTouch);
    }

    private void PointAt(Vector3 target, Camera camera)
    {
        var size = App.Current.Get<Screen>().Size;
        var goal = new Goal(See(camera, target), WayToDistrict(camera.Node.Position, target));
        var place = Beside(camera, target, size);
        var isInView = Vector2.GreaterThanAll(goal.Seen, Vector2.Zero) && Vector2.LessThanAll(goal.Seen, size)
            && !IsButton(place);
        if (!isInView)
            place = goal.EdgeOf(size);
        var isShown = isInView || !_isChildPlaying;
        if (!isInView && place.Y < size.Y - TipFromEdge)
        {
            var along = place.Y > TipFromEdge ? Vector2.UnitY : Vector2.UnitX;
            // A button may come later than the hand.
            if (isShown && (!Onward.IsSwitchedOn || LiesOverButton(place + along * size * _sidestep, goal)))
                _sidestep = Sidesteps.MinBy(step => CountHidden(camera, place + along * size * step, goal));
            place += along * size * _sidestep;
        }

        if (Node.FindInParents<Canvas>()?.PointOn(Pointer.Parent!, place) is not { } onCanvas)
            return;
        Pointer.LocalPosition = new(onCanvas, 0);
        (Here.IsSwitchedOn, Onward.IsSwitchedOn) = (isInView, isShown && !isInView);
        SetShownPlace(isInView ? target : null);
        (_turn.CurrentValue, _turn.Velocity) = (Pointer.LocalAngles.Z, 0);
        Pointer.LocalAngles = new(0, 0, _turn.Update(
            !isInView ? goal.DegreesFrom(place) : place.Y > goal.Seen.Y ? DownDegrees : UpDegrees));
        Chest.LocalAngles = -Pointer.LocalAngles;
    }

    // Another hand may take its turn meanwhile.
    private void SetShownPlace(Vector3? place)
    {
        if (Pointer.IsSwitchedOn)
            WorldEnvironment.S_World_Environment?.ShownPlace = place;
    }

    /// <summary>How much it takes away from the child there. Any button counts more than all toys.</summary>
    private int CountHidden(Camera camera, Vector2 tip, Goal goal)
    {
        var hidden = LiesOverButton(tip, goal) ? Shape.Length + 1 : 0;
        for (var i = 0; i < Shape.Length; i++)
            hidden += IsToy(camera, PlaceOf(Shape[i], tip, goal)) ? 1 : 0;
        return hidden;
    }

    private bool LiesOverButton(Vector2 tip, Goal goal)
    {
        for (var i = 0; i < Shape.Length; i++)
        {
            if (IsButton(PlaceOf(Shape[i], tip, goal)))
                return true;
        }

        return false;
    }

    private bool IsButton(Vector2 place) =>
        App.Current.Get<Canvases>().Find(place, except: Node)?.Node.FindInParents<Canvas>() is { StandsInWorld: false };

    private static Vector2 PlaceOf(Vector2 point, Vector2 tip, Goal goal) =>
        tip + Vector2.Transform(point, Matrix3x2.CreateRotation(float.DegreesToRadians(goal.DegreesFrom(tip))));

    /// <summary>Scenery that only answers is no loss.</summary>
    private static bool IsToy(Camera camera, Vector2 place) =>
        PhysicsWorld.Current.Ray(camera.ScreenRay(place), layers: MapLayers.Touchables)?.Collider.Node.FindInParents<Touchable>()
            is not (null or Jiggling or Splashing);

    /// <summary>Other districts lie above or below, and are reached from everywhere.</summary>
    private static float? WayToDistrict(Vector3 eye, Vector3 target) =>
        WorldEnvironment.S_World_Environment is not { } world || world.DistrictAt(eye) == world.DistrictAt(target) ? null
        : target.Y < eye.Y ? DownDegrees
        : UpDegrees;

    /// <summary>Above it, or below where there is no room.</summary>
    private Vector2 Beside(Camera camera, Vector3 target, Vector2 size)
    {
        var above = See(camera, target + Offset * Vector3.UnitY);
        var place = above.Y < size.Y - TipFromTop ? above : See(camera, target - Offset * Vector3.UnitY);
        return place with { X = KeepBetweenSides(place.X, size) };
    }

    private static Vector2 See(Camera camera, Vector3 place) =>
        camera.WorldToScreen(place with { Z = MathF.Max(place.Z, camera.Node.Position.Z + camera.Near) }).AsVector2();

    private static float KeepBetweenSides(float x, Vector2 size) => Math.Clamp(x, TipFromEdge, size.X - TipFromEdge);

    /// <param name="Seen">its place on the screen, or beyond</param>
    /// <param name="WayToDistrict">none when it is in the same</param>
    private readonly record struct Goal(Vector2 Seen, float? WayToDistrict)
    {
        public float DegreesFrom(Vector2 place) => WayToDistrict ?? GetAngleFromVectorFloat(Seen - place);

        public Vector2 EdgeOf(Vector2 size) => WayToDistrict switch
        {
            UpDegrees => new(size.X * GapAtTop, size.Y - TipFromEdge),
            DownDegrees => new(size.X / 2, TipFromEdge),
            _ => new(KeepBetweenSides(Seen.X, size),
                Seen.Y < 0 && Seen.X > 0 && Seen.X < size.X ? TipFromEdge : size.Y * HeightAtSides),
        };
    }
}
