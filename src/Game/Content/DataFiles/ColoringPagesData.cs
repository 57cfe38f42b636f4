namespace Pelmora.Content.DataFiles;

/// <summary>All pages of the colouring books.</summary>
public sealed class ColoringPagesData : DataFile
{
    [Lists(InvType.Page)] public List<ColoringPageData> Pages = [];

    /// <summary>Ids of pages that the library points to.</summary>
    [NamesEntry(nameof(Pages))] public List<string> FeaturedPages = [];
    public int NewReleaseThreshold;

    /// <summary>How many of the newest pages count as new.</summary>
    public int NewReleaseMinBalance;
    public int RecentlyColoredMin;
    public int RecentlyColoredMax;

    /// <summary>The page that the library opens at.</summary>
    [NamesEntry(nameof(Pages))] public string Default = "";
}

public sealed class ColoringPageData : BaseData
{
    public string Name = "";

    /// <summary>The larger, the newer.</summary>
    public int ReleaseDay;
    [NamesAsset<Texture>] public string PageThumb = "";

    /// <summary>The lines.</summary>
    [NamesAsset<Texture>] public string PageAsset = "";

    /// <summary>The picture that tells the areas between the lines apart.</summary>
    [NamesAsset<Texture>] public string RegionsAsset = "";
    public bool Vector;
    public bool DoesGlow;
    public bool IsSpecialCase;
    public List<ColoringPageFeature> Features = [];

    /// <summary>The page lies in every book that asks for one of these.</summary>
    public List<string> Tags = [];

    /// <summary>A copy has lists of its own.</summary>
    internal override BaseData Clone()
    {
        var copy = (ColoringPageData)base.Clone();
        (copy.Features, copy.Tags) = ([.. Features], [.. Tags]);
        return copy;
    }
}

/// <summary>What a page offers. Data files hold the numbers.</summary>
public enum ColoringPageFeature
{
    Basic,
    AreaFill,
    BlackOut,
    ByNumber,
}
