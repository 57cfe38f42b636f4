/*
 * Counts video views by id and adds up the seconds spent in three sorts of activity. Each addition
 * of time goes through Increase, which also derives a player profile from the shares and hands it
 * to the analytics. Merge compares the view counts with the cloud copy video by video and keeps
 * the higher one.
 */
using System.Text;
using System.Text.Json.Serialization;

namespace Pelmora.Save;

/// <summary>What the child has spent its time with since it began to play.</summary>
public sealed class LifetimeRecord : MergedRecord<LifetimeRecord>
{
    /// <summary>
    /// Below an hour in total the shares say little, so the profile stays Generalist.
    /// </summary>
    private const float SecondsUntilProfile = 3600;

    [JsonInclude] private SerializableDictionaryStringInt _videoViewCountDictionary = new();
    [JsonInclude] private float _creatorActivityTime;
    [JsonInclude] private float _caretakerActivityTime;
    [JsonInclude] private float _playerActivityTime;

    public override SaveRecordType RecordType => SaveRecordType.Lifetime;

    public int VideoViewCount(string id) => _videoViewCountDictionary.GetValue(id);
    public int TotalVideoViewCount() => _videoViewCountDictionary.Values.Sum();

    public void IncreaseVideoViewCount(string id)
    {
        _videoViewCountDictionary.SetValue(id, VideoViewCount(id) + 1);
        MarkDirty();
    }

    public void IncreaseCreatorActivityTime(float seconds) => Increase(ref _creatorActivityTime, seconds);
    public void IncreaseCaretakerActivityTime(float seconds) => Increase(ref _caretakerActivityTime, seconds);
    public void IncreasePlayerActivityTime(float seconds) => Increase(ref _playerActivityTime, seconds);

    /// <summary>From now on both count their videos together.</summary>
    public void SetData(LifetimeRecord other) => _videoViewCountDictionary = other._videoViewCountDictionary;

    protected override void Merge(LifetimeRecord server, RecordMerge merge)
    {
        // One pass finds changes for both sides, so their lines are gathered apart and logged
        // afterwards as two sections.
        var serverLines = new StringBuilder("Server Changes:").AppendLine();
        var localLines = new StringBuilder("Local Changes:").AppendLine();
        var (ours, theirs) = (_videoViewCountDictionary, server._videoViewCountDictionary);
        foreach (var id in ours.Keys.Union(theirs.Keys))
        {
            var (local, other) = (VideoViewCount(id), server.VideoViewCount(id));
            // Local 2 and server 5 store 5 here; 5 and 2 only flag the server, whose record is not
            // written; equal counts do nothing. The key tests come first, so a video known to one
            // side alone counts as a change even with a count of 0.
            if (!ours.ContainsKey(id) || (theirs.ContainsKey(id) && other > local))
            {
                ours.SetValue(id, other);
                merge.LocalChanged = true;
                localLines.AppendLine($"            Video {id} Views To:{other}");
            }
            else if (!theirs.ContainsKey(id) || other < local)
            {
                merge.ServerChanged = true;
                serverLines.AppendLine($"            Video {id} Views To:{local}");
            }
        }

        merge.Section(serverLines.ToString());
        merge.Section(localLines.ToString());
    }

    /// <summary>
    /// The time is added first, because UpdatePlayerType reads the fields to work out the new
    /// shares.
    /// </summary>
    private void Increase(ref float time, float seconds)
    {
        time += seconds;
        UpdatePlayerType();
        MarkDirty();
    }

    private void UpdatePlayerType()
    {
        var total = _creatorActivityTime + _caretakerActivityTime + _playerActivityTime;
        // A sort needs more than half of the total, so no two can qualify and their order here
        // does not matter. Of 4000 seconds, 2100 as caretaker give Caretaker; 1500, 1500 and 1000
        // give Generalist, as does an exact half.
        var profile =
            total < SecondsUntilProfile ? UserPropertyValues.Player_Profile_Generalist :
            _caretakerActivityTime > total / 2 ? UserPropertyValues.Player_Profile_Caretaker :
            _creatorActivityTime > total / 2 ? UserPropertyValues.Player_Profile_Creator :
            _playerActivityTime > total / 2 ? UserPropertyValues.Player_Profile_Player :
            UserPropertyValues.Player_Profile_Generalist;
        Managers.AnalyticsManager.SetUserProperty(UserPropertyNames.Player_Profile, profile);
    }
}
