/*
 * Holds the counters, times and unlocked items behind the gifts, and joins them with the copy from
 * the cloud. The property setters go through Set, which marks the record, while Merge writes the
 * fields directly. Items live in _unlockedItems, which is saved; _unlockedSet beside it knows only
 * keys added in this run. Two older lists of ids by kind are kept until they have been read
 * through the OldGet methods and emptied with ClearLegacySaveData.
 */
using System.Text;
using System.Text.Json.Serialization;
using Pelmora.Engine.Files;

namespace Pelmora.Save;

/// <summary>What the child has been given, and how far it is from the next gift.</summary>
public sealed class RewardsRecord : MergedRecord<RewardsRecord>
{
    [JsonInclude] private int _eggs;
    /// <summary>
    /// A bare record starts at 0; PelmoraSaveFile sets this and the next one to -1 for a new
    /// player, because 0 is already a place in the schedule.
    /// </summary>
    [JsonInclude] private int _lastRewardIndex;
    [JsonInclude] private int _lastWorldRewardIndex;
    [JsonInclude] private int _currentThemeRewardCount;
    [JsonInclude] private int _creativityMeter;
    [JsonInclude] private int _rewardsToday;
    [JsonInclude, Ticks] private long _lastRewardTime;
    [JsonInclude, Ticks] private long _lastWorldRewardTime;
    [JsonInclude, Ticks] private long _lastFishingRewardTime;
    [JsonInclude] private int _totalRewards;
    [JsonInclude] private int _rewardsThisVersion;

    // Old saves hold what is unlocked, and what of it is new, as ids by kind.
    [JsonInclude] private List<UnlockData> _playerUnlocks = [];
    [JsonInclude] private List<UnlockData> _newUnlocks = [];
    [JsonInclude] private List<UnlockItem> _unlockedItems = [];

    /// <summary>
    /// Not stored, so it starts empty in each run: items read from a save are in the list but not
    /// in here.
    /// </summary>
    private readonly HashSet<InventoryKey> _unlockedSet = [];

    public override SaveRecordType RecordType => SaveRecordType.Rewards;
    protected override bool IsMarkedByMerge => false;

    public int Eggs { get => _eggs; set => Set(ref _eggs, value); }

    /// <summary>Places in the schedules of gifts, -1 before the first.</summary>
    public int LastRewardIndex { get => _lastRewardIndex; set => Set(ref _lastRewardIndex, value); }
    public int LastWorldRewardIndex { get => _lastWorldRewardIndex; set => Set(ref _lastWorldRewardIndex, value); }
    public int CurrentThemeRewardCount { get => _currentThemeRewardCount; set => Set(ref _currentThemeRewardCount, value); }
    public int CreativityMeter { get => _creativityMeter; set => Set(ref _creativityMeter, value); }
    public int RewardsToday { get => _rewardsToday; set => Set(ref _rewardsToday, value); }

    /// <summary>In ticks of 100 ns, UTC, like the two below.</summary>
    public long LastRewardTime { get => _lastRewardTime; set => Set(ref _lastRewardTime, value); }
    public long LastWorldRewardTime { get => _lastWorldRewardTime; set => Set(ref _lastWorldRewardTime, value); }
    public long LastFishingRewardTime { get => _lastFishingRewardTime; set => Set(ref _lastFishingRewardTime, value); }
    public int TotalRewards { get => _totalRewards; set => Set(ref _totalRewards, value); }
    public int RewardsThisVersion { get => _rewardsThisVersion; set => Set(ref _rewardsThisVersion, value); }
    public int TotalLockedAndUnlockedRewards => _totalRewards;

    /// <summary>Unlocks of an old save still wait to become items.</summary>
    public bool HasLegacyData => _playerUnlocks.Count > 0 || _newUnlocks.Count > 0;
    public IReadOnlyList<UnlockData> PlayerUnlocks => _playerUnlocks;
    public IReadOnlyList<UnlockData> NewUnlocks => _newUnlocks;

    /// <summary>
    /// This is the list itself, not a copy, so changing it goes past _unlockedSet and MarkDirty.
    /// </summary>
    public List<UnlockItem> GetPlayerUnlocked() => _unlockedItems;

    /// <summary>For items that the list does not hold yet; it looks only at those added in this run.</summary>
    public void UnlockItem(UnlockItem item)
    {
        // An item loaded from a save is unknown to the set and would be entered a second time, so
        // the caller has to check the list first.
        if (_unlockedSet.Add(item.Key))
            _unlockedItems.Add(item);
        MarkDirty();
    }

    /// <summary>Takes an item back, unless every child has it. Without force, only one that was unlocked in this run.</summary>
    public void LockItem(InventoryKey key, bool force)
    {
        // The key is taken out of the set first, whatever force says. A key added in this run goes
        // on from here; one loaded from a save goes on only with force.
        if (!_unlockedSet.Remove(key) && !force)
            return;
        if (Find(key) is { Unlock: UnlockType.Default })
            Log.Message("Default unlocked items cannot be locked.");
        else
            Remove(key);
    }

