namespace Pelmora.World.Furniture;

/// <summary>
/// Scenery of keys or tiles that lie side by side: each child of the node answers a tap with a note of its own, and moves. One
/// collider reaches over all of them.
/// </summary>
public sealed class TunedKeys : Touchable
{
    private const float Seconds = 0.5f;

    private Vector3[] _places = [];

    /// <summary>How far a key springs up. One that is thick enough is pressed down instead, by a height below 0.</summary>
    public float Height { get; set; } = 0.2f;

    /// <summary>Has a clip for each key, from low to high.</summary>
    public SoundId Notes { get; set; } = "World_Keys";

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        base.Activate(position, hitPoint, type);
        var place = Node.ToLocal(hitPoint);
        var number = Enumerable.Range(0, _places.Length).MinBy(key => Vector3.DistanceSquared(_places[key], place));
        var (key, rest) = (Node.Children[number], _places[number]);
        Managers.SoundManager.PlaySound(Notes, number, position: key.Position);
        // There, back a little beyond its place, and to rest.
        Tween.StepFunction(
            share => key.LocalPosition = rest + Vector3.UnitY * (Height * MathF.Sin(share * MathF.Tau) * (1 - share)),
            Seconds, EaseType.Linear);
    }

    protected override void OnStart()
    {
        base.OnStart();
        _places = [.. Node.Children.Select(key => key.LocalPosition)];
    }
}
