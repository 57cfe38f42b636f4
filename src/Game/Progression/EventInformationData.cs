namespace Pelmora.Progression;

/// <summary>What happens at events.</summary>
public sealed class EventInformationData : DataFile;
