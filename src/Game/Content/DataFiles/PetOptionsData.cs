using System.Text.Json.Serialization;

namespace Pelmora.Content.DataFiles;

/// <summary>What pets are made of.</summary>
public sealed class PetOptionsData : DataFile
{
    // The bodies of hatched pets and of the four companions.
    [NamesAsset<Template>] public string BaseAssetId = "";
    [NamesAsset<Template>] public string PrismAssetId = "";
    [NamesAsset<Template>] public string HueyAssetId = "";
    [NamesAsset<Template>] public string TibbitAssetId = "";
    [NamesAsset<Template>] public string CometAssetId = "";

    public List<PetPartData> PartList = [];

    [JsonIgnore] private readonly MultiMap<PetPartType, PetPartProbability> _partProbabilites = new();

    /// <summary>To be called when the file has been read.</summary>
    public override void PostLoadInit() => CalculatePartProbabilities();

    public void CalculatePartProbabilities()
    {
        foreach (var type in _partProbabilites.Keys)
            _partProbabilites[type].Clear();
        foreach (var part in PartList)
        {
            var ofType = _partProbabilites[part.Type];
            ofType.Add(new(part, (ofType.Count > 0 ? ofType[^1].CumulativeWeight : 0) + part.Weight));
        }
    }

    /// <summary>One part of the type, drawn by weight; none when the type has no parts.</summary>
    public PetPartData? PickRandomPart(PetPartType type)
    {
        var parts = _partProbabilites[type];
        if (parts.Count == 0)
            return null;
        var drawn = App.Current.Get<Chance>().Range(0, parts[^1].CumulativeWeight);
        return parts.Find(part => part.CumulativeWeight > drawn)?.Part;
    }

    /// <param name="CumulativeWeight">its own weight and that of all parts of its type before it</param>
    private sealed record PetPartProbability(PetPartData Part, float CumulativeWeight);
}
