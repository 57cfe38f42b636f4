namespace Pelmora.Content.DataFiles;

public enum NewsType
{
    NewFeature,
    NewContent,
}

/// <summary>Something new in the game that the child is told of.</summary>
public sealed class NewsData : BaseData
{
    public NewsType Type;
}
