/*
 * Follows tasks and quests by moving their ids from list to list. A task goes from started,
 * through completed but unseen, to completed and seen; a quest goes from awarded stickers to
 * completed quests. No method here calls MarkDirty, so a change does not show in IsDirty by
 * itself. Merge joins each list with the copy's and keeps the later completion time.
 */
using System.Text.Json.Serialization;
using Pelmora.Engine.Files;

namespace Pelmora.Save;

/// <summary>How far the child is with its quests. Whoever changes it saves the record by force.</summary>
public sealed class QuestsRecord : MergedRecord<QuestsRecord>
{
    [JsonInclude] private List<string> _completedTaskIDs = [];
    [JsonInclude] private List<string> _completedQuestIDs = [];
    [JsonInclude] private List<string> _unviewedCompletedTaskIDs = [];
    [JsonInclude] private List<string> _startedTaskIDs = [];
    [JsonInclude] private List<string> _foundObjectIDs = [];
    [JsonInclude] private List<string> _awardedStickers = [];
    [JsonInclude, Ticks] private long _lastTaskCompletionTime;

    public override SaveRecordType RecordType => SaveRecordType.Quests;

    /// <summary>Completed, and the child has seen it.</summary>
    public IReadOnlyList<string> CompletedTaskIDs => _completedTaskIDs;
    public IReadOnlyList<string> CompletedQuestIDs => _completedQuestIDs;
    public IReadOnlyList<string> UnviewedCompletedTaskIDs => _unviewedCompletedTaskIDs;
    public IReadOnlyList<string> StartedTaskIDs => _startedTaskIDs;
    public IReadOnlyList<string> FoundObjectIDs => _foundObjectIDs;

    /// <summary>Quests whose sticker the child has earned and not seen yet.</summary>
    public IReadOnlyList<string> AwardedStickers => _awardedStickers;

    /// <summary>When the child last saw a completed task, in ticks of 100 ns, local time; 0 for never.</summary>
    public long LastTaskCompletionTime => _lastTaskCompletionTime;

    public void StartTask(string id) => Add(_startedTaskIDs, id);

    public void CompleteTask(string id)
    {
        // The completion time is not touched here, since it counts from the moment when the child
        // sees the result in ViewCompletedTask.
        Add(_unviewedCompletedTaskIDs, id);
        _startedTaskIDs.Remove(id);
    }

    public void ViewCompletedTask(string id)
    {
        // The time is set on each call, also for an id that is already among the completed tasks.
        _lastTaskCompletionTime = App.Current.Clock.LocalNow.Ticks;
        Add(_completedTaskIDs, id);
        _unviewedCompletedTaskIDs.Remove(id);
    }

    public void FindObject(string id) => Add(_foundObjectIDs, id);

    /// <summary>The sticker of a quest bears the quest's id.</summary>
    public void EarnSticker(string questId)
    {
        Managers.UnlocksManager.UnlockItem(questId, InvType.Sticker, UnlockType.Default, save: true);
        // The id waits here until ViewAwardedSticker moves it to the completed quests. HasSticker
        // looks in both lists, so its answer stays true through that move.
        Add(_awardedStickers, questId);
    }

    /// <summary>Whether the child has earned it, seen or unseen.</summary>
    public bool HasSticker(string questId) => _awardedStickers.Contains(questId) || _completedQuestIDs.Contains(questId);

    public void ViewAwardedSticker(string questId)
    {
        _awardedStickers.Remove(questId);
        Add(_completedQuestIDs, questId);
    }

    /// <summary>
    /// Touches only this record; what EarnSticker has unlocked through the UnlocksManager is not
    /// taken back.
    /// </summary>
    public void Reset()
    {
        _completedTaskIDs.Clear();
        _completedQuestIDs.Clear();
        _unviewedCompletedTaskIDs.Clear();
        _startedTaskIDs.Clear();
        _foundObjectIDs.Clear();
        _awardedStickers.Clear();
        _lastTaskCompletionTime = 0;
    }

    /// <summary>For trying out what comes on the next day, like all below.</summary>
    public void DebugMoveLastTaskCompletionBackDay()
    {
        // 0 stands for never and is left alone, since taking a day off would make it negative.
        if (_lastTaskCompletionTime > 0)
            _lastTaskCompletionTime -= TimeSpan.TicksPerDay;
    }

    /// <summary>
    /// The id leaves all three task lists, wherever the task stands, while the last completion time
    /// stays.
    /// </summary>
    public void ForceClearTask(string id)
    {
        _completedTaskIDs.Remove(id);
        _startedTaskIDs.Remove(id);
        _unviewedCompletedTaskIDs.Remove(id);
    }

    /// <summary>
    /// Matches any part of an id and minds the case: "tree" clears "tree_1" and "old_tree" but not
    /// "Tree_2". An empty text is part of every id and clears them all.
    /// </summary>
    public void ForceClearFoundObjects(string partOfId) =>
        _foundObjectIDs.RemoveAll(id => id.Contains(partOfId, StringComparison.Ordinal));

    /// <summary>
    /// Both lists have to let go of the id, or HasSticker would still answer true.
    /// </summary>
    public void ForceClearQuest(string id)
    {
        _awardedStickers.Remove(id);
        _completedQuestIDs.Remove(id);
    }

    protected override void Merge(QuestsRecord server, RecordMerge merge)
    {
        Unite(ref _completedTaskIDs, server._completedTaskIDs);
        Unite(ref _startedTaskIDs, server._startedTaskIDs);
        Unite(ref _unviewedCompletedTaskIDs, server._unviewedCompletedTaskIDs);
        Unite(ref _foundObjectIDs, server._foundObjectIDs);
        Unite(ref _awardedStickers, server._awardedStickers);
        Unite(ref _completedQuestIDs, server._completedQuestIDs);

        // The flags are worked out before the time is overwritten, for afterwards the copy's could
        // no longer be the later one. With 500 here and 300 in the copy, ServerChanged is set and
        // 500 stays; the other way round, LocalChanged is set and 500 is taken over.
        merge.ServerChanged |= server._lastTaskCompletionTime < _lastTaskCompletionTime;
        merge.LocalChanged |= server._lastTaskCompletionTime > _lastTaskCompletionTime;
        _lastTaskCompletionTime = Math.Max(_lastTaskCompletionTime, server._lastTaskCompletionTime);

        void Unite(ref List<string> local, List<string> other)
        {
            merge.Offer(local, other);
            // Take returns a new list, so the field is passed by ref. A list that a property
            // handed out earlier no longer follows the record.
            local = merge.Take(local, other);
        }
    }

    private static void Add(List<string> ids, string id)
    {
        if (!ids.Contains(id))
            ids.Add(id);
    }
}
