namespace Pelmora.Progression.Rewards;

// A prize belongs to the child, and is being saved, before its chest is seen: nothing that happens to the show can take it away.
public sealed partial class RewardManager
{
    private const int RewardsBeforeRating = 3;

    /// <summary>Eggs that were won and have not hatched.</summary>
    public int NewEggs => Record.Eggs;

    /// <summary>One of them has hatched.</summary>
    public void UseEgg()
    {
        Record.Eggs = Math.Max(0, NewEggs - 1);
        AnalyticsLogReward("REWARD_USED", InvType.Egg, worldChest: false);
    }

    /// <summary>Gives the next prize of the meter, or of the chests in the world, and shows it.</summary>
    /// <param name="fishingChest">The chest of the world has come up on the fishing rod.</param>
    public void GiveNextReward(bool worldChest = false, bool fishingChest = false)
    {
        var queue = worldChest ? _worldRewardQueue : _rewardQueue;
        DropOwned(queue);
        if (queue.Picked is not [var reward, ..])
        {
            Run(FillRewardQueueInternal(queue, () => GiveNextReward(worldChest, fishingChest)));
            return;
        }

        queue.Picked.RemoveAt(0);
        if (!worldChest)
        {
            if (_currentFill >= FillThreshold)
                _currentFill -= FillThreshold;
            Record.CreativityMeter = _currentFill;
        }

        // Unlocking saves at once, and no save may hold the prize beside a meter that would earn it again.
        UnseenPrizes.Add(reward);
        Count(reward, queue, fishingChest);
        if (reward.Type == InvType.Egg)
            Record.Eggs++;
        else
            Managers.UnlocksManager.UnlockItem(reward.InventoryKey, UnlockType.Chest, save: true);

        Show(reward, worldChest, fishingChest);
        AnalyticsLogReward("REWARD_EARNED", reward.Type, worldChest);
        Signal.Send(SignalType.RewardEarned, reward.Type);
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Rewards, force: false);
        if (worldChest && queue.Picked.Count == 0)
            Run(FillRewardQueueInternal(queue));
    }

    /// <summary>Asks for a rating after the third prize, once in each version.</summary>
    public void EvaluateShowRateApp()
    {
        var admin = Managers.SaveManager.Admin;
        var count = admin.OriginalAppVersion == admin.LastAppVersion ? Record.RewardsThisVersion : Record.TotalRewards;
        if (AllowRateAppForKids && !admin.RatedApp && count >= RewardsBeforeRating)
            Run(ShowRateAppPrompt());
    }

    /// <summary>
    /// Shows prizes that were given. A child who is on its way sees them where it arrives, once all buttons of that place are
    /// there to make room.
    /// </summary>
    internal void Reveal(IReadOnlyList<Reward> rewards, bool worldChest, bool fishingChest)
    {
        Run(TakeTurn());

        IEnumerator<Step> TakeTurn()
        {
            using var turn = Attention.Ask(Moment.Prize);
            yield return Step.Until(() => !Managers.LocationManager.IsOnTheWay
                && WorldEnvironment.S_World_Environment is null or { QuickNav: not null } && turn.HasCome);
            Managers.DialogManager.ShowAsync<Reward_Ctrl>(RevealDialog, DialogCanvas,
                reveal => reveal.SetData(rewards, worldChest, fishingChest), success =>
                {
                    if (!success && !worldChest)
                        EndRewardAtOnce();
                });
            yield return Step.Until(() => Managers.DialogManager.GetDialog(RevealDialog) == null);
        }
    }

    /// <summary>The show of the meter's prize was cut short.</summary>
    internal void EndRewardAtOnce()
    {
        if (Meter is { } meter)
            meter.ResetInstant();
        else
            FinishGiveReward();
    }

    private void Show(Reward reward, bool worldChest = false, bool fishingChest = false)
    {
        _icons.UnloadRewardIcon(reward);
        if (!worldChest && Meter is { } meter)
            meter.GiveReward(reward);
        else
            Reveal([reward], worldChest, fishingChest);
    }

    private static void AnalyticsLogReward(string name, InvType type, bool worldChest)
    {
        var parameters = new Dictionary<string, object> { ["type"] = type.ToString(), ["world_chest"] = worldChest };
        Managers.AnalyticsManager.AddSessionParameters(parameters);
        Managers.AnalyticsManager.LogEvent(name, parameters);
    }

    private static void Count(Reward reward, RewardQueue queue, bool fishingChest)
    {
        if (reward.UnlockSource == UnlockType.Theme)
            Record.CurrentThemeRewardCount = reward.ScheduleIndex;
        else
            queue.MarkGiven(reward.ScheduleIndex);
        Record.TotalRewards++;
        Record.RewardsThisVersion++;
        Record.RewardsToday = IsNewRewardDay ? 1 : Record.RewardsToday + 1;

        var now = Managers.TimeManager.UtcNow.Ticks;
        if (fishingChest)
            Record.LastFishingRewardTime = now;
        else if (queue.IsWorld)
            Record.LastWorldRewardTime = now;
        else
            Record.LastRewardTime = now;
    }

    private static IEnumerator<Step> ShowRateAppPrompt()
    {
        Managers.SaveManager.Admin.RatedApp = true;
        yield return Step.Through(Managers.SaveManager.SaveAdminData(force: false));
        if (StoreRatingPrompt.MayShow)
            StoreRatingPrompt.Show();
    }
}
