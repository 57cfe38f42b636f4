namespace Pelmora.Content;

/// <summary>Names one content item among all kinds.</summary>
public readonly record struct InventoryKey(InvType InvType, string ID)
{
    public override string ToString() => $"{InvType},{ID}";
}
