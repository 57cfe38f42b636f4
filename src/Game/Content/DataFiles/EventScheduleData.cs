namespace Pelmora.Content.DataFiles;

/// <summary>When events take place.</summary>
public sealed class EventScheduleData : DataFile;
