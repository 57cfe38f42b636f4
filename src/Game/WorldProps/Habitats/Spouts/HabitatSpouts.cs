/*
 * Shares a row of spouts among pets and keeps them from running together. OnStart makes the group
 * known to each spout, which calls TurnOnSpout before it starts and GetJumpOffTarget when its pet
 * leaves. Engage picks a spout for the pet, and Disengage waits until the spouts have answered.
 */
namespace Pelmora.WorldProps.Habitats.Spouts;

/// <summary>Spouts of which only one runs at a time. Pets come to the group, and it finds them a free one.</summary>
public sealed class HabitatSpouts : EnvObject
{
    private const float FarthestSpout = 100;

    public IReadOnlyList<HabitatSpout> Spouts { get; set; } = [];

    public bool IsFull => Spouts.All(spout => spout.IsOccupied);
    public override bool Engageable => !IsFull;

    /// <summary>
    /// Spouts that are still rising are turned off too, since IsSpouting covers them.
    /// </summary>
    public void TurnOnSpout(HabitatSpout starting)
    {
        foreach (var spout in Spouts.Where(spout => spout != starting && spout.IsSpouting))
            spout.TurnOff(hopOff: false, null);
    }

    public Vector3 GetJumpOffTarget(EnvObject? pet) =>
        pet != null && Initialized ? Map.PickDropTarget(pet, Node.Position, 2) : Node.Position;

    /// <summary>
    /// A pet that already has a spout keeps it. Otherwise it gets the nearest free one closer than
    /// 100, and if there is none, no spout is set.
    /// </summary>
    public override void Engage(Character character, bool immediate)
    {
        base.Engage(character, immediate);
        (Spouts.FirstOrDefault(spout => spout.OccupyingPet == character)
            ?? NearestFreeSpout(character.Node.Position))?.SetCharacter(character, immediate);
    }

    public override void Disengage(Character character, bool immediate, Action? endAction = null)
    {
        // With three spouts the count starts at 3. The two without the pet answer at once, and the
        // third brings it to 0 when the pet is off, which finishes the disengaging once.
        var waiting = Spouts.Count;
        foreach (var spout in Spouts)
        {
            spout.RemoveCharacter(character, immediate, () =>
            {
                if (--waiting > 0)
                    return;
                FinishDisengage(character, immediate, endAction);
                Log.Message("All Done!");
            });
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var spout in Spouts)
            spout.SetControl(this);
    }

    // One onto which a toy is still hopping is taken too.
    private HabitatSpout? NearestFreeSpout(Vector3 place) => Spouts
        .Where(spout => !spout.IsOccupied && spout.Intercept is not { IsFull: true }
            && Vector3.Distance(spout.Node.Position, place) < FarthestSpout)
        .MinBy(spout => Vector3.Distance(spout.Node.Position, place));
}
