namespace Pelmora.Content.DataFiles;

/// <summary>What happens at events.</summary>
public sealed class EventInformationData : DataFile;
