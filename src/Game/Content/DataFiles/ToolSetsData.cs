namespace Pelmora.Content.DataFiles;

/// <summary>Boxes of crayons that belong together, for the two tools that bring their own colours.</summary>
public sealed class ToolSetsData : DataFile
{
    public List<ToolSet> Globetones = [];
    public List<ToolSet> Heartones = [];
}

public sealed class ToolSet : BaseInventoryData
{
    /// <summary>The tool that its colours look like; the template is called so, with "_Swatch" at the end.</summary>
    [NamesAsset<Template>(Suffix = "_Swatch")] public string ToolType = "";

    /// <summary>Ids of colours.</summary>
    [NamesEntry<ColorsData>(nameof(ColorsData.Colors))] public string[] Colors = [];
}
