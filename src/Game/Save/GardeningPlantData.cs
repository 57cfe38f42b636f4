/*
 * Describes one garden plant with its flowers and works out its growth from the clock. No timer
 * runs here: PrecentGrown compares DatePlanted with the current UTC time whenever it is read,
 * while Growth is a stored stage, which the loading constructor brings up to date. Randomize fills
 * a plant by chance instead and picks a planting date that fits its stage.
 */
namespace Pelmora.Save;

/// <summary>The kinds of plants. Saves hold the numbers.</summary>
public enum GardeningSeedType
{
    /// <summary>
    /// The numbers follow the order, from Balloon 0 to Coral 11. A new kind belongs at the end, or
    /// saved plants would turn into other kinds.
    /// </summary>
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
    /// <summary>
    /// Numbered by order as well, from Alien 0 to Swirl 8. CreateRandomFlower picks among all
    /// values, so a new one turns up in random flowers without further work.
    /// </summary>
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
    /// <summary>
    /// PrecentGrown is the share of this time that has passed: 150 seconds after planting it gives
    /// 0.25. Its lower bound of 0 covers a planting date that lies ahead of the clock.
    /// </summary>
    private const float GrowingSeconds = 600;
    /// <summary>
    /// Counted from DateWatered, which this class reads and copies but does not set when water is
    /// given; whoever waters has to store the time.
    /// </summary>
    private const float SecondsBetweenWaterings = 60;

    public enum GardeningPlantGrowthStage
    {
        /// <summary>
        /// Starting at -1 makes Sprout 0, GrownCovered 1 and Grown 2.
        /// </summary>
        None = -1,
        Sprout,

        /// <summary>Grown while the child was away, and hidden until it looks.</summary>
        GrownCovered,
        Grown,
    }

    /// <summary>
    /// Each new object begins with an id of its own; the copying constructor then takes over the
    /// original's id, so a copy counts as the same plant.
    /// </summary>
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

    public GardeningPlantData(GardeningPlantData original)
    {
        (Id, Index, IsUserCreated, IsWorldPlant) = (original.Id, original.Index, original.IsUserCreated, original.IsWorldPlant);
        (SizeModifier, Rotation, IsMirrored) = (original.SizeModifier, original.Rotation, original.IsMirrored);
        (Growth, PlantType, DatePlanted, DateWatered) =
            (original.Growth, original.PlantType, original.DatePlanted, original.DateWatered);
        // Each flower is copied too. With a shared list, a change to a flower of the copy would
        // show in the original.
        Flowers = original.Flowers.ConvertAll(flower => new GardeningFlowerData(flower));
    }

    /// <summary>A plant that comes out of a save; it has grown on meanwhile.</summary>
    public GardeningPlantData(
        string id, int index, bool isUserCreated, float sizeModifier, float rotation, bool isMirrored,
        GardeningPlantGrowthStage growth, GardeningSeedType plantType, List<GardeningFlowerData> flowers,
        long date, long dateWatered, bool isWorldPlant)
    {
        (Id, Index, IsUserCreated, IsWorldPlant) = (id, index, isUserCreated, isWorldPlant);
        (SizeModifier, Rotation, IsMirrored) = (sizeModifier, rotation, isMirrored);
        (PlantType, Flowers, DatePlanted, DateWatered) = (plantType, flowers, date, dateWatered);

        // Has to come after DatePlanted is set, since PrecentGrown reads it. A sprout planted 700
        // seconds ago becomes GrownCovered, one planted 300 seconds ago stays a sprout, and any
        // other stage is kept.
        Growth = growth == GardeningPlantGrowthStage.Sprout && PrecentGrown >= 1
            ? GardeningPlantGrowthStage.GrownCovered
            : growth;
    }

    /// <summary>1 when it is full-grown.</summary>
    public float PrecentGrown => IsOver(DatePlanted, GrowingSeconds)
        ? 1
        : MathF.Max((App.Current.Clock.UtcNow.Ticks - DatePlanted) / (GrowingSeconds * TimeSpan.TicksPerSecond), 0);

    /// <summary>Water helps again only after a while.</summary>
    public bool CanWaterForSpeedUp => IsOver(DateWatered, SecondsBetweenWaterings);

    /// <summary>Becomes a plant that nobody has planted. The colour items must be loaded.</summary>
    public void Randomize(bool isSprout, GardeningSeedType seedType, int index)
    {
        var colors = Managers.DataHub.GetData<ColorsData>();
        // Drawn once and shared by all three flowers, so the plant looks of a piece. The draws are
        // independent and may give the same colour twice; white is used when there are no glowing
        // colours or the item is not found.
        var (first, second, third) = (GetRandomColor(colors), GetRandomColor(colors), GetRandomColor(colors));
        (Id, Index, PlantType, IsMirrored, IsUserCreated) = (Guid.NewGuid().ToString(), index, seedType, false, false);
        (SizeModifier, Rotation) = (1, App.Current.Get<Chance>().Range(0f, 360f));
        Flowers = [.. Enumerable.Range(0, 3).Select(_ => CreateRandomFlower(first, second, third))];
        Growth = isSprout ? GardeningPlantGrowthStage.Sprout : GardeningPlantGrowthStage.Grown;
        // A grown plant is dated back by the full 600 seconds, so that PrecentGrown agrees with
        // its stage at once. DateWatered and IsWorldPlant keep the values they had.
        DatePlanted = App.Current.Clock.UtcNow.Ticks - (isSprout ? 0 : (long)GrowingSeconds * TimeSpan.TicksPerSecond);
    }

    /// <summary>
    /// The kind and a turn of up to 360 degrees are drawn anew for each flower; the size is 1.
    /// </summary>
    public static GardeningFlowerData CreateRandomFlower(Color primaryColor, Color secondaryColor, Color tertiaryColor) => new(
        App.Current.Get<Chance>().Pick(Enum.GetValues<GardeningFertilizerType>()), primaryColor, secondaryColor, tertiaryColor,
        App.Current.Get<Chance>().Range(0f, 360f), 1);

    /// <summary>One of the colours that glow.</summary>
    public static Color GetRandomColor(ColorsData? colorData) =>
        colorData?.GlowColors is { Count: > 0 } ids
        && Managers.Inventory.GetItem<SwatchData>(InvType.Color, App.Current.Get<Chance>().Pick(ids)) is { } swatch
            ? swatch.ToColor()
            : Color.White;

    private static bool IsOver(long last, float seconds) =>
        Waiting.IsOver(last, TimeSpan.FromSeconds(seconds), App.Current.Clock.UtcNow);

    public sealed class GardeningFlowerData
    {
        public GardeningFlowerData() { }

        public GardeningFlowerData(GardeningFlowerData original)
            : this(original.Type, original.PrimaryColor, original.SecondaryColor, original.TertiaryColor,
                original.Rotation, original.Size) { }

        public GardeningFlowerData(GardeningFertilizerType type, Color primary, Color secondary, Color tertiary,
            float rotation, float size) =>
            (Type, PrimaryColor, SecondaryColor, TertiaryColor, Rotation, Size) =
            (type, primary, secondary, tertiary, rotation, size);

        public GardeningFertilizerType Type;
        public Color PrimaryColor;
        public Color SecondaryColor;
        public Color TertiaryColor;
        public float Rotation;
        public float Size = 1;
    }
}
