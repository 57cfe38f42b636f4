using Pelmora.GardenAr.Garden;
using Stage = Pelmora.Save.GardeningPlantData.GardeningPlantGrowthStage;

namespace Pelmora.Progression.Events.LockerRocker;

/// <summary>A plant in its pot.</summary>
public sealed class UserGardeningContent : UserContent
{
    public IReadOnlyList<GardeningPot> Pots { get; set; } = [];

    public void Setup()
    {
        if (SaveUtil.Plants.GetPlants().Find(plant => plant.Id == MadeId) is not { } grown)
            return;
        // In here nobody could ever lift its cover, which stays on it in the garden.
        var plant = new GardeningPlantData(grown);
        if (plant.Growth == Stage.GrownCovered)
            plant.Growth = Stage.Grown;
        foreach (var pot in Pots)
        {
            pot.SetPlant(plant, doesGrow: false);
            // Here it is only looked at, and nobody waits for it.
            pot.SproutTimer?.IsSwitchedOn = false;
            pot.Node.SetLayerOfAll(Layers.Number("UI"));
        }
    }
}
