using Pelmora.Engine.Drawing;

namespace Pelmora.World.Furniture;

/// <summary>
/// Scenery of keys or tiles that lie side by side: each child of the node answers a tap with a note of its own, lights up and
/// moves. While nobody plays, one after the other glimmers. One collider reaches over all of them.
/// </summary>
public sealed class TunedKeys : Touchable
{
    private const float GlimmerSeconds = 1.2f;
    private const float SecondsUntilGlimmer = 4;

    private TunedKey[] _keys = [];
    private (Drawable Lamp, Color Color)[] _lamps = [];
    private TunedKey? _played;
    private float _secondsAlone;

    /// <summary>How far a key springs up. One that is thick enough is pressed down instead, by a height below 0.</summary>
    public float Height { get; set; } = 0.2f;

    /// <summary>Has a clip for each key, from low to high.</summary>
    public SoundId Notes { get; set; } = "World_Keys";

    /// <summary>A lit key is paler there, like a lamp. By day that looks washed out, and it is deeper instead.</summary>
    public bool IsInDark { get; set; }

    /// <summary>They take the colour of the key that sounds.</summary>
    public List<Drawable> Lamps { get; set; } = [];

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        base.Activate(position, hitPoint, type);
        var place = Node.ToLocal(hitPoint);
        var number = Enumerable.Range(0, _keys.Length).MinBy(key => Vector3.DistanceSquared(_keys[key].Place, place));
        _played = _keys[number];
        _played.Strike();
        _secondsAlone = 0;
        var inWorld = Node.ToWorld(_played.Place);
        Managers.SoundManager.PlaySound(Notes, number, position: inWorld);
        if (EnvironmentMap.Current is { KeyNotePrefab: { } note } map)
            note.Spawn(map.Node, map.Node.ToLocal(inWorld)).Get<Particles>().Dye(_played.Hue);
    }

    protected override void OnStart()
    {
        base.OnStart();
        var glow = EnvironmentMap.Current?.KeyGlowPrefab;
        _keys = [.. Node.Children.ToArray().Select(key => new TunedKey(key, Height, IsInDark, glow))];
        _lamps = [.. Lamps.Select(lamp => (lamp, lamp.Color))];
    }

    protected override void Update()
    {
        _secondsAlone += Clock.DeltaSeconds;
        var turns = MathF.Max(_secondsAlone - SecondsUntilGlimmer, 0) / GlimmerSeconds % _keys.Length;
        for (var i = 0; i < _keys.Length; i++)
            _keys[i].Step(Clock.DeltaSeconds, glimmer: (int)turns == i ? MathF.Min(MathF.Sin(turns % 1 * MathF.PI) * 2, 1) : 0);

        if (_played == null)
            return;
        foreach (var (lamp, color) in _lamps)
            lamp.Color = Color.Lerp(color, _played.Hue * Grey(color.ToHsv().Value * 1.4f), _played.Light);
    }

    private static Color Grey(float light) => new(light, light, light);
}
