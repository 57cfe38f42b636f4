namespace Pelmora.Content.DataFiles;

/// <summary>The drawing tools, one for each kind at most.</summary>
public sealed class ToolsData : DataFile
{
    public List<ToolData> Tools = [];
}

public sealed class ToolData : BaseInventoryData
{
    public ToolType ToolType;

    /// <summary>Its picture is the template "Icon_" and this name.</summary>
    [NamesAsset<Template>(Prefix = "Icon_")] public string Asset = "";

    /// <summary>It paints strokes, and does not place or fill things.</summary>
    public bool IsBrush;
    [NamesEntry<BrushesData>(nameof(BrushesData.Brushes))] public List<string> Brushes = [];

    /// <summary>The brush that comes with the tool.</summary>
    [NamesEntry<BrushesData>(nameof(BrushesData.Brushes), MayBeEmpty = true)] public string MainBrushId = "";
    public bool HideFrameMask;
}
