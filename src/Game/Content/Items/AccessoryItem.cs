namespace Pelmora.Content.Items;

/// <summary>Something to wear, as it lies in the wardrobe.</summary>
public sealed class AccessoryUIItem : BaseInventoryData
{
    public AccessoryType Type { get; set; }
    public Picture? Icon { get; set; }
    public Picture? Shadow { get; set; }
}

/// <summary>Something to wear, as a pet has it on. Its group is the place where it is worn.</summary>
public sealed class AccessoryItem : BaseInventoryData
{
    public AccessoryItem(string id, AccessoryType type, Template accessoryPrefab) =>
        (Id, Group, Type, AccessoryPrefab) = (id, type.ToString(), type, accessoryPrefab);

    public AccessoryType Type { get; }
    public Template AccessoryPrefab { get; }
}
