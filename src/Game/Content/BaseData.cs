namespace Pelmora.Content;

/// <summary>Anything in the content that has an id: data files, their entries, and the items made of them.</summary>
public class BaseData
{
    public string Id = "";

    internal virtual BaseData Clone() => (BaseData)MemberwiseClone();
}

/// <summary>What can stand in a list that a child chooses from.</summary>
public class BaseInventoryData : BaseData
{
    /// <summary>The tab or shelf that it belongs to.</summary>
    public string Group = "";
}

public static class BaseDataCopying
{
    /// <summary>Another one with the same values; what it refers to is shared, unless its class says otherwise.</summary>
    public static T Copy<T>(this T data) where T : BaseData => (T)data.Clone();
}
