namespace Pelmora.World.Furniture;

/// <summary>
/// Scenery of keys or tiles that lie side by side: each child of the node answers a tap with a note of its own, lights up and
/// moves. One collider reaches over all of them.
/// </summary>
public sealed class TunedKeys : Touchable
{
    private const float Seconds = 0.5f;

    /// <summary>How much light a tap gives to a key.</summary>
    private const float Light = 1.45f;

    private Vector3[] _places = [];
    private Color[] _colors = [];

    /// <summary>How far a key springs up. One that is thick enough is pressed down instead, by a height below 0.</summary>
    public float Height { get; set; } = 0.2f;

    /// <summary>Has a clip for each key, from low to high.</summary>
    public SoundId Notes { get; set; } = "World_Keys";

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        base.Activate(position, hitPoint, type);
        var place = Node.ToLocal(hitPoint);
        var number = Enumerable.Range(0, _places.Length).MinBy(key => Vector3.DistanceSquared(_places[key], place));
        var (key, rest, color) = (Node.Children[number], _places[number], _colors[number]);
        Managers.SoundManager.PlaySound(Notes, number, position: key.Position);

        var model = key.Get<Model>();
        var (hue, saturation, _) = (color * model.Materials[0].GetColor("_Color")).ToHsv();
        // More light alone would make a pale key white.
        var strong = Color.FromHsv(hue, MathF.Sqrt(saturation), 1);
        var lit = color * Color.Lerp(Color.White, strong, 0.5f) * new Color(Light, Light, Light);
        Tween.StepFunction(
            share =>
            {
                // There and back, and once more a little. Beyond its place a tile would sink into the ground.
                key.LocalPosition = rest + Vector3.UnitY * (Height * MathF.Abs(MathF.Sin(share * MathF.Tau)) * (1 - share));
                model.Color = Color.Lerp(lit, color, share * share);
            },
            Seconds, EaseType.Linear);
        if (EnvironmentMap.Current is { KeyNotePrefab: { } note } map)
            note.Spawn(map.Node, map.Node.ToLocal(Node.ToWorld(rest))).Get<Particles>().Dye(strong);
    }

    protected override void OnStart()
    {
        base.OnStart();
        _places = [.. Node.Children.Select(key => key.LocalPosition)];
        _colors = [.. Node.Children.Select(key => key.Get<Model>().Color)];
    }
}
