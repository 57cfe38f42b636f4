namespace Pelmora.Presentation.Themes;

/// <summary>
/// Dresses the game for the seasons of its calendar "ThemeCalendar": colours, things in the locations, sounds, and content that
/// the child has for as long as the season lasts. Of several seasons at once, the one that began last is the current one.
/// </summary>
public sealed class ThemeManager : ManagerBase
{
    private const int RewardsPerEgg = 5;

    private readonly Dictionary<string, ThemeItem> _themes = [];
    private readonly List<string> _active = [];
    private string _current = "";
    private Scheduler? _schedule;

    /// <summary>None between the seasons.</summary>
    public ThemeItem? CurrentTheme => _themes.GetValueOrDefault(_current);
    public ThemeType CurrentThemeType => CurrentTheme?.Type ?? ThemeType.None;

    /// <summary>In the order in which they began.</summary>
    public List<ThemeItem> ActiveThemes => [.. _active.Where(_themes.ContainsKey).Select(id => _themes[id])];

    /// <summary>What no ordinary reward may give away, because it belongs to some season.</summary>
    public HashSet<InventoryKey> ThemeLocked { get; } = [];

    public bool IsItemPartOfTheme(InventoryKey key) => ThemeLocked.Contains(key);

    public override IEnumerator<Step> RunInitialization()
    {
        Listen(SignalType.FinishShowNewsAlert, HandleThemeNewsFeedComplete);
        return base.RunInitialization();
    }

    public override IEnumerator<Step> RunSetup()
    {
        _themes.Clear();
        _active.Clear();
        ThemeLocked.Clear();
        (_current, _schedule) = ("", new());
        if (Managers.DataHub.GetData<ThemesData>() is { } calendar)
        {
            foreach (var theme in calendar.Themes)
                _themes[theme.Id] = new(this, theme);
            yield return Step.Through(_schedule.LoadSchedule(calendar.Schedule, HandleThemeStart, HandleThemeEnd));
        }

        InitState = InitState.Complete;
    }

    public override void ShutDown(Action? onComplete = null) =>
        StopListening(SignalType.FinishShowNewsAlert, HandleThemeNewsFeedComplete);

    /// <summary>Begins and ends what the calendar says by now. Sounds and music follow.</summary>
    public IEnumerator<Step> EvaluateCurrent()
    {
        if (_schedule == null)
            yield break;
        yield return Step.Through(_schedule.Evaluate());
        yield return Step.Through(Managers.SoundManager.FollowSeason());
        yield return Step.Through(Managers.MusicManager.FollowSeason());
    }

    /// <summary>Begins a season whatever the calendar says.</summary>
    public void ManuallySetActiveTheme(string id)
    {
        if (id.Length > 0)
            Run(HandleThemeStart(new(id), true));
    }

    /// <param name="lockContent">also takes back what the season has given</param>
    public void ManuallyEndTheme(string id, bool lockContent)
    {
        Run(HandleThemeEnd(new(id), true));
        if (!lockContent || !_themes.TryGetValue(id, out var theme))
            return;
        foreach (var key in ThemeItem.KeysOf(theme.Data.Unlocks))
            Managers.UnlocksManager.LockItem(key.ID, key.InvType, save: false);
        Run(Managers.SaveManager.SavePlayerRecord(SaveRecordType.Rewards, force: true));
    }

    /// <summary>What the season adds to the location that is shown now.</summary>
    public Template? GetDressingForCurrentLocation()
    {
        var location = Managers.LocationManager.CurrentLocationName;
        return CurrentTheme?.DecorDefinition?.SceneDressing.FirstOrDefault(dressing =>
            dressing.SceneName == location)?.SceneDressing;
    }

    /// <summary>Chooses the next prize of the season; false when it has none.</summary>
    public bool GetThemeReward(Reward reward)
    {
        if (CurrentTheme is not { } theme)
            return false;
        var given = Managers.RewardManager.RewardsEarnedThisTheme;
        if (given % RewardsPerEgg == RewardsPerEgg - 1 || given == 0 && SaveUtil.Rewards.TotalRewards == 0)
        {
            (reward.Id, reward.Type) = ("Egg", InvType.Egg);
            return true;
        }

        if (theme.GetRandomReward(remove: true) is not { } key)
            return false;
        (reward.Type, reward.Id) = key;
        return true;
    }

    /// <summary>Gives the child what belongs to a season until the game is closed, and tells what was new.</summary>
    /// <param name="isNew">false when the child has had it before, and it needs no badge again</param>
    public Dictionary<InvType, HashSet<string>> UnlockThemeContent(string id, bool isNew = true)
    {
        var unlocked = new Dictionary<InvType, HashSet<string>>();
        foreach (var unlock in _themes.GetValueOrDefault(id)?.Data.Unlocks ?? [])
        {
            if (!unlocked.TryGetValue(unlock.Type, out var ids))
                unlocked[unlock.Type] = ids = [];
            foreach (var item in Managers.UnlocksManager.SessionUnlockItemData(unlock, UnlockType.Theme, isNew))
            {
                ThemeLocked.Remove(new(unlock.Type, item));
                ids.Add(item);
            }
        }

        return unlocked;
    }

    private IEnumerator<Step> HandleThemeStart(Schedule schedule, bool newStart)
    {
        if (!_themes.TryGetValue(schedule.Reference, out var theme))
        {
            Log.Warning($"[ThemeMgr] A Theme started that cannot be found: {schedule.Reference}");
            yield break;
        }

        _active.Add(theme.ThemeId);
        if (theme.Data.DecorAsset.Length > 0)
        {
            yield return Step.Through(Managers.AssetBundleHelperManager.LoadAssetAsyncFromMap<ThemeDecorDefinition>(
                theme.Data.DecorAsset, true, decor => theme.DecorDefinition = decor ?? theme.DecorDefinition));
        }

        ActivateTheme(theme, newStart);
        if (!newStart)
            yield break;

        // The prizes that were chosen before the season are not its own.
        var isRefilled = false;
        Managers.RewardManager.ClearQueue(clearThemeCount: true);
        Managers.RewardManager.FillRewardQueue(() => isRefilled = true);
        yield return Step.Until(() => isRefilled);
    }

    private IEnumerator<Step> HandleThemeEnd(Schedule schedule, bool newEnd)
    {
        if (!newEnd)
            yield break;
        _active.Remove(schedule.Reference);
        Managers.RewardManager.ClearThemeCount();
        if (_current != schedule.Reference)
            yield break;
        _current = "";
        if (_active.Count > 0)
            ActivateTheme(_themes[_active[^1]], isNew: false);
        else
            Managers.Game.SetSectionGradients(null);
    }

    private void ActivateTheme(ThemeItem theme, bool isNew)
    {
        _current = _active[^1];
        if (theme.DecorDefinition is { } decor)
            Managers.Game.SetSectionGradients(decor.SectionsInfo);
        UnlockThemeContent(_current, isNew);
    }

    /// <summary>News that tell of a season's things give them at once, even before it begins.</summary>
    private void HandleThemeNewsFeedComplete(NewsData news)
    {
        if (news.Type != NewsType.NewContent)
            return;
        if (_themes.Values.FirstOrDefault(theme => theme.Data.NewsFeedId == news.Id) is { } theme)
            UnlockThemeContent(theme.ThemeId);
        else
            Log.Warning($"[ThemeMgr] Unable to lock content for theme. No theme with news feed: {news.Id} was found.");
    }
}
