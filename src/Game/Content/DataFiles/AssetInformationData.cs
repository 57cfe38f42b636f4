namespace Pelmora.Content.DataFiles;

/// <summary>Says of sets of ids when they come out, and whether they must be earned. What stands in no set is always there.</summary>
public sealed class AssetInformationData : DataFile
{
    public List<AssetSet> ColoringBookAssets = [];
    public List<AssetSet> ColoringPageAssets = [];
    public List<AssetSet> PixelPageAssets = [];
    public List<AssetSet> PatternAssets = [];
    public List<AssetSet> AccessoryAssets = [];

    /// <summary>Holds names and not ids.</summary>
    public List<AssetSet> MoldMakerAssets = [];
    public List<AssetSet> GardeningAssets = [];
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
