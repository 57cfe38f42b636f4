namespace Pelmora.Content.DataFiles;

/// <summary>The tasks of the quests.</summary>
public sealed class QuestInformationData : DataFile;
