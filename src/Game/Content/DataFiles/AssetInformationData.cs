namespace Pelmora.Content.DataFiles;

/// <summary>
/// Says of sets of ids when they come out, and whether they must be earned. What stands in no set is always there.
/// </summary>
public sealed class AssetInformationData : DataFile
{
    [NamesEntry<ColoringBooksData>(nameof(ColoringBooksData.Books), In = nameof(AssetSet.AssetIDs))]
    public List<AssetSet> ColoringBookAssets = [];
    [NamesEntry<ColoringPagesData>(nameof(ColoringPagesData.Pages), In = nameof(AssetSet.AssetIDs))]
    public List<AssetSet> ColoringPageAssets = [];
    [NamesEntry<PixelPagesData>("PageSets.Pages", In = nameof(AssetSet.AssetIDs))] public List<AssetSet> PixelPageAssets = [];
    [NamesEntry<PatternsData>(nameof(PatternsData.Patterns), In = nameof(AssetSet.AssetIDs))]
    public List<AssetSet> PatternAssets = [];
    [NamesEntry<AccessoriesData>(nameof(AccessoriesData.Accessories), In = nameof(AssetSet.AssetIDs))]
    public List<AssetSet> AccessoryAssets = [];

    /// <summary>Holds names and not ids.</summary>
    [NamesEntry<MoldsData>(nameof(MoldsData.Molds), nameof(MoldsData.MoldModifiers), In = nameof(AssetSet.AssetIDs))]
    public List<AssetSet> MoldMakerAssets = [];
    public List<AssetSet> GardeningAssets = [];
    [NamesEntry<StickersData>(nameof(StickersData.Stickers), In = nameof(AssetSet.AssetIDs))]
    public List<AssetSet> StickerAssets = [];
}

public sealed class AssetSet
{
    public string Id = "";
    public EarnInformation EarnInformation = new();
    public ReleaseInformation ReleaseInformation = new();

    /// <summary>May be drawn as a gift.</summary>
    public bool Rewardable = true;
    public List<string> AssetIDs = [];
}

public sealed class EarnInformation
{
    /// <summary>Shown only when the child has it.</summary>
    public bool Earnable;
}

public sealed class ReleaseInformation
{
    /// <summary>Comes out on a day, and is not there before.</summary>
    public bool Releaseable;
    public Date Date = new();

    public bool IsReleased => !Releaseable || Date.IsCurrent;
}
