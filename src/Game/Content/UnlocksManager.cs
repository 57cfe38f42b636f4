using System.Text;

namespace Pelmora.Content;

/// <summary>
/// Knows which content items the child has, which of them are new to it, and which can still be won. What lasts stands in the
/// child's <see cref="RewardsRecord"/> too.
/// </summary>
public sealed class UnlocksManager : ManagerBase
{
    private readonly OrderedDictionary<InventoryKey, UnlockItem> _unlockedItems = [];

    /// <summary>What can be drawn as a gift.</summary>
    private readonly HashSet<InventoryKey> _lockedItems = [];

    /// <summary>Everybody has all items of other kinds.</summary>
    private readonly HashSet<InvType> _unlockableTypes = [];

    public override IEnumerator<Step> RunInitialization()
    {
        yield return Step.Through(RefreshSaveData());
        InitState = InitState.Initialized;
    }

    public override IEnumerator<Step> Reset(Action<string>? finished = null)
    {
        yield return Step.Through(RunInitialization());
        finished?.Invoke("");
    }

    /// <summary>Works out anew what the child has, from the content and from what is saved.</summary>
    public IEnumerator<Step> RefreshSaveData()
    {
        // A hosted copy is merged before the data files are read; this manager's own start follows then.
        if (Managers.DataHub.InitState == InitState.Uninitialized)
            yield break;
        // All in one frame, so that nobody meets a table that is half filled.
        RemoveOldRewards();
        TakeDefaults();
        TakeSaved();
        FindLocked();
        Signal.Send(SignalType.UnlocksUpdated);
        yield return Step.Through(SaveRewards(force: false));
    }

    public bool IsUnlocked(InvType type, string id) =>
        !_unlockableTypes.Contains(type) || _unlockedItems.ContainsKey(new(type, id));

    public UnlockItem GetUnlockState(InvType type, string id) =>
        _unlockedItems.GetValueOrDefault(new(type, id)) ?? new(new InventoryKey(type, id));

    /// <summary>The child has not used it yet. Eggs are new as long as one waits.</summary>
    public bool IsNewContent(InvType type, string id) =>
        type == InvType.Egg && HasNewEggs || _unlockedItems.GetValueOrDefault(new(type, id)) is { IsNew: true };

    public bool HasNewContent(IReadOnlySet<InvType> types) =>
        types.Contains(InvType.Egg) && HasNewEggs
        || _unlockedItems.Any(pair => pair.Value.IsNew && types.Contains(pair.Key.InvType));

    /// <summary>Whether something of the kind can still be won.</summary>
    public bool CanUnlockType(InvType type) =>
        type == InvType.Egg || _unlockableTypes.Contains(type) && _lockedItems.Any(key => key.InvType == type);

    /// <summary>What a list shows first: something of the season, or else something new.</summary>
    public T? GetFeatureItem<T>(InvType type) where T : BaseInventoryData =>
        FeaturedKeys(type).Take(1).Select(Resolve<T>).FirstOrDefault();

    /// <summary>All of them, those of the season first.</summary>
    public List<T?> GetFeatureItems<T>(InvType type) where T : BaseInventoryData =>
        [.. FeaturedKeys(type).Select(Resolve<T>).Where(item => item != null || type is not (InvType.Page or InvType.GlowArt))];

    /// <summary>Gives the child an item for good, or until a day; false when it has it already.</summary>
    public bool UnlockItem(InventoryKey key, UnlockType unlock, bool save, Date? expirationDate = null)
    {
        if (!Open(key, unlock, expirationDate))
            return false;
        SaveUtil.Rewards.UnlockItem(_unlockedItems[key]);
        if (save)
            SaveAndRefresh();
        return true;
    }

    /// <inheritdoc cref="UnlockItem(InventoryKey, UnlockType, bool, Date?)"/>
    public bool UnlockItem(string id, InvType type, UnlockType unlock, bool save, Date? expirationDate = null) =>
        UnlockItem(new(type, id), unlock, save, expirationDate);

    /// <summary>Takes an item away; false when the child has it not.</summary>
    public bool LockItem(string id, InvType type, bool save)
    {
        var key = new InventoryKey(type, id);
        if (!_unlockedItems.Remove(key))
            return false;
        _lockedItems.Add(key);
        SaveUtil.Rewards.LockItem(key, force: true);
        if (save)
            SaveAndRefresh();
        return true;
    }

