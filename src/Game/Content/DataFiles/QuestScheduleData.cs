namespace Pelmora.Content.DataFiles;

/// <summary>When each quest can be begun. Of several that can, the first comes first.</summary>
public sealed class QuestScheduleData : DataFile
{
    [NamesEntry<QuestInformationData>(nameof(QuestInformationData.Quests), In = nameof(ScheduleData.Reference))]
    public List<ScheduleData> Schedule = [];
}
