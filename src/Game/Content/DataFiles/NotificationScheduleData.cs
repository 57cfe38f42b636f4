namespace Pelmora.Content.DataFiles;

/// <summary>When the game reminds of itself.</summary>
public sealed class NotificationScheduleData : DataFile
{
    /// <summary>Each is sent every year on the day and at the hour of its start, until its end.</summary>
    [NamesEntry<NotificationInformationData>(nameof(NotificationInformationData.Notifications), In = nameof(BaseData.Id))]
    public List<ScheduleData> Schedule = [];
}
