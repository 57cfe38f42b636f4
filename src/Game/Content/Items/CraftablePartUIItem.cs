namespace Pelmora.Content.Items;

/// <summary>A part for something that the child builds.</summary>
public sealed class CraftablePartUIItem : BaseInventoryData
{
    public string CraftableId { get; set; } = "";
    public string CraftableSectionId { get; set; } = "";
    public Picture? Icon { get; set; }

    /// <summary>Its place among the parts of the section.</summary>
    public int Order { get; set; }
}
