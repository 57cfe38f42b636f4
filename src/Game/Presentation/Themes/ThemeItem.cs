/*
 * Holds one season's data and keeps account of the rewards that can still be drawn from it. The
 * constructor sorts the keys that are still locked: those from Rewards go into _availableUnlocks
 * and into the manager's ThemeLocked, those from Unlocks into ThemeLocked only. GetRandomReward
 * draws from the list, and MakeRewardAvailable and RemoveFromAvailable change both collections
 * together.
 */
namespace Pelmora.Presentation.Themes;

/// <summary>A season in the running game.</summary>
public sealed class ThemeItem
{
    private readonly ThemeManager _manager;

    /// <summary>What the child can still win, and has not been promised yet.</summary>
    private readonly List<InventoryKey> _availableUnlocks = [];

    internal ThemeItem(ThemeManager manager, ThemeData data)
    {
        (_manager, Data) = (manager, data);
        // The name must match exactly, capitals included; one that matches nothing gives the
        // enum's zero value.
        Type = Array.Find(Enum.GetValues<ThemeType>(), type => $"{type}" == data.ThemeName);
        DanceOffBackgroundColor = ReadColor(data.DanceOffBackgroundColor);
        ProcessAvailableUnlocks();
    }

    public string ThemeId => Data.Id;
    public ThemeType Type { get; }
    public ThemeData Data { get; }

    /// <summary>There once the season has begun.</summary>
    public ThemeDecorDefinition? DecorDefinition { get; internal set; }
    public string DanceOffBackgroundAsset => Data.DanceOffBackground;
    public string DressUpBackgroundAsset => Data.DressUpBackground;
    public string DressUpPlatformAsset => Data.DressUpPlatform;
    public Color DanceOffBackgroundColor { get; }

    /// <summary>Whether a group of rewards has this key's id, whatever the group holds.</summary>
    public bool IsRewardFromTheme(InventoryKey key) =>
        Data.Rewards.Exists(reward => reward.Id == key.ID && reward.Type == key.InvType);

    public void MakeRewardAvailable(InventoryKey key)
    {
        // Keeps a key from standing in the list twice, as RemoveFromAvailable takes out only one
        // entry.
        if (!_availableUnlocks.Contains(key))
            _availableUnlocks.Add(key);
        _manager.ThemeLocked.Add(key);
    }

    public void RemoveFromAvailable(InventoryKey key)
    {
        _availableUnlocks.Remove(key);
        _manager.ThemeLocked.Remove(key);
    }

    /// <summary>
    /// Null when nothing is left to draw. Unless remove is true, the key stays and a later call can
    /// give it again.
    /// </summary>
    public InventoryKey? GetRandomReward(bool remove)
    {
        if (_availableUnlocks.Count == 0)
            return null;
        var key = App.Current.Get<Chance>().Pick(_availableUnlocks);
        if (remove)
            RemoveFromAvailable(key);
        return key;
    }

    /// <summary>
    /// Gives one key for each unlocked id: an entry with three ids yields three keys, all of that
    /// entry's Type.
    /// </summary>
    internal static IEnumerable<InventoryKey> KeysOf(IEnumerable<UnlockData> unlocks) =>
        unlocks.SelectMany(unlock => unlock.Unlocked.Select(id => new InventoryKey(unlock.Type, id)));

    private static Color ReadColor(string digits)
    {
        // "F8C" is short for "FF88CC".
        if (digits.Length is 3 or 4)
            digits = string.Concat(digits.Select(digit => new string(digit, 2)));
        // Text that cannot be read as a colour gives white.
        return Color.TryParse(digits, out var color) ? color : Color.White;
    }

    private void ProcessAvailableUnlocks()
    {
        foreach (var key in KeysOf(Data.Rewards).Where(IsLocked))
            MakeRewardAvailable(key);
        // These stay out of _availableUnlocks, so being listed here does not make a key drawable.
        _manager.ThemeLocked.UnionWith(KeysOf(Data.Unlocks).Where(IsLocked));

        static bool IsLocked(InventoryKey key) => !Managers.UnlocksManager.IsUnlocked(key.InvType, key.ID);
    }
}
