using Pelmora.Engine.Drawing;

namespace Pelmora.World.Furniture;

/// <summary>
/// Scenery of keys or tiles that lie side by side: each child of the node answers a tap with a note of its own, lights up and
/// moves, and so does each that a finger strokes over. The pets around dance to it. While nobody plays, one after the other
/// glimmers. One collider reaches over all of them.
/// </summary>
public sealed class TunedKeys : Touchable
{
    private const float GlimmerSeconds = 0.6f;
    private const float SecondsUntilGlimmer = 4;

    /// <summary>A quick finger passes a whole key between two frames.</summary>
    private const int PlacesInFrame = 4;

    private const float DanceSeconds = 2;
    private const float DanceSecondsOnFloor = 4;
    private const float DanceReach = 7;

    /// <summary>A pet takes a moment for each new dance, and a melody of quick notes would never let it begin.</summary>
    private const float SecondsBetweenDances = 1;

    /// <summary>Other floors lie far above and below.</summary>
    private const float HeightOfStep = 2;

    private static readonly string[] Dances = [AnimNames.PET_Bounce, AnimNames.PET_Twist];

    private TunedKey[] _keys = [];
    private (Drawable Lamp, Color Color)[] _lamps = [];
    private BoxCollider _reach = null!;
    private TunedKey? _played;
    private float _secondsAlone;
    private double _nextDanceTime;
    private bool _isStroked;
    private TunedKey? _underFinger;
    private Character? _dancer;
    private TunedKey? _underDancer;

    /// <summary>How far a key springs up. One that is thick enough is pressed down instead, by a height below 0.</summary>
    public float Height { get; set; } = 0.2f;

    /// <summary>Has a clip for each key, from low to high.</summary>
    public SoundId Notes { get; set; } = "World_Keys";

    /// <summary>A lit key shines more there, like a lamp.</summary>
    public bool IsInDark { get; set; }

    /// <summary>They do not touch: a lit one shines on the ground around it, and else on its neighbours.</summary>
    public bool AreApart { get; set; }

    /// <summary>They are broad enough to dance on: a pet comes running when they are played.</summary>
    public bool IsDanceFloor { get; set; }

    /// <summary>They take the colour of the key that sounds.</summary>
    public List<Drawable> Lamps { get; set; } = [];

    public override bool AnswersStrokes => true;

    private static List<TunedKeys> Rows => App.Current.Get<List<TunedKeys>>();

    /// <summary>Whether somebody who stands there hides keys.</summary>
    public static bool AreHiddenFrom(Vector3 place, float halfWidth)
    {
        foreach (var row in Rows)
        {
            var (least, most) = (row._reach.Bounds.Min, row._reach.Bounds.Max);
            if (place.X > least.X - halfWidth && place.X < most.X + halfWidth && place.Z < most.Z
                && MathF.Abs(place.Y - most.Y) < HeightOfStep)
                return true;
        }

        return false;
    }

    /// <summary>Whether some stand in the middle of the view, and invite to play.</summary>
    public static bool AreBefore(Camera camera)
    {
        foreach (var row in Rows)
        {
            var seen = camera.WorldToViewport(row._reach.Bounds.Center);
            if (seen is { X: > 0.25f and < 0.75f, Y: > 0 and < 1 })
                return true;
        }

        return false;
    }

    /// <summary>A short stroke counts as a tap too, and has already been heard.</summary>
    public override void Tap(Vector2 position, Vector3 hitPoint)
    {
        if (!_isStroked)
            base.Tap(position, hitPoint);
    }

    public override void StartDrag(Vector2 position)
    {
        (_isStroked, _underFinger) = (true, null);
        Stroke(position);
    }

    public override void Drag(Vector2 position, Vector2 delta)
    {
        for (var left = PlacesInFrame - 1; left >= 0; left--)
            Stroke(position - delta * left / PlacesInFrame);
    }

