namespace Pelmora.Content.DataFiles;

/// <summary>What the news says.</summary>
public sealed class NewsInformationData : DataFile;
