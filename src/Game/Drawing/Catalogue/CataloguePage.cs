namespace Pelmora.Drawing.Catalogue;

/// <summary>What all pages to colour have in common, and what the child has made of them.</summary>
public abstract class CataloguePage
{
    public string Id { get; set; } = "Unknown";
    public string Name { get; set; } = "Missing";

    /// <summary>The name of its picture; of a page that the child has made, the path.</summary>
    public string Thumb { get; set; } = "ColoringPage_00";

    /// <summary>The name of its lines; of a page that the child has made, the path of its picture.</summary>
    public string Asset { get; set; } = "";
    public IReadOnlySet<ColoringPageFeature> Features { get; init; } = new HashSet<ColoringPageFeature>();

    /// <summary>The larger, the newer.</summary>
    public int Release { get; init; }

    /// <summary>Made on this computer.</summary>
    public bool UserGenerated { get; set; }
    public ColoringType OriginType { get; set; }

    /// <summary>The page as the child has coloured it.</summary>
    public ArtWorkSaveInfo? Save { get; private set; }
    public Picture? SaveThumb => Save?.Thumb;
    public bool HasSave => Save != null;

    /// <summary>When it was last coloured, in UTC ticks.</summary>
    public long SaveDate => Save?.LastUpdated ?? 0;
    public long LastUpdate => SaveDate;

    public void AddArtWorkSave(ArtWorkSaveInfo save) => Save = save;
    public void ClearArtWorkSave() => Save = null;
}

/// <summary>
/// A page of a colouring book. One made without data is a stand-in, for screens that bring a page of their own.
/// </summary>
public sealed class ColoringPage : CataloguePage
{
    public ColoringPage()
    {
    }

    public ColoringPage(ColoringPageData data)
    {
        (Id, Name, Thumb, Asset) = (data.Id, data.Name, data.PageThumb, data.PageAsset);
        (Vector, RegionsAsset, IsGlow, IsSpecialCase) = (data.Vector, data.RegionsAsset, data.DoesGlow, data.IsSpecialCase);
        (Release, Features) = (data.ReleaseDay, data.Features.ToHashSet());
    }

    /// <summary>Its lines are shapes and not pixels.</summary>
    public bool Vector { get; set; }
    public string RegionsAsset { get; set; } = "";
    public bool IsGlow { get; init; }
    public bool IsSpecialCase { get; init; }
}

/// <summary>A picture made of little squares.</summary>
public sealed class PixelPage : CataloguePage
{
    public PixelPage()
    {
    }

    public PixelPage(PixelPageData data)
    {
        (Id, Name, Thumb, Asset) = (data.Id, data.Name, data.PageThumb, data.PageAsset);
        (Release, Features, OriginType) = (data.ReleaseDay, data.Features.ToHashSet(), ColoringType.Pixel);
    }
}
