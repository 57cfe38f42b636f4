namespace Pelmora.Content.Items;

/// <summary>A drawing tool with its picture.</summary>
public sealed class ToolItem : BaseInventoryData
{
    private readonly ToolData _data;

    public ToolItem(ToolData data) => (Id, _data) = (data.Id, data);

    public string Name => _data.Asset;

    /// <summary>Its picture, as the tool box shows it.</summary>
    public Template? Prefab { get; set; }
    public ToolType Type => _data.ToolType;
    public bool IsBrush => _data.IsBrush;
    public string MainBrush => _data.MainBrushId;
    public IReadOnlyList<string> Brushes => _data.Brushes;
    public bool HideFrameMask => _data.HideFrameMask;
}
