namespace Pelmora.Engagement;

/// <summary>Where links from outside lead.</summary>
public sealed class DeepLinkData : DataFile;
