namespace Pelmora.Progression.Rewards;

// Picks prizes ahead. A picked item is set aside, so that no other pick takes it.
public sealed partial class RewardManager
{
    private const int TargetQueueSize = 3;
    private const string EggId = "Egg";

    private readonly RewardQueue _rewardQueue = new(isWorld: false);
    private readonly RewardQueue _worldRewardQueue = new(isWorld: true);
    private readonly Dictionary<InvType, RewardTypeAction> _rewardActions = [];
    private readonly RewardIcons _icons = new();

    /// <summary>How many prizes of the current season were picked.</summary>
    public int RewardsEarnedThisTheme { get; private set; }
    public int LastAwardIndex => _rewardQueue.LastIndex;
    public int LastWorldAwardIndex => _worldRewardQueue.LastIndex;

    /// <summary>Where prizes of a kind can be tried out; none when nowhere.</summary>
    public RewardTypeAction? GetActionForReward(InvType type) => _rewardActions.GetValueOrDefault(type);

    public void LoadRewardSchedule()
    {
        _rewardQueue.Schedule = [];
        if (Managers.DataHub.GetData<RewardSchedule>() is not { } schedule)
            return;
        (_rewardQueue.Schedule, _worldRewardQueue.Schedule) = ([.. schedule.RewardTypes], [.. schedule.WorldRewardTypes]);
        _rewardActions.Clear();
        schedule.RewardActions.ForEach(action => _rewardActions[action.Type] = action);
    }

    /// <summary>Picks the next prizes of the meter, then runs the action.</summary>
    public void FillRewardQueue(Action? end = null)
    {
        if (RewardsActive)
            Run(FillRewardQueueInternal(_rewardQueue, end));
        else
            end?.Invoke();
    }

    /// <summary>Puts back what was picked for the meter, as when a season begins.</summary>
    public void ClearQueue(bool clearThemeCount)
    {
        Log.Warning("[RewardMgr] Clearing the Reward Queue.", isRoutine: true);
        if (clearThemeCount)
            ClearThemeCount();
        Empty(_rewardQueue);
        _rewardQueue.AimAfterLast();
        _worldRewardQueue.AimAfterLast();
    }

    public void ClearThemeCount()
    {
        RewardsEarnedThisTheme = Record.CurrentThemeRewardCount = 0;
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Rewards, force: true);
    }

    // For those who try the game out.

    public void ResetRewardQueue()
    {
        _icons.UnloadAllRewardIcons();
        _rewardQueue.Picked.Clear();
        FillRewardQueue();
    }

    /// <summary>Gives the child what was picked for the meter, without any show.</summary>
    public void UnlockQueue()
    {
        if (!RewardsActive)
            return;
        _icons.UnloadAllRewardIcons();
        foreach (var reward in _rewardQueue.Picked.Where(reward => reward.Type != InvType.Egg))
            Managers.UnlocksManager.UnlockItem(reward.InventoryKey, UnlockType.Debug, save: false);
        _rewardQueue.Picked.Clear();
    }

    /// <summary>Goes on after a place of a schedule; the action runs when the prizes from there on are picked.</summary>
    public void SetLastAwardIndex(int index, Action? end, bool worldReward)
    {
        var queue = worldReward ? _worldRewardQueue : _rewardQueue;
        queue.MarkGiven(index);
        queue.AimAfterLast();
        Empty(queue);
        if (worldReward)
            Run(FillRewardQueueInternal(queue, end));
        else
            FillRewardQueue(end);
    }

    private static bool IsOwned(Reward reward) =>
        reward.Type != InvType.Egg && Managers.UnlocksManager.GetUnlockState(reward.Type, reward.Id).Unlock != UnlockType.None;

    private IEnumerator<Step> FillRewardQueueInternal(RewardQueue queue, Action? end = null)
    {
        DropOwned(queue);
        while (queue.Picked.Count < TargetQueueSize)
        {
            if (queue.Filling is not { Running: true })
                queue.Filling = Run(AddRewardToQueue(queue));
            if (queue.Filling.Running)
                yield return Step.After(queue.Filling);
        }

        end?.Invoke();
    }

    /// <summary>Adds one prize: an egg when a whole round of the schedule has brought nothing else.</summary>
    private IEnumerator<Step> AddRewardToQueue(RewardQueue queue)
    {
        for (var tries = queue.Schedule.Count + 1; tries > 0; tries--)
        {
            if (PickNextReward(queue) is not { } reward)
            {
                Log.Message("Reward could not be picked, Try again.");
                yield return Step.NextFrame;
                continue;
            }

            Reward? loaded = null;
            yield return Step.Through(_icons.LoadRewardIcon(reward, EggSprite, result => loaded = result));
            if (loaded is { Icon: not null })
            {
                queue.Picked.Add(reward);
                yield break;
            }

            // It stays set aside, so that the next pick is another one.
            Log.Warning($"[RewardMgr] Icon failed to load for Reward: {reward}");
        }

        queue.Picked.Add(new() { Id = EggId, Type = InvType.Egg, Icon = EggSprite, ScheduleIndex = queue.LastIndex,
            UnlockSource = UnlockType.Chest });
    }

    /// <summary>None when what is left of the next kind is not for chests.</summary>
    private Reward? PickNextReward(RewardQueue queue)
    {
        var (reward, unlocks) = (new Reward(), Managers.UnlocksManager);
        if (Managers.ThemeManager.GetThemeReward(reward))
        {
            (reward.Quantity, reward.ScheduleIndex, reward.UnlockSource) = (1, ++RewardsEarnedThisTheme, UnlockType.Theme);
            unlocks.ReserveLockedReward(reward.InventoryKey);
            return reward;
        }

        for (var places = Math.Max(1, queue.Schedule.Count); places > 0; places--)
        {
            queue.GetNextRewardType(reward);
            if (unlocks.CanUnlockType(reward.Type))
                return Reserve(reward);
            Log.Warning($"[RewardMgr] Could not unlock reward of type: {reward.Type} at index: {LastAwardIndex}",
                isRoutine: true);
        }

        return null;
    }

    private Reward? Reserve(Reward reward)
    {
        if (reward.Type == InvType.Egg)
        {
            reward.Id = EggId;
            return reward;
        }

        // What was set aside is forgotten whenever the child's things are read anew, as after a merge with the cloud copy.
        foreach (var picked in _rewardQueue.Picked.Concat(_worldRewardQueue.Picked))
            Managers.UnlocksManager.ReserveLockedReward(picked.InventoryKey);
        Managers.UnlocksManager.ReserveLockedRewardType(reward);
        return reward.Id.Length > 0 ? reward : null;
    }

    /// <summary>A season or another computer may have brought the child something that waits here.</summary>
    private void DropOwned(RewardQueue queue)
    {
        queue.Picked.FindAll(IsOwned).ForEach(_icons.UnloadRewardIcon);
        queue.Picked.RemoveAll(IsOwned);
    }

    private void Empty(RewardQueue queue)
    {
        foreach (var reward in queue.Picked)
        {
            _icons.UnloadRewardIcon(reward);
            if (reward.Type != InvType.Egg && !IsOwned(reward))
                Managers.UnlocksManager.UnreserveLockedReward(reward.InventoryKey);
        }

        queue.Picked.Clear();
    }
}
