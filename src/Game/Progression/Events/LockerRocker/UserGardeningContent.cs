using Pelmora.GardenAr.Garden;
using Stage = Pelmora.Save.GardeningPlantData.GardeningPlantGrowthStage;

namespace Pelmora.Progression.Events.LockerRocker;

/// <summary>A plant in its pot.</summary>
public sealed class UserGardeningContent : UserContent
{
    public IReadOnlyList<GardeningPot> Pots { get; set; } = [];

    public void Setup()
    {
        if (SaveUtil.Plants.GetPlants().Find(plant => plant.Id == MadeId) is not { } plant)
            return;
        // In here nobody could ever lift the cover, so whoever opens the locker has uncovered it.
        if (plant.Growth == Stage.GrownCovered)
        {
            plant.Growth = Stage.Grown;
            SaveUtil.Plants.SavePlant(plant);
            Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Plants, force: false);
        }

        foreach (var pot in Pots)
        {
            pot.SetPlant(plant, doesGrow: false);
            // Here it is only looked at, and nobody waits for it.
            pot.SproutTimer?.IsSwitchedOn = false;
            pot.Node.SetLayerOfAll(Layers.Number("UI"));
        }
    }
}
