namespace Pelmora.Content.DataFiles;

/// <summary>The stamps and their tabs.</summary>
public sealed class StampsData : DataFile
{
    [Lists(InvType.Stamp), NamesEntry(nameof(Groups), In = nameof(BaseInventoryData.Group))] public List<StampData> Stamps = [];
    public List<InventoryGroupData> Groups = [];

    /// <summary>The first in the child's hand.</summary>
    [NamesEntry(nameof(Stamps))] public string Default = "";
}

/// <summary>A shape that a child prints in any colour.</summary>
public sealed class StampData : BaseInventoryData
{
    [NamesAsset<Picture>] public string Asset = "";
}
