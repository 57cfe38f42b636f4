namespace Pelmora.Content;

/// <summary>Items in named groups, for whoever keeps some beside the inventory.</summary>
public sealed class InventoryTypeSet
{
    public Dictionary<string, InventoryGroupData> Groups { get; } = [];
    public Dictionary<string, BaseInventoryData> Items { get; } = [];

    /// <summary>The ids of the items in each group.</summary>
    public Dictionary<string, List<string>> ItemGroups { get; } = [];

    public T? GetItem<T>(string id) where T : BaseInventoryData => Items.GetValueOrDefault(id) as T;

    /// <summary>In their order, with a gap for each that is of another class.</summary>
    public List<T?> GetItemsInGroup<T>(string group) where T : BaseInventoryData =>
        ItemGroups.GetValueOrDefault(group)?.ConvertAll(GetItem<T>) ?? [];
}
