namespace Pelmora.Progression;

/// <summary>When quests begin.</summary>
public sealed class QuestScheduleData : DataFile;
