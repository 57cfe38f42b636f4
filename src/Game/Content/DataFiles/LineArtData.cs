namespace Pelmora.Content.DataFiles;

/// <summary>Pictures without colours that a free drawing can begin with.</summary>
public sealed class LineArtData : DataFile
{
    /// <summary>One belongs to every group whose id occurs in its <see cref="BaseInventoryData.Group"/>.</summary>
    [Lists(InvType.LineArt), NamesEntry(nameof(Groups), In = nameof(BaseInventoryData.Group))] public List<StickerData> LineArt =
        [];
    public List<InventoryGroupData> Groups = [];
    [NamesEntry(nameof(LineArt), MayBeEmpty = true)] public string Default = "";
}