    /// <summary>
    /// Unlike LockItem, this takes away default items too.
    /// </summary>
    public void ForceLockItem(InventoryKey key)
    {
        _unlockedSet.Remove(key);
        Remove(key);
    }

    /// <summary>The child has used the item, so it is no longer new.</summary>
    public void UseUnlockable(InventoryKey key)
    {
        if (Find(key) is not { } item)
            return;
        item.IsNew = false;
        MarkDirty();
    }

    public Dictionary<InvType, HashSet<string>> OldGetPlayerUnlocks() => ByKind(_playerUnlocks);
    public Dictionary<InvType, HashSet<string>> OldGetNewUnlocks() => ByKind(_newUnlocks);

    /// <summary>
    /// Call it only once the old ids have become items, for they are gone afterwards. A merge with
    /// a copy that still holds such lists brings them back.
    /// </summary>
    public void ClearLegacySaveData()
    {
        _playerUnlocks.Clear();
        _newUnlocks.Clear();
        MarkDirty();
    }

    protected override void Merge(RewardsRecord server, RecordMerge merge)
    {
        // TakeLarger may write to either side, so the lines are gathered in two texts and logged
        // as two sections at the end.
        var serverLines = new StringBuilder("Server Changes:").AppendLine();
        var localLines = new StringBuilder("Local Changes:").AppendLine();
        // The larger value wins. With 3 eggs here and 5 in the copy, Eggs becomes 5 and
        // LocalChanged is set; with 5 here and 3 there it stays 5 and ServerChanged is set; equal
        // values do nothing. The counters not named here, and the times, keep their local values.
        TakeLarger("Eggs To:", ref _eggs, server._eggs);
        TakeLarger("LastRewardIndex To:", ref _lastRewardIndex, server._lastRewardIndex);
        TakeLarger("Creativity Meter To:", ref _creativityMeter, server._creativityMeter);

        AddLine(localLines, "Player Unlocks:");
        TakeUnlocks(_playerUnlocks, server._playerUnlocks);
        // An item known to both keeps its local state. ExceptBy has read all local keys before it
        // yields the first item, so the list can grow while the result is being added.
        _unlockedItems.AddRange(server._unlockedItems.ExceptBy(_unlockedItems.Select(item => item.Key), item => item.Key));
        AddLine(localLines, "New Unlocks:");
        TakeUnlocks(_newUnlocks, server._newUnlocks);

        merge.Section(serverLines.ToString());
        merge.Section(localLines.ToString());

        void TakeLarger(string label, ref int local, int other)
        {
            if (local > other)
            {
                merge.ServerChanged = true;
                AddLine(serverLines, label + local);
            }
            else if (other > local)
            {
                local = other;
                merge.LocalChanged = true;
                AddLine(localLines, label + local);
            }
        }

        void TakeUnlocks(List<UnlockData> local, List<UnlockData> others)
        {
            foreach (var other in others)
            {
                // Lists are matched by kind. A kind missing here is taken over as the copy's own
                // object, not as a duplicate of it; for a kind that both have, known.Merge takes
                // in the ids.
                if (local.Find(data => data.Type == other.Type) is not { } known)
                {
                    local.Add(other);
                    merge.LocalChanged = true;
                    AddLine(localLines, $"Added:{other.Type} List");
                }
                else if (known.Merge(other.Unlocked))
                {
                    AddLine(localLines, $"Added Items To :{other.Type} List");
                }
            }
        }

        static void AddLine(StringBuilder lines, string line) => lines.AppendLine($"            {line}");
    }

    /// <summary>
    /// Grouping comes first because ToDictionary throws on a repeated key. Two entries of one kind
    /// with "a", "b" and "b", "c" become one set of "a", "b", "c".
    /// </summary>
    private static Dictionary<InvType, HashSet<string>> ByKind(List<UnlockData> unlocks) =>
        unlocks.GroupBy(data => data.Type)
            .ToDictionary(kind => kind.Key, kind => kind.SelectMany(data => data.Unlocked).ToHashSet());

    private UnlockItem? Find(InventoryKey key) => _unlockedItems.Find(item => item.Key == key);

    /// <summary>
    /// Takes out the first entry with this key, and marks the record only if there was one.
    /// </summary>
    private void Remove(InventoryKey key)
    {
        if (Find(key) is { } item && _unlockedItems.Remove(item))
            MarkDirty();
    }

    /// <summary>
    /// Marks the record even when the value is the same as before.
    /// </summary>
    private void Set<T>(ref T field, T value)
    {
        field = value;
        MarkDirty();
    }
}
