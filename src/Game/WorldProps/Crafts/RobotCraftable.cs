using Pelmora.Activities.Lab.Crafting;

namespace Pelmora.WorldProps.Crafts;

/// <summary>The child's robot turns on its feet. One that nobody has built stands still.</summary>
public sealed class RobotCraftable : PlanetCraftable
{
    public required Craftable Craftable { get; set; }

    /// <summary>The parts, the colours and the drawing are there.</summary>
    public void Setup()
    {
        if (Craftable is not { IsInWorld: true, HasSaveData: true })
            Enabled = false;
    }

    protected override void OnCreated() => Craftable.OnSetupComplete = Setup;

    protected override Vector3 Steer(Vector3 current, Vector2 way) => current with { Y = -way.X };
}