    /// <summary>Gives the child an item until the game ends, as a season does.</summary>
    public bool SessionUnlockItem(InventoryKey key, UnlockType unlock, bool isNew = true) => Open(key, unlock, null, isNew);

    /// <inheritdoc cref="SessionUnlockItem(InventoryKey, UnlockType, bool)"/>
    public bool SessionUnlockItem(string id, InvType type, UnlockType unlock, bool isNew = true) =>
        SessionUnlockItem(new(type, id), unlock, isNew);

    /// <returns>the ids that the child has not had before</returns>
    public List<string> SessionUnlockItemData(UnlockData data, UnlockType unlock, bool isNew = true) =>
        [.. data.Unlocked.Where(id => SessionUnlockItem(id, data.Type, unlock, isNew))];

    /// <summary>For what the child has made itself: nothing is saved here.</summary>
    public void AddUnlockedItem(InvType type, string id, UnlockType unlock, bool isNew)
    {
        var key = new InventoryKey(type, id);
        _unlockedItems.TryAdd(key, new(key, unlock, isNew, null));
    }

    /// <summary>The child has used the item, so it is no longer new.</summary>
    public void UseUnlockable(InvType type, string id)
    {
        var key = new InventoryKey(type, id);
        if (_unlockedItems.GetValueOrDefault(key) is not { } item)
            return;
        item.IsNew = false;
        SaveUtil.Rewards.UseUnlockable(key);
    }

    /// <summary>Takes back everything that the child has won.</summary>
    public void ClearPlayerUnlocks()
    {
        foreach (var (key, item) in _unlockedItems.ToArray())
        {
            if (item.RewardUnlocked || item.ThemeUnlocked || item.EventUnlocked)
                LockItem(key.ID, key.InvType, save: false);
        }

        Run(SaveRewards(force: true));
    }

    /// <summary>For those who try the game out.</summary>
    public void UnlockAllItems()
    {
        Managers.RewardManager.UnlockQueue();
        foreach (var key in _lockedItems.ToArray())
            UnlockItem(key, UnlockType.Debug, save: false);
        Run(SaveRewards(force: true));
    }

    /// <summary>Draws a gift of the reward's kind and sets it aside; without one the reward stays as it is.</summary>
    public void ReserveLockedRewardType(Reward reward)
    {
        var candidates = _lockedItems
            .Where(key => key.InvType == reward.Type
                && !Managers.ThemeManager.IsItemPartOfTheme(key)
                && Managers.AssetManager.IsRewardable(key.ID, key.InvType))
            .ToList();
        if (candidates.Count == 0)
            return;
        var chosen = Chance.Pick(candidates);
        reward.Id = chosen.ID;
        _lockedItems.Remove(chosen);
    }

    public void ReserveLockedReward(InventoryKey key) => _lockedItems.Remove(key);
    public void UnreserveLockedReward(InventoryKey key) => _lockedItems.Add(key);

    /// <summary>A list for people who look for a fault.</summary>
    public string PrintUnlocks()
    {
        var text = new StringBuilder().AppendLine("[UnlocksMgr] ITEM UNLOCK STATES:");
        Add("UNLOCKED", _unlockedItems.Keys);
        Add("LOCKED", _lockedItems);
        return text.ToString();

        void Add(string title, IEnumerable<InventoryKey> keys)
        {
            text.AppendLine(title).AppendLine("    Line Art:");
            foreach (var key in keys.Where(key => key.InvType == InvType.LineArt))
                text.AppendLine($"        {key.ID}");
        }
    }

    private static bool HasNewEggs => Managers.RewardManager.NewEggs > 0;

    private static IEnumerator<Step> SaveRewards(bool force) =>
        Managers.SaveManager.SavePlayerRecord(SaveRecordType.Rewards, force);

    private static T? Resolve<T>(InventoryKey key) where T : BaseInventoryData => key.InvType switch
    {
        InvType.Page or InvType.GlowArt => ItemOf<T>(Managers.ArtOrganizer.GetPage(key.ID)),
        InvType.PixelArt => ItemOf<T>(Managers.ArtOrganizer.GetPixelPage(key.ID)),
        _ => Managers.Inventory.GetItem<T>(key.InvType, key.ID),
    };

    private static T? ItemOf<T>(CataloguePage? page) where T : BaseInventoryData =>
        page == null ? null : new BaseInventoryData { Id = page.Id } as T;

