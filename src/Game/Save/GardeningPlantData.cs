namespace Pelmora.Save;

/// <summary>The kinds of plants. Saves hold the numbers.</summary>
public enum GardeningSeedType
{
    Balloon,
    Cactus,
    Gummy,
    Monstera,
    Thorny,
    Venus,
    Curly,
    Prickly,
    Plume,
    Pine,
    Fire,
    Coral,
}

/// <summary>What shapes a flower. Saves hold the numbers.</summary>
public enum GardeningFertilizerType
{
    Alien,
    Rose,
    Triangle,
    Tropical,
    Tulip,
    Cluster,
    Cone,
    Pyramid,
    Swirl,
}

/// <summary>One plant of the child's garden.</summary>
public sealed class GardeningPlantData
{
    private const long GrowingTicks = 10 * TimeSpan.TicksPerMinute;

    public enum GardeningPlantGrowthStage
    {
        None = -1,
        Sprout,

        /// <summary>Grown while the child was away, and hidden until it looks.</summary>
        GrownCovered,
        Grown,
    }

    public string Id = Guid.NewGuid().ToString();

    /// <summary>The pot that it stands in; negative without one.</summary>
    public int Index = -1;
    public bool IsWorldPlant;
    public float SizeModifier = 1;
    public GardeningSeedType PlantType;
    public List<GardeningFlowerData> Flowers = [];
    public float Rotation;
    public bool IsMirrored;
    public GardeningPlantGrowthStage Growth = GardeningPlantGrowthStage.None;

    /// <summary>In ticks of 100 ns, UTC, like <see cref="DatePlanted"/>.</summary>
    public long DateWatered;
    public bool IsUserCreated;
    public long DatePlanted;

    public GardeningPlantData() { }

    /// <summary>A plant that comes out of a save; it has grown on meanwhile.</summary>
    public GardeningPlantData(
        string id, int index, bool isUserCreated, float sizeModifier, float rotation, bool isMirrored,
        GardeningPlantGrowthStage growth, GardeningSeedType plantType, List<GardeningFlowerData> flowers,
        long date, long dateWatered, bool isWorldPlant)
    {
        (Id, Index, IsUserCreated, IsWorldPlant) = (id, index, isUserCreated, isWorldPlant);
        (SizeModifier, Rotation, IsMirrored) = (sizeModifier, rotation, isMirrored);
        (PlantType, Flowers, DatePlanted, DateWatered) = (plantType, flowers, date, dateWatered);

        var hasGrown = App.Current.Clock.UtcNow.Ticks - date > GrowingTicks;
        Growth = growth == GardeningPlantGrowthStage.Sprout && hasGrown ? GardeningPlantGrowthStage.GrownCovered : growth;
    }

    public sealed class GardeningFlowerData
    {
        public GardeningFertilizerType Type;
        public Color PrimaryColor;
        public Color SecondaryColor;
        public Color TertiaryColor;
        public float Rotation;
        public float Size = 1;
    }
}
