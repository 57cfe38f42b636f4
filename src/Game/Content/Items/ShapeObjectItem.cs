namespace Pelmora.Content.Items;

/// <summary>A toy that a shape turns into.</summary>
public sealed class ShapeObjectItem : BaseInventoryData
{
    public string Name { get; set; } = "";
    public Template? ObjectPrefab { get; set; }
}
