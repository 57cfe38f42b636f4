using Stage = Pelmora.Save.GardeningPlantData.GardeningPlantGrowthStage;

namespace Pelmora.GardenAr;

/// <summary>Builds the child's plants for every scene that shows one. So far all kinds of seed look alike.</summary>
public sealed class GardeningPlantBuilder : ManagerBase
{
    public required Template Sprout { get; set; }
    public required Template Grown { get; set; }
    public required Template Dirt { get; set; }

    /// <summary>How high a plant is lifted that stands in no pot.</summary>
    public float PotOffset { get; set; } = 0.05f;

    public Node CreatePlant(GardeningPlantData data, Node? parent, bool includeDirt, bool isColliderActive, bool isInPot)
    {
        var plant = new Node("Plant", parent) { LocalScale = new Vector3(data.IsMirrored ? -1 : 1, 1, 1) * data.SizeModifier };
        plant.Add(new BoxCollider { Enabled = isColliderActive, Center = new(0, 0.25f, 0), Size = new(0.5f) });
        var stem = new Node("Stem", plant) { LocalPosition = new(0, isInPot ? 0 : PotOffset, 0), LocalAngles = new(0, data.Rotation, 0) };
        if (includeDirt)
            Dirt.Spawn(stem);
        if (data.Growth is Stage.Sprout or Stage.Grown)
            (data.Growth == Stage.Grown ? Grown : Sprout).Spawn(stem);
        return plant;
    }
}
