namespace Pelmora.Content.DataFiles;

/// <summary>The quests, with their tasks in the order in which they are played.</summary>
public sealed class QuestInformationData : DataFile
{
    public List<QuestInformation> Quests = [];

    public QuestInformation? GetQuest(string questID) => Quests.Find(quest => quest.Id == questID);

    /// <summary>Of several tasks with this id, that of the first quest.</summary>
    public QuestData? GetTask(string taskID) =>
        Quests.Select(quest => quest.GetTask(taskID)).FirstOrDefault(task => task != null);

    public QuestData? GetTask(string questID, string taskID) => GetQuest(questID)?.GetTask(taskID);
}
