namespace Pelmora.Content.DataFiles;

/// <summary>What the news are, and how often they may come up by themselves.</summary>
public sealed class NewsInformationData : DataFile
{
    public List<NewsData> News = [];
    public AlertConfig AlertSettings = new();
}

/// <summary>Limits for news that nobody has asked for. What is not set keeps the limit of the game.</summary>
public sealed class AlertConfig
{
    /// <summary>In seconds.</summary>
    public float TimeBetweenAlerts;
    public int AlertsPerSession;
    public int AlertsPerDay;
}
