using Pelmora.GardenAr.Garden;

namespace Pelmora.Progression.Events.LockerRocker;

/// <summary>A plant in its pot.</summary>
public sealed class UserGardeningContent : UserContent
{
    public IReadOnlyList<GardeningPot> Pots { get; set; } = [];

    public void Setup()
    {
        if (SaveUtil.Plants.GetPlants().Find(plant => plant.Id == MadeId) is not { } plant)
            return;
        foreach (var pot in Pots)
        {
            pot.SetPlant(plant, doesGrow: false);
            // Here it is only looked at, and nobody waits for it.
            pot.SproutTimer?.IsSwitchedOn = false;
            pot.Node.SetLayerOfAll(Layers.Number("UI"));
        }
    }
}
