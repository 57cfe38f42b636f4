namespace Pelmora.Content.Items;

/// <summary>A body, or a part that grows on one.</summary>
public sealed class PetPartItem : BaseInventoryData
{
    public PetPartType Type { get; set; }
    public Template? PartPrefab { get; set; }
}
