/*
 * Tracks gifts by id in two lists: those earned, and those still to be handed over. EarnReward
 * puts an id into both and ReceiveReward takes it out of the second only, so the first list keeps
 * a gift from being earned twice. Merge joins each list with its cloud counterpart separately.
 */
using System.Text.Json.Serialization;

namespace Pelmora.Save;

/// <summary>The gifts of dated events. Whoever changes it saves the record by force.</summary>
public sealed class EventsRecord : MergedRecord<EventsRecord>
{
    [JsonInclude] private List<string> _earnedRewardIDs = [];
    [JsonInclude] private List<string> _unawardedRewardIDs = [];

    public override SaveRecordType RecordType => SaveRecordType.Events;
    public IReadOnlyList<string> EarnedRewardIDs => _earnedRewardIDs;

    /// <summary>Earned, and not handed to the child yet.</summary>
    public IReadOnlyList<string> UnawardedRewardIDs => _unawardedRewardIDs;

    public void EarnReward(string id)
    {
        // An id that was already handed over stops here too, so it is not queued again.
        if (_earnedRewardIDs.Contains(id))
            return;
        _earnedRewardIDs.Add(id);
        _unawardedRewardIDs.Add(id);
    }

    public void ReceiveReward(string id) => _unawardedRewardIDs.Remove(id);

    /// <summary>For trying out the day once more.</summary>
    public void ForceClearReward(string id)
    {
        // With the id gone from both lists, EarnReward accepts it again.
        _earnedRewardIDs.Remove(id);
        _unawardedRewardIDs.Remove(id);
    }

    public void Reset()
    {
        _earnedRewardIDs.Clear();
        _unawardedRewardIDs.Clear();
    }

    protected override void Merge(EventsRecord server, RecordMerge merge)
    {
        merge.Section("Server Changes:");
        // Both offers come before the first Take, while the local lists are still as they were.
        merge.Offer(_earnedRewardIDs, server._earnedRewardIDs);
        merge.Section("Server Changes:");
        merge.Offer(_unawardedRewardIDs, server._unawardedRewardIDs);
        merge.Section("Local Changes:");
        _earnedRewardIDs = merge.Take(_earnedRewardIDs, server._earnedRewardIDs);
        merge.Section("Local Changes:");
        _unawardedRewardIDs = merge.Take(_unawardedRewardIDs, server._unawardedRewardIDs);
    }
}
