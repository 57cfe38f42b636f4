namespace Pelmora.Content.DataFiles;

/// <summary>When events take place.</summary>
public sealed class EventScheduleData : DataFile
{
    /// <summary>The reference of each is the id of an event.</summary>
    [NamesEntry<EventInformationData>(nameof(EventInformationData.Events), In = nameof(ScheduleData.Reference))]
    public List<ScheduleData> Schedule = [];
}
