namespace Pelmora.Content.DataFiles;

/// <summary>When quests begin.</summary>
public sealed class QuestScheduleData : DataFile;
