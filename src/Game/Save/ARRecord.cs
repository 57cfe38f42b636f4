using System.Text.Json.Serialization;

namespace Pelmora.Save;

/// <summary>The plants that the child has put into its own room. Whoever changes it saves the record by force.</summary>
public sealed class ARRecord : MergedRecord<ARRecord>
{
    [JsonInclude] private List<ARPlantData> _plants = [];
    [JsonInclude] private List<byte> _mapData = [];

    public override SaveRecordType RecordType => SaveRecordType.AR;
    public IReadOnlyList<ARPlantData> Plants => _plants;

    /// <summary>What the camera knew of the room.</summary>
    public IReadOnlyList<byte> MapData => _mapData;

    /// <param name="position">from the fixed point in the room that it belongs to</param>
    /// <param name="rotation">in degrees</param>
    /// <param name="trackableId1">the first half of the fixed point's id; the second one follows</param>
    public void SavePlant(
        GardeningPlantData plant, float scale, Vector3 position, Vector3 rotation, ulong trackableId1, ulong trackableId2)
    {
        var data = new ARPlantData(new(plant), scale, position, rotation, trackableId1, trackableId2);
        var place = _plants.FindIndex(known => known.PlantData.PlantId == plant.Id);
        if (place >= 0)
            _plants[place] = data;
        else
            _plants.Add(data);
    }

    public void SaveMap(IEnumerable<byte> map) => _mapData = [.. map];

    protected override void Merge(ARRecord server, RecordMerge merge)
    {
        merge.Section("Server AR Changes:");
        merge.Offer(_plants, server._plants, plant => plant.PlantData.PlantId);
        merge.Section("Local AR Changes:");
        _plants = merge.Take(_plants, server._plants, plant => plant.PlantData.PlantId);
    }
}

/// <summary>A plant and its place in the room.</summary>
public sealed class ARPlantData
{
    [JsonInclude] private PlantData _plantData = new();
    public ulong TrackableSubId1;
    public ulong TrackableSubId2;
    public float Scale;
    public Vector3 Position;
    public Vector3 Rotation;

    public ARPlantData() { }

    public ARPlantData(
        PlantData plantData, float scale, Vector3 position, Vector3 rotation, ulong trackableId1, ulong trackableId2)
    {
        (_plantData, Scale, Position, Rotation) = (plantData, scale, position, rotation);
        (TrackableSubId1, TrackableSubId2) = (trackableId1, trackableId2);
    }

    public PlantData PlantData => _plantData;
}
