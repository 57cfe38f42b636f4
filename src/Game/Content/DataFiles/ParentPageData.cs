namespace Pelmora.Content.DataFiles;

/// <summary>What stands on the page for grown-ups: rows of columns of blocks.</summary>
[DataAsset(nameof(ParentPageData), Batch = DataBatch.OnRequest)]
public sealed class ParentPageData : DataFile
{
    /// <summary>The blocks that the buttons above the page lead to, by their ids.</summary>
    public List<string> Topics = [];
    [NamesColor, OneForEach(nameof(Topics))] public List<string> TopicColors = [];
    [OneForEach(nameof(Topics))] [NamesText] public List<string> TopicLocalizationIds = [];

    /// <summary>The cards that tell something new.</summary>
    public List<string> Alerts = [];
    public List<ParentSectionData> Sections = [];
}

/// <summary>A row of the page.</summary>
public sealed class ParentSectionData : BaseData
{
    /// <summary>The topic that begins here.</summary>
    public string TopicLink = "";
    public List<ParentPanelData> Panels = [];
}

/// <summary>A column of a row.</summary>
public sealed class ParentPanelData : BaseData
{
    /// <summary>Its share of the page's width.</summary>
    public float PercentWidth = 1;
    public List<ParentContentData> Contents = [];

    /// <summary>The colour of the card that it lies on; none when empty.</summary>
    public string Settings = "";
}

public enum ParentContentType
{
    None,

    /// <summary>One of the page's modules. The id says which: "Alert" or "Alert-News" is a "ParentModuleAlert".</summary>
    Module,
    Image,
    Title,

    /// <summary>A thin line between two blocks.</summary>
    Header,

    /// <summary>A card that may lead to a page on the web.</summary>
    LinkableText,
    Paragraph,

    /// <summary>A question that unfolds its answer.</summary>
    Expandable,

    /// <summary>Nothing, as high as <see cref="ParentContentData.ImgHeight"/>.</summary>
    Spacer,
}

/// <summary>A block of a column.</summary>
public sealed class ParentContentData : BaseData
{
    public ParentContentType ContentType;
    [NamesText(MayBeEmpty = true)] public string Label = "";
    public float ImgHeight;

    /// <summary>That of the words; dark grey when empty.</summary>
    [NamesColor(MayBeEmpty = true)] public string ColorHex = "";

    /// <summary>0 to 8: from the upper left to the lower right.</summary>
    public int Alignment;

    /// <summary>The key of a text, or several, each in a line of its own; or the name of a picture.</summary>
    public string Content = "";
    public string ContentOverrideIOS = "";
    public string ContentOverrideGoogle = "";
    public string ContentOverrideAmazon = "";
    public bool Bullets;

    /// <summary>
    /// For a card: the key of its text, and after a ";" the address that it leads to. Other words are left out when they are
    /// "online" and no outside service is set up, or "offline" and one is.
    /// </summary>
    public string Settings = "";
    public bool ToUpperInvariant;

    /// <summary>The content for the store that this game comes from.</summary>
    public string GetContent()
    {
        var special = ManagerDirector.CurrentPlatform == Platform.Amazon ? ContentOverrideAmazon : ContentOverrideGoogle;
        return special.Length > 0 ? special : Content;
    }
}
