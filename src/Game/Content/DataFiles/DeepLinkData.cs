namespace Pelmora.Content.DataFiles;

/// <summary>Where links from outside lead.</summary>
public sealed class DeepLinkData : DataFile;
