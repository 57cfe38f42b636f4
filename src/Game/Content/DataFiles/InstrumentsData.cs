namespace Pelmora.Content.DataFiles;

/// <summary>The musical instruments.</summary>
public sealed class InstrumentsData : DataFile
{
    [Lists(InvType.Instrument)] public List<InstrumentData> Instruments = [];
}

public sealed class InstrumentData : BaseData
{
    /// <summary>Its template; its picture is called so with "_Sprite" at the end.</summary>
    [NamesAsset<Template>, NamesAsset<Picture>(Suffix = "_Sprite")] public string InstrumentId = "";
    [NamesAsset<AudioItem>] public string Audio = "";
}
