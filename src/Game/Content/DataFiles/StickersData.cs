namespace Pelmora.Content.DataFiles;

/// <summary>The stickers and their tabs.</summary>
public sealed class StickersData : DataFile
{
    [Lists(InvType.Sticker), NamesEntry(nameof(Groups), In = nameof(BaseInventoryData.Group))]
    [NamesAsset<Picture>(Suffix = "_Icon", In = nameof(StickerData.Asset))]
    public List<StickerData> Stickers = [];
    public List<InventoryGroupData> Groups = [];

    /// <summary>The first in the child's hand.</summary>
    [NamesEntry(nameof(Stickers))] public string Default = "";
}

/// <summary>A picture that a child places on a page.</summary>
public sealed class StickerData : BaseInventoryData
{
    /// <summary>The picture; a sticker has a small one beside it, called so with "_Icon" at the end.</summary>
    [NamesAsset<Picture>] public string Asset = "";
}
