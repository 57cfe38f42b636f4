namespace Pelmora.Content.DataFiles;

/// <summary>The musical instruments.</summary>
public sealed class InstrumentsData : DataFile
{
    public List<InstrumentData> Instruments = [];
}

public sealed class InstrumentData : BaseData
{
    /// <summary>Its template; its picture is called so with "_Sprite" at the end.</summary>
    public string InstrumentId = "";
    public string Audio = "";
}
