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
    private const float SizeOfInvitation = 0.5f;

    /// <summary>A larger note would lie on the next stone.</summary>
    private const float SizeBesideOthers = 0.75f;
    private const int RoundsWithDancer = 10;
    private const float LeanOfNotes = 0.12f;
    private const float DepthOfNotes = 4.5f;

    /// <summary>Notes would be hidden behind it.</summary>
    private const float RoomBesideDancer = 1.2f;

    /// <summary>A quick finger passes a whole key between two frames.</summary>
    private const int PlacesInFrame = 4;

    private const float DanceReach = 16;

    /// <summary>
    /// A new dance with each note would never come further than its first step. It begins anew before the last one ends, so that
    /// nobody leaves while the child plays.
    /// </summary>
    private const float SecondsBetweenDances = KeyStage.DanceSeconds - 1;

    /// <summary>Other floors lie far above and below.</summary>
    private const float HeightOfStep = 2;

    private static readonly string[] Dances = [AnimNames.PET_Bounce, AnimNames.PET_Cheer];

    private TunedKey[] _keys = [];
    private (Drawable Lamp, Color Color)[] _lamps = [];
    private BoxCollider _reach = null!;
    private KeyStage? _stage;
    private TunedKey? _played;
    private TunedKey? _inviting;
    private float _secondsAlone;
    private double _nextDanceTime;
    private int _noteSide = 1;
    private bool _isStroked;
    private TunedKey? _underFinger;
    private TunedKey? _underDancer;

    /// <summary>How far a key springs up. One that is thick enough is pressed down instead, by a height below 0.</summary>
    public float Height { get; set; } = 0.2f;

    /// <summary>Has a clip for each key, from low to high.</summary>
    public SoundId Notes { get; set; } = "World_Keys";

    /// <summary>A lit key shines more there, like a lamp.</summary>
    public bool IsInDark { get; set; }

    /// <summary>They do not touch: a lit one shines on the ground around it, and else on its neighbours.</summary>
    public bool AreApart { get; set; }

    /// <summary>They take the colour of the key that sounds.</summary>
    public List<Drawable> Lamps { get; set; } = [];

    /// <summary>Only a finger that strokes along the row plays; one that leads up or down pulls the view.</summary>
    public bool AreInOneRow { get; set; }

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

    public override bool AnswersStroke(Vector2 way) => !AreInOneRow || MathF.Abs(way.X) >= MathF.Abs(way.Y);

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
        Managers.SoundManager.PlaySound(Notes, Array.IndexOf(_keys, _played), position: Node.ToWorld(_played.Place));
        SendNote(_played, size: 1);
        _stage?.CallDancer();
        LetPetsDance(_played.Node);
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
        _stage = Node.Find<KeyStage>();
    }

    protected override void Update()
    {
        if (Camera.Main is not { } camera)
            return;
        var eye = camera.Node.Position;
        // Whatever the child does, a light elsewhere would only distract from it.
        _secondsAlone = OnboardingManager.IsChildBusy || !IsNearest(eye) ? 0 : _secondsAlone + Clock.DeltaSeconds;
        Invite(MathF.Max(_secondsAlone - SecondsUntilGlimmer, 0) / GlimmerSeconds, Node.ToLocal(eye));
        FlashBelowDancer();
        if (_played == null)
            return;
        foreach (var (lamp, color) in _lamps)
            lamp.Color = Color.Lerp(color, _played.Hue * Grey(color.ToHsv().Value * 0.7f / _played.Brightness), _played.Light);
    }

    /// <param name="turns">how many keys have glimmered since nobody plays</param>
    private void Invite(float turns, Vector3 eye)
    {
        var inviting = turns > 0 ? _keys[(int)turns % _keys.Length] : null;
        if (inviting != null && inviting != _inviting)
        {
            SendNote(inviting, SizeOfInvitation);
            // Then pets may rest again.
            if (inviting == _keys[0] && turns < _keys.Length * RoundsWithDancer)
                _stage?.CallDancer();
        }

        _inviting = inviting;
        foreach (var key in _keys)
            key.Step(Clock.DeltaSeconds, key == inviting ? MathF.Min(MathF.Sin(turns % 1 * MathF.PI) * 2, 1) : 0, eye);
    }

    private void SendNote(TunedKey key, float size)
    {
        if (EnvironmentMap.Current is not { KeyNotePrefab: { } prefab } map)
            return;
        // They rise towards the middle, and by turns to the left and right of who dances there.
        var place = Node.ToWorld(key.Place);
        place.X = float.Lerp(place.X, _reach.Bounds.Center.X, LeanOfNotes);
        if (size >= 1 && _stage?.Dancer is { } dancer && MathF.Abs(place.X - dancer.Node.Position.X) < RoomBesideDancer)
        {
            _noteSide = -_noteSide;
            place.X = dancer.Node.Position.X + _noteSide * RoomBesideDancer;
        }

        // A note flies behind the pets, but from a key that lies before them all, it would seem to come from another.
        if (AreApart && key.Place.Z < _stage?.Place.Z)
            place.Z -= DepthOfNotes;
        var note = prefab.Spawn<Particles>(map.Node, map.Node.ToLocal(place));
        note.Node.LocalScale = new(AreApart ? size * SizeBesideOthers : size);
        note.Dye(key.Hue);
    }

    private void LetPetsDance(Node source)
    {
        if (Clock.Seconds < _nextDanceTime)
            return;
        _nextDanceTime = Clock.Seconds + SecondsBetweenDances;
        foreach (var pet in SceneTree.Current.FindAll<Character>())
        {
            if (Vector3.Distance(pet.Node.Position, source.Position) > DanceReach || _stage?.Directs(pet) == true)
                continue;
            Signal.Send(SignalType.TriggerReaction, new ReactInfo
            {
                Target = pet,
                FaceForward = true,
                WaitOverride = KeyStage.DanceSeconds,
                RandomReactAnims = Dances,
            });
        }
    }

    /// <summary>Each key that it steps on, and the one below it in time with the dance.</summary>
    private void FlashBelowDancer()
    {
        var dancer = AreApart ? null : _stage?.DancerAmongKeys;
        var below = dancer == null ? null : KeyAt(dancer.Node.Position);
        if (below != null && (below != _underDancer || below.Light <= 0 && dancer!.Brain?.CurrentAction is ReactAction))
            below.Strike();
        _underDancer = below;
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