    public override void EndDrag(Vector2 position) => _isStroked = false;

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        base.Activate(position, hitPoint, type);
        _played = KeyAt(hitPoint);
        _played.Strike();
        var inWorld = Node.ToWorld(_played.Place);
        Managers.SoundManager.PlaySound(Notes, Array.IndexOf(_keys, _played), position: inWorld);
        if (EnvironmentMap.Current is { KeyNotePrefab: { } note } map)
            note.Spawn(map.Node, map.Node.ToLocal(inWorld)).Get<Particles>().Dye(_played.Hue);
        LetPetsDance(_played.Node);
        if (IsDanceFloor && !IsDancerThere())
            CallDancer(_played);
    }

    protected override void OnEnabled()
    {
        _reach = Node.Get<BoxCollider>();
        Rows.Add(this);
    }

    protected override void OnDisabled() => Rows.Remove(this);

    protected override void OnStart()
    {
        base.OnStart();
        var glow = EnvironmentMap.Current?.KeyGlowPrefab;
        _keys = [.. Node.Children.ToArray().Select(key => new TunedKey(key, Height, IsInDark, AreApart, glow))];
        _lamps = [.. Lamps.Select(lamp => (lamp, lamp.Color))];
    }

    protected override void Update()
    {
        if (Camera.Main is not { } camera)
            return;
        var eye = camera.Node.Position;
        // Whatever the child does, a light elsewhere would only distract from it.
        _secondsAlone = OnboardingManager.IsChildBusy || !IsNearest(eye) ? 0 : _secondsAlone + Clock.DeltaSeconds;
        var turns = MathF.Max(_secondsAlone - SecondsUntilGlimmer, 0) / GlimmerSeconds % _keys.Length;
        for (var i = 0; i < _keys.Length; i++)
        {
            var glimmer = (int)turns == i ? MathF.Min(MathF.Sin(turns % 1 * MathF.PI) * 2, 1) : 0;
            _keys[i].Step(Clock.DeltaSeconds, glimmer, Node.ToLocal(eye));
        }

        LightUnderDancer();
        if (_played == null)
            return;
        foreach (var (lamp, color) in _lamps)
            lamp.Color = Color.Lerp(color, _played.Hue * Grey(color.ToHsv().Value * 1.4f), _played.Light);
    }

    private void LetPetsDance(Node source)
    {
        if (Clock.Seconds < _nextDanceTime)
            return;
        _nextDanceTime = Clock.Seconds + SecondsBetweenDances;
        foreach (var pet in SceneTree.Current.FindAll<Character>())
        {
            // Who just walks past the dancer would stop inside it.
            if (pet != _dancer && _dancer.Exists()
                && Vector3.Distance(pet.Node.Position, _dancer.Node.Position) < Staging.Spacing)
                continue;
            var dance = MakeDance(source);
            dance.Target = pet;
            Signal.Send(SignalType.TriggerReaction, dance);
        }
    }

    private ReactInfo MakeDance(Node? source) => new()
    {
        Source = source,
        FaceForward = true,
        Range = DanceReach,
        WaitOverride = IsDanceFloor ? DanceSecondsOnFloor : DanceSeconds,
        RandomReactAnims = Dances,
    };

    /// <summary>In the back row, where a pet hides no other tile.</summary>
    private bool IsAtBack(TunedKey key) => key.Place.Z > _keys.Average(other => other.Place.Z);

    private bool IsDancerThere() => _dancer is { IsDestroyed: false, IsFree: true }
        && (_dancer.IsAttracted || KeyBelow(_dancer) is { } key && IsAtBack(key));

    private void CallDancer(TunedKey played)
    {
        var stage = _keys.Where(key => key != played && IsAtBack(key))
            .MinBy(key => (IsCrowded(key), MathF.Abs(key.Place.X - played.Place.X)))!;
        _dancer = WorldEnvironment.S_World_Environment?.WorldPetDirector.CallDancer(
            stage.Node.Position with { Y = Node.Position.Y }, MakeDance(null));
    }

    /// <summary>Who dances needs a free tile on either side.</summary>
    private static bool IsCrowded(TunedKey key) => SceneTree.Current.FindAll<Character>()
        .Any(pet => Vector3.Distance(pet.Node.Position, key.Node.Position) < Staging.Spacing * 1.6f);

    private void LightUnderDancer()
    {
        var below = _dancer is { IsDestroyed: false, IsDragging: false } ? KeyBelow(_dancer) : null;
        if (below != null && below != _underDancer)
            below.Strike();
        _underDancer = below;
    }

    private TunedKey? KeyBelow(Character pet)
    {
        var (place, bounds) = (pet.Node.Position, _reach.Bounds);
        return place.X > bounds.Min.X && place.X < bounds.Max.X && place.Z > bounds.Min.Z && place.Z < bounds.Max.Z
            && MathF.Abs(place.Y - bounds.Max.Y) < HeightOfStep
                ? KeyAt(place)
                : null;
    }

    private TunedKey KeyAt(Vector3 place)
    {
        var here = Node.ToLocal(place);
        return _keys.MinBy(key => Vector3.DistanceSquared(key.Place, here))!;
    }

    private void Stroke(Vector2 position)
    {
        if (EnvironmentMap.Current is not { } map)
            return;
        var hit = PhysicsWorld.Current.Ray(map.EnvCam.ScreenRay(position), layers: MapLayers.Touchables);
        var key = hit?.Collider.Node == Node ? KeyAt(hit.Value.Point) : null;
        if (key != null && key != _underFinger)
            Activate(position, hit!.Value.Point, ActivateType.Swipe);
        _underFinger = key;
    }

    /// <summary>Of several rows in view only one invites.</summary>
    private bool IsNearest(Vector3 eye)
    {
        foreach (var row in Rows)
        {
            if (MathF.Abs(row.Node.Position.X - eye.X) < MathF.Abs(Node.Position.X - eye.X))
                return false;
        }

        return true;
    }

    private static Color Grey(float light) => new(light, light, light);
}
