namespace Pelmora.Content.DataFiles;

/// <summary>The links that may start the game.</summary>
public sealed class DeepLinkData : DataFile
{
    public List<DeepLink> ValidDeepLinks = [];
}

/// <summary>A link that holds between two days, the beginnings of both left out.</summary>
public sealed class DeepLink
{
    /// <summary>The whole link, to the letter.</summary>
    public string URL = "";
    public Date StartDate = new();
    public Date EndDate = new();
}
