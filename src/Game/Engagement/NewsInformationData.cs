namespace Pelmora.Engagement;

/// <summary>What the news says.</summary>
public sealed class NewsInformationData : DataFile;
