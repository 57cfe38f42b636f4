using Stage = Pelmora.Save.GardeningPlantData.GardeningPlantGrowthStage;

namespace Pelmora.GardenAr.Garden;

/// <summary>Builds the child's plants for every scene that shows one.</summary>
public sealed class GardeningPlantBuilder : ManagerBase
{
    /// <summary>What every plant stands on.</summary>
    public required Template PlantPrefab { get; set; }
    public required PlantMap Plants { get; set; }
    public required SproutMap Sprouts { get; set; }
    public required FlowerMap Flowers { get; set; }

    /// <summary>
    /// The pot full of earth that a plant brings along where it finds none. The earth is at the height of its node.
    /// </summary>
    public required Template Dirt { get; set; }

    /// <summary>How high a plant is lifted that stands in its own pot.</summary>
    public float PotOffset { get; set; }

    /// <summary>The colours of the pots on the shelf, by their numbers.</summary>
    public IReadOnlyList<string> PotLooks { get; set; } = [];

    public override IEnumerator<Step> Reset(Action<string>? finished = null) => RunInitialization();

    /// <summary>The colour of a pot, wherever it is seen. A plant from a bed has one of plain clay.</summary>
    public string LookOfPot(int index) => index >= 0 && index < PotLooks.Count ? PotLooks[index] : "";

    /// <param name="data">is kept by the plant, not copied</param>
    public GardeningPlant CreatePlant(GardeningPlantData data, Node? parent, bool includeDirt,
        bool isColliderActive, bool isInPot)
    {
        var plant = PlantPrefab.Spawn<GardeningPlant>(parent);
        if (!isInPot)
            plant.Offset = PotOffset;
        plant.SetColliderActive(isColliderActive);
        if (includeDirt)
        {
            var dirt = Dirt.Spawn(plant.AttachTransform);
            dirt.WorldAngles = new(0, Chance.Range(0f, 360f), 0);
            dirt.FindInChildren<Look>(evenInactive: true)?.Name = LookOfPot(data.Index);
            plant.AddDirt(dirt);
        }

        plant.Node.LocalScale = new Vector3(data.IsMirrored ? -1 : 1, 1, 1) * data.SizeModifier;
        if (data.Growth == Stage.Grown)
            Grow(plant, data);
        else if (data.Growth == Stage.Sprout)
            plant.SetPlant(Sprouts.GetSprout(data.PlantType).Spawn<GardeningPlantPrefab>(plant.AttachTransform));
        plant.SetData(data);
        plant.Rotation = data.Rotation;
        return plant;
    }

    private void Grow(GardeningPlant plant, GardeningPlantData data)
    {
        var body = Plants.GetPlant(data.PlantType).Spawn<GardeningPlantPrefab>(plant.AttachTransform);
        var flowers = new List<GardeningFlower>();
        for (var i = 0; i < body.FlowerAttachPoints.Count && data.Flowers.Count > 0; i++)
        {
            var entry = data.Flowers[i < data.Flowers.Count ? i : 0];
            var flower = Flowers.GetFlower(entry.Type).Spawn<GardeningFlower>(body.FlowerAttachPoints[i]);
            flower.KeepScaleConstant = body.KeepFlowerScaleConstant;
            flower.Node.LocalScale = new(entry.Size);
            flower.Initialize(body.Node, entry.Rotation, entry.PrimaryColor, entry.SecondaryColor, entry.TertiaryColor);
            flowers.Add(flower);
        }

        plant.SetPlant(body);
        plant.SetFlowers(flowers);
    }

    /// <summary>A grown plant for each kind of seed. Of a kind that is not known, a balloon plant grows.</summary>
    public sealed class PlantMap : SeedMap
    {
        public Template GetPlant(GardeningSeedType seed) => Get(seed);
    }

    /// <summary>A sprout for each kind of seed.</summary>
    public sealed class SproutMap : SeedMap
    {
        public Template GetSprout(GardeningSeedType seed) => Get(seed);
    }

    public abstract class SeedMap
    {
        public required Template Balloon { get; set; }
        public required Template Cactus { get; set; }
        public required Template Curly { get; set; }
        public required Template Gummy { get; set; }
        public required Template Monstera { get; set; }
        public required Template Thorny { get; set; }
        public required Template Venus { get; set; }
        public required Template Prickly { get; set; }
        public required Template Plume { get; set; }
        public required Template Pine { get; set; }
        public required Template Fire { get; set; }
        public required Template Coral { get; set; }

        protected Template Get(GardeningSeedType seed) => seed switch
        {
            GardeningSeedType.Cactus => Cactus,
            GardeningSeedType.Gummy => Gummy,
            GardeningSeedType.Monstera => Monstera,
            GardeningSeedType.Thorny => Thorny,
            GardeningSeedType.Venus => Venus,
            GardeningSeedType.Curly => Curly,
            GardeningSeedType.Prickly => Prickly,
            GardeningSeedType.Plume => Plume,
            GardeningSeedType.Pine => Pine,
            GardeningSeedType.Fire => Fire,
            GardeningSeedType.Coral => Coral,
            _ => Balloon,
        };
    }

    /// <summary>A flower for each fertiliser.</summary>
    public sealed class FlowerMap
    {
        public required Template Alien { get; set; }
        public required Template Cluster { get; set; }
        public required Template Cone { get; set; }
        public required Template Rose { get; set; }
        public required Template Triangle { get; set; }
        public required Template Tropical { get; set; }
        public required Template Tulip { get; set; }
        public required Template Pyramid { get; set; }
        public required Template Swirl { get; set; }

        public Template GetFlower(GardeningFertilizerType fertilizer) => fertilizer switch
        {
            GardeningFertilizerType.Rose => Rose,
            GardeningFertilizerType.Triangle => Triangle,
            GardeningFertilizerType.Tropical => Tropical,
            GardeningFertilizerType.Tulip => Tulip,
            GardeningFertilizerType.Cluster => Cluster,
            GardeningFertilizerType.Cone => Cone,
            GardeningFertilizerType.Pyramid => Pyramid,
            GardeningFertilizerType.Swirl => Swirl,
            _ => Alien,
        };
    }
}
