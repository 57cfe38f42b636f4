namespace Pelmora.Content.DataFiles;

/// <summary>Pictures that come out by following lines with the finger.</summary>
public sealed class TracingPagesData : DataFile
{
    public List<TracingPageData> Pages = [];
}

public sealed class TracingPageData : BaseInventoryData
{
    public string Name = "";
    public int Difficulty;
    [NamesAsset<Texture>] public string PageThumb = "";

    /// <summary>The template with the lines to follow.</summary>
    [NamesAsset<Template>] public string TracingAsset = "";

    /// <summary>The page that the finished lines make, to be coloured then. Its colouring is kept under this id.</summary>
    public string OutlinesAsset = "";
    public string Theme = "";
}
