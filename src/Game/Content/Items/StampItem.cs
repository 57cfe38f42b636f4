namespace Pelmora.Content.Items;

/// <summary>A stamp with its picture.</summary>
public sealed class StampItem : BaseInventoryData
{
    public StampItem(StampData data) => (Id, Group, Name) = (data.Id, data.Group, data.Asset);

    public string Name { get; }
    public Picture? Stamp { get; set; }
}

/// <summary>A colour that stamps print in.</summary>
public sealed class StampColorItem : BaseData
{
    public StampColorItem(string id, Color stampColor) => (Id, StampColor) = (id, stampColor);

    public Color StampColor { get; }
}
