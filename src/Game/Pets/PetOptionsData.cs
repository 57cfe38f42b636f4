namespace Pelmora.Pets;

/// <summary>What pets are made of.</summary>
public sealed class PetOptionsData : DataFile
{
    // The bodies of hatched pets and of the four companions.
    public string BaseAssetId = "";
    public string PrismAssetId = "";
    public string HueyAssetId = "";
    public string TibbitAssetId = "";
    public string CometAssetId = "";

    public List<PetPartData> PartList = [];

    private readonly Dictionary<PetPartType, float> _weights = [];

    /// <summary>To be called when the file has been read.</summary>
    public void PostLoadInit()
    {
        foreach (var type in PartList.GroupBy(part => part.Type))
            _weights[type.Key] = type.Sum(part => part.Weight);
    }

    /// <summary>How likely a new pet grows this part, among all of its type.</summary>
    public float GetProbability(PetPartData part) => _weights.GetValueOrDefault(part.Type) is > 0 and var all ? part.Weight / all : 0;
}