    private bool Open(InventoryKey key, UnlockType unlock, Date? expirationDate, bool isNew = true)
    {
        if (!_unlockedItems.TryAdd(key, new(key, unlock, isNew, expirationDate)))
            return false;
        _lockedItems.Remove(key);
        return true;
    }

    private void SaveAndRefresh()
    {
        Run(SaveRewards(force: true));
        Managers.AssetManager.Refresh();
    }

    private IEnumerable<InventoryKey> FeaturedKeys(InvType type)
    {
        var season = Managers.ThemeManager.CurrentTheme?.Data.Unlocks.Find(unlock => unlock.Type == type)?.Unlocked ?? [];
        return season.Select(id => new InventoryKey(type, id)).Where(_unlockedItems.ContainsKey)
            .Concat(_unlockedItems.Where(pair => pair.Key.InvType == type && pair.Value.IsNew).Select(pair => pair.Key));
    }

    private static void RemoveOldRewards()
    {
        var removed = Managers.DataHub.GetData<RemoveRewardsData>()?.Rewards ?? [];
        foreach (var reward in removed)
            reward.Items.ForEach(id => SaveUtil.Rewards.ForceLockItem(new(reward.Type, id)));
    }

    private void TakeDefaults()
    {
        _unlockedItems.Clear();
        _unlockableTypes.Clear();
        if (Managers.DataHub.GetData<UnlocksData>() is not { } defaults)
            return;
        foreach (var unlock in defaults.Unlocks)
            unlock.Unlocked.ForEach(id => AddUnlockedItem(unlock.Type, id, UnlockType.Default, isNew: false));
        _unlockableTypes.UnionWith(defaults.UnlockableTypes);
    }

    private void TakeSaved()
    {
        var rewards = SaveUtil.Rewards;
        foreach (var item in rewards.GetPlayerUnlocked().ToArray())
        {
            if (item.ExpirationDate is { IsValid: true, IsCurrent: true })
                rewards.LockItem(item.Key, force: false);
            else
                _unlockedItems.TryAdd(item.Key, new(item));
        }

        if (rewards.HasLegacyData)
            TakeLegacy(rewards);
    }

    /// <summary>Older saves hold ids by kind.</summary>
    private void TakeLegacy(RewardsRecord rewards)
    {
        var newIds = rewards.OldGetNewUnlocks();
        foreach (var (type, ids) in rewards.OldGetPlayerUnlocks())
        {
            foreach (var id in ids)
            {
                var item =
                    new UnlockItem(new(type, id), UnlockType.Chest, newIds.GetValueOrDefault(type)?.Contains(id) == true, null);
                _unlockedItems[item.Key] = item;
                if (!rewards.GetPlayerUnlocked().Exists(known => known.Key == item.Key))
                    rewards.UnlockItem(item);
            }
        }

        rewards.ClearLegacySaveData();
    }

    private void FindLocked()
    {
        var (hub, released) = (Managers.DataHub, Managers.AssetManager);
        _lockedItems.Clear();
        Add(InvType.Instrument, hub.GetData<InstrumentsData>()?.Instruments);
        Add(InvType.Mold, released.MoldsData?.Molds);
        Add(InvType.MoldModifier, released.MoldsData?.MoldModifiers);
        Add(InvType.Pattern, released.PatternsData?.Patterns);
        Add(InvType.AccessoryUI, released.AccessoriesData?.Accessories);
        Add(InvType.Sticker, released.StickersData?.Stickers);
        Add(InvType.Stamp, hub.GetData<StampsData>()?.Stamps);
        Add(InvType.LineArt, hub.GetData<LineArtData>()?.LineArt);
        foreach (var page in released.ColoringPagesData?.Pages ?? [])
        {
            if (!_unlockedItems.ContainsKey(new(InvType.Page, page.Id))
                && !_unlockedItems.ContainsKey(new(InvType.GlowArt, page.Id)))
                AddKey(page.DoesGlow ? InvType.GlowArt : InvType.Page, page.Id);
        }

        foreach (var page in released.PixelPagesData?.PageSets.SelectMany(set => set.Pages) ?? [])
            AddKey(InvType.PixelArt, page.Name);
        Add(InvType.Tracing, hub.GetData<TracingPagesData>()?.Pages);

        void Add<T>(InvType type, List<T>? entries) where T : BaseData => entries?.ForEach(entry => AddKey(type, entry.Id));

        void AddKey(InvType type, string id)
        {
            if (!_unlockedItems.ContainsKey(new(type, id)))
                _lockedItems.Add(new(type, id));
        }
    }
}
