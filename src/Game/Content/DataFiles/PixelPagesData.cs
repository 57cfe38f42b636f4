namespace Pelmora.Content.DataFiles;

/// <summary>Pictures made of little squares, in sets.</summary>
public sealed class PixelPagesData : DataFile
{
    /// <summary>The page that the list opens at.</summary>
    [NamesEntry("PageSets.Pages")] public string Default = "";
    [Lists(InvType.PixelArt, nameof(PixelPageSet.Pages))] public List<PixelPageSet> PageSets = [];
}

public sealed class PixelPageSet
{
    public string Name = "";
    public List<PixelPageData> Pages = [];
}

/// <summary>Id and name of a page are the same, since unlocks ask for both.</summary>
public sealed class PixelPageData : BaseInventoryData
{
    public string Name = "";

    /// <summary>The larger, the newer.</summary>
    public int ReleaseDay;
    [NamesAsset<Texture>] public string PageThumb = "";
    [NamesAsset<Texture>] public string PageAsset = "";
    public List<ColoringPageFeature> Features = [];
    public List<string> Tags = [];
}
