/*
 * Stores the garden as plain data and turns it into live plants and back. SavePlant copies a
 * GardeningPlantData into a PlantData, and GetPlants builds new plants from the stored ones, so a
 * change to a live plant reaches the record only when it is saved again. Flower colours are kept
 * as hex text in between. Merge joins the list with the copy's by plant id.
 */
using System.Text.Json.Serialization;
using static Pelmora.Save.GardeningPlantData;
using Pelmora.Engine.Files;

namespace Pelmora.Save;

/// <summary>The plants of the child's garden.</summary>
public sealed class PlantsRecord : MergedRecord<PlantsRecord>
{
    [JsonInclude] private List<PlantData> _plants = [];

    public override SaveRecordType RecordType => SaveRecordType.Plants;
    public IReadOnlyList<PlantData> Plants => _plants;

    /// <summary>Takes the place of the plant as it was before, or of the one that stood in its pot.</summary>
    public void SavePlant(GardeningPlantData plant)
    {
        // The id is looked for first, so a known plant keeps its place in the list even when its
        // Index has changed.
        var place = _plants.FindIndex(known => known.PlantId == plant.Id);
        // Only an Index of 0 or more counts as a pot, so plants with -1 do not push each other
        // out. If "a" is stored with Index 2 and a new "b" comes with Index 2, "b" takes the place
        // of "a"; with -1 it is added at the end.
        if (place < 0 && plant.Index >= 0)
            place = _plants.FindIndex(known => known.Index == plant.Index);
        if (place >= 0)
            _plants[place] = new(plant);
        else
            _plants.Add(new(plant));
        MarkDirty();
    }

    public List<GardeningPlantData> GetPlants() => _plants.ConvertAll(plant => plant.ConvertToGardeningPlantData());

    protected override void Merge(PlantsRecord server, RecordMerge merge)
    {
        merge.Section("Server Plants Changes:");
        merge.Offer(_plants, server._plants, plant => plant.PlantId);
        merge.Section("Local Plants Changes:");
        // A plant that both sides have keeps its local state, even if the copy's was watered
        // later.
        _plants = merge.Take(_plants, server._plants, plant => plant.PlantId);
    }
}

/// <summary>A plant as it is stored.</summary>
public sealed class PlantData
{
    /// <summary>
    /// JsonInclude lets the serializer reach this private field; other code reads it through
    /// PlantId.
    /// </summary>
    [JsonInclude] private string Id = "";
    public float Size;
    public float Rotation;
    public bool IsMirrored;
    public bool IsWorldPlant;
    public GardeningPlantGrowthStage Growth;
    public GardeningSeedType PlantType;
    public List<FlowerData> Flowers = [];
    public int Index;

    /// <summary>When it was planted, in ticks of 100 ns, UTC.</summary>
    [Ticks] public long Date;
    [Ticks] public long DateWatered;
    public bool IsUserCreated;

    /// <summary>
    /// The serializer creates a plant with this one and then fills it in.
    /// </summary>
    public PlantData() { }

    public PlantData(GardeningPlantData plant)
    {
        (Id, Index, IsUserCreated, IsWorldPlant) = (plant.Id, plant.Index, plant.IsUserCreated, plant.IsWorldPlant);
        (Size, Rotation, IsMirrored) = (plant.SizeModifier, plant.Rotation, plant.IsMirrored);
        (Growth, PlantType, Date, DateWatered) = (plant.Growth, plant.PlantType, plant.DatePlanted, plant.DateWatered);
        Flowers = plant.Flowers.ConvertAll(flower => new FlowerData(flower));
    }

    public string PlantId => Id;

    public GardeningPlantData ConvertToGardeningPlantData() => new(
        Id, Index, IsUserCreated, Size, Rotation, IsMirrored, Growth, PlantType,
        Flowers.ConvertAll(flower => flower.ToFlower()), Date, DateWatered, IsWorldPlant);

    public sealed class FlowerData
    {
        public GardeningFertilizerType Type;
        public string PrimaryColor = "";
        public string SecondaryColor = "";
        public string TertiaryColor = "";
        public float Rotation;
        /// <summary>
        /// Stays 1 when the stored flower names no size.
        /// </summary>
        public float Size = 1;

        public FlowerData() { }

        public FlowerData(GardeningFlowerData flower)
        {
            (Type, Rotation, Size) = (flower.Type, flower.Rotation, flower.Size);
            (PrimaryColor, SecondaryColor, TertiaryColor) =
                (flower.PrimaryColor.ToHex(), flower.SecondaryColor.ToHex(), flower.TertiaryColor.ToHex());
        }

        internal GardeningFlowerData ToFlower() => new()
        {
            Type = Type,
            PrimaryColor = StoredColor.Read(PrimaryColor),
            SecondaryColor = StoredColor.Read(SecondaryColor),
            TertiaryColor = StoredColor.Read(TertiaryColor),
            Rotation = Rotation,
            Size = Size,
        };
    }
}
