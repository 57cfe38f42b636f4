namespace Pelmora.Content.DataFiles;

/// <summary>What pets can wear.</summary>
public sealed class AccessoriesData : DataFile
{
    [Lists(InvType.AccessoryUI)] public List<AccessoryData> Accessories = [];
}

public sealed class AccessoryData : BaseInventoryData
{
    public AccessoryType Type;

    /// <summary>The template that the pet wears. Pets remember it by this name.</summary>
    [NamesAsset<Template>] public string AccessoryId = "";

    /// <summary>The picture on its button; its shadow is called so with "_Shadow" at the end.</summary>
    [NamesAsset<Picture>, NamesAsset<Picture>(Suffix = "_Shadow")] public string Icon = "";
}

/// <summary>Where on the pet it is worn. Data files hold the numbers.</summary>
public enum AccessoryType
{
    NONE,
    HEAD,
    FACE,
    CHEST,
    BACK,
    COSTUME,
    FEET,
    TOPHEAD,
}
