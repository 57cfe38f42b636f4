/*
 * Tints a pearl by chance and announces each drag of it to the clam.
 */
namespace Pelmora.WorldProps.Habitats.Beach;

/// <summary>A pearl of the clam.</summary>
public sealed class HabitatTreasure : EnvObject
{
    public required Drawable TreasureSprite { get; set; }
    public IReadOnlyList<Color> Tints { get; set; } = [];

    /// <summary>Nobody has picked it up yet.</summary>
    public bool IsInChest { get; private set; } = true;

    public override void StartDrag(Vector2 position)
    {
        base.StartDrag(position);
        // Sent while IsInChest is still true at the first drag, because the clam ignores pearls
        // without it.
        Signal.Send(SignalType.HabitatTreasureMoved, this);
        IsInChest = false;
    }

    protected override void OnStart()
    {
        TreasureSprite.TintByChance(Tints);
        base.OnStart();
    }
}
