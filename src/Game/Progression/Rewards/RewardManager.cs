using Pelmora.Engine.Platform;

namespace Pelmora.Progression.Rewards;

/// <summary>
/// Takes the creativity dust that activities pay into one meter, and gives a prize each time it is full. Prizes are picked ahead,
/// with their pictures, so that one can be shown the moment it is earned.
/// </summary>
public sealed partial class RewardManager : ManagerBase
{
    [NamesDialog] internal const string MeterDialog = "RewardFillDialog";
    [NamesDialog] internal const string RevealDialog = "RewardDialog";
    internal const string DialogCanvas = "Perspective";

    private readonly UnseenPrizes _unseen = new();
    private int _currentFill;
    private bool _initialized;

    /// <summary>The dust that fills the meter.</summary>
    public int FillThreshold { get; set; } = 100;

    /// <summary>Dust counts this much more while the next prize is one of the season.</summary>
    public float ThemeMultiplier { get; set; } = 1.5f;
    public Picture? EggSprite { get; set; }

    /// <summary>Asks for a rating after a few prizes, although it is the child who plays then.</summary>
    public bool AllowRateAppForKids { get; set; }

    public float PercentFill => (float)_currentFill / FillThreshold;

    /// <summary>Nothing is earned while the child is being led through its first steps.</summary>
    public bool RewardsActive => _initialized && TutorialManager.ForcedTutorialComplete;

    /// <summary>None while it is not loaded.</summary>
    internal static RewardFill_Ctrl? Meter => Managers.DialogManager.GetDialog(MeterDialog) as RewardFill_Ctrl;

    private static RewardsRecord Record => SaveUtil.Rewards;
    private static bool IsNewRewardDay => WorldEnvironment.IsNextDay(Record.LastRewardTime);

    public override IEnumerator<Step> RunInitialization()
    {
        yield return Step.Through(RefreshSaveData(refreshFill: false));
        LoadRewardSchedule();
        _rewardQueue.AimAfterLast();
        _worldRewardQueue.AimAfterLast();
        if (IsNewRewardDay)
            Record.RewardsToday = 0;
        Listen(SignalType.LocationInitialized, location => location.Run(BringWaitingChest(location)));
        Listen(Lifecycle.Current.Closing, SaveBeforeTheEnd);
        InitState = InitState.Initialized;
    }

    public override IEnumerator<Step> RunSetup()
    {
        Empty(_rewardQueue);
        Empty(_worldRewardQueue);
        return base.RunSetup();
    }

    public override IEnumerator<Step> RunAssetLoad()
    {
        yield return Step.Through(FillRewardQueueInternal(_rewardQueue));
        yield return Step.Through(FillRewardQueueInternal(_worldRewardQueue));
        yield return Step.Through(_unseen.Load(_icons, EggSprite));
        _initialized = true;
    }

    public override IEnumerator<Step> Reset(Action<string>? finished = null)
    {
        LoadRewardSchedule();
        yield return Step.NextFrame;
        finished?.Invoke("");
    }

    /// <summary>Takes in what is saved, also after a merge with the cloud copy.</summary>
    /// <param name="refreshFill">Also shows it in the meter, when that is loaded.</param>
    public IEnumerator<Step> RefreshSaveData(bool refreshFill)
    {
        _currentFill = Math.Clamp(Record.CreativityMeter, 0, FillThreshold);
        (_rewardQueue.LastIndex, _worldRewardQueue.LastIndex) = (Record.LastRewardIndex, Record.LastWorldRewardIndex);
        RewardsEarnedThisTheme = Record.CurrentThemeRewardCount;
        if (refreshFill)
            Meter?.RefreshFill();

        // A save from before the prizes were counted.
        if (Record.TotalRewards == 0 && LastAwardIndex > 0)
        {
            Record.TotalRewards = Record.RewardsThisVersion = LastAwardIndex;
            yield return Step.Through(Managers.SaveManager.SavePlayerRecord(SaveRecordType.Rewards, force: false));
        }
    }

    public override void ShutDown(Action? onComplete = null)
    {
        EndAllFills();
        onComplete?.Invoke();
        InitState = InitState.Uninitialized;
    }

    private void SaveBeforeTheEnd()
    {
        if (CreditPendingDust())
            Lifecycle.Current.StayOpenFor(Run(Managers.SaveManager.SaveAndMoveOn()));
    }
}
