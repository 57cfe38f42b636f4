namespace Pelmora.Content.DataFiles;

/// <summary>The special days that grown-ups find in their calendar.</summary>
public sealed class CalendarScheduleData : DataFile
{
    /// <summary>The reference of each is the key of its title.</summary>
    [NamesText(In = nameof(ScheduleData.Reference))] public List<ScheduleData> Schedule = [];
}
