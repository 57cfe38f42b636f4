namespace Pelmora.Progression.Quests;

public static class QuestSignals
{
    extension(SignalType)
    {
        /// <summary>The child has touched something hidden. It is noted in the save by then.</summary>
        public static SignalType<QuestWorldPosition> QuestObjectFound => new();
    }
}
