namespace Pelmora.Content.Items;

/// <summary>A stamp with its picture.</summary>
public sealed class StampItem : BaseInventoryData
{
    public StampItem(StampData data) => (Id, Group, Name) = (data.Id, data.Group, data.Asset);

    public string Name { get; }
    public Picture? Stamp { get; set; }
}
