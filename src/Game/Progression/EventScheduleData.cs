namespace Pelmora.Progression;

/// <summary>When events take place.</summary>
public sealed class EventScheduleData : DataFile;
