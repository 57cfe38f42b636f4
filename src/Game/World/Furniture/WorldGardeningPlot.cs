using Stage = Pelmora.Save.GardeningPlantData.GardeningPlantGrowthStage;

namespace Pelmora.World.Furniture;

/// <summary>A bed in the world that shows the plant which the child has planted for it.</summary>
public sealed class WorldGardeningPlot : Component
{
    /// <summary>The plant is saved under this id, so an id that has shipped must never change.</summary>
    public required string Id { get; set; }
    public float Scale { get; set; } = 1;

    /// <summary>The plant grows below it.</summary>
    public required Node TargetTransform { get; set; }

    /// <summary>Shown while nothing grows here.</summary>
    public Node? EmptySign { get; set; }

    protected override void OnStart()
    {
        // The record hands out copies, so the plant itself stays covered until the child looks at it in the greenhouse.
        if (Managers.SaveManager.SaveFile?.Plants.GetPlants()
            .Find(plant => plant.Id == Id) is not { Growth: not Stage.None } data)
            return;

        EmptySign?.IsSwitchedOn = false;
        if (data.Growth == Stage.GrownCovered)
            data.Growth = Stage.Sprout;
        var plant = Managers.PlantBuilder.CreatePlant(data, TargetTransform, includeDirt: false,
            isColliderActive: false, isInPot: true).Node;
        plant.LocalScale *= Scale;
        // From the street it is as small as a toy, and the bed has a shadow of its own.
        foreach (var model in plant.FindAll<Model>())
            (model.IsMinor, model.CastsShadow) = (true, false);
    }
}
