namespace Pelmora.Content.DataFiles;

/// <summary>A tab of a list that a child chooses from. Entries name it in their <see cref="BaseInventoryData.Group"/>.</summary>
public sealed class InventoryGroupData : BaseInventoryData, IComparable<InventoryGroupData>
{
    /// <summary>Low numbers come first.</summary>
    public int Sort;
    public string Name = "";

    /// <summary>Its picture.</summary>
    [NamesAsset<Picture>] public string Asset = "";

    public int CompareTo(InventoryGroupData? other) => Sort.CompareTo(other?.Sort);
}
