namespace Pelmora.Progression;

/// <summary>How much an activity was worth.</summary>
public enum CreativityRewardSize
{
    Small,
    Medium,
    Large,
    Fill,
    TwoStepFill,
}

/// <summary>What came of some creativity dust.</summary>
public enum CreativityFillReturnType
{
    Fail,
    FillMeter,
    RewardContinue,

    /// <summary>The child has followed its prize to another place.</summary>
    RewardLink,
}

public delegate void CreativityFillComplete(CreativityFillReturnType result);

/// <summary>Fills the reward meter and pays out what it earns.</summary>
public sealed class RewardManager : ManagerBase
{
    private const int FullMeter = 100;

    /// <summary>Eggs that were won and have not hatched.</summary>
    public int NewEggs => SaveUtil.Rewards.Eggs;

    /// <summary>One of them has hatched.</summary>
    public void UseEgg() => SaveUtil.Rewards.Eggs = Math.Max(0, NewEggs - 1);

    public int GetAmountForSize(CreativityRewardSize size)
    {
        var rest = Math.Max(0, FullMeter - SaveUtil.Rewards.CreativityMeter);
        return size switch
        {
            CreativityRewardSize.Small => 8,
            CreativityRewardSize.Medium => 15,
            CreativityRewardSize.Large => 35,
            CreativityRewardSize.TwoStepFill when rest > 1 => rest - 1,
            _ => rest,
        };
    }

    public void AddCreativityDust(CreativityRewardSize size, CreativityFillComplete? onComplete = null) =>
        AddCreativityDust(GetAmountForSize(size), onComplete);

    /// <summary>Fills the meter, and tells when all that follows is over.</summary>
    public void AddCreativityDust(int amount, CreativityFillComplete? onComplete = null)
    {
        SaveUtil.Rewards.CreativityMeter = Math.Min(FullMeter, SaveUtil.Rewards.CreativityMeter + amount);
        Signal.Send(SignalType.CreativityAwarded, (float)amount);
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Rewards, force: false);
        onComplete?.Invoke(CreativityFillReturnType.FillMeter);
    }

    /// <summary>Gives the child all prizes that were chosen ahead.</summary>
    public void UnlockQueue() { }

    /// <summary>How many prizes of the current season were chosen.</summary>
    public int RewardsForCurrentTheme { get; private set; }

    /// <summary>Forgets the prizes that were chosen ahead.</summary>
    public void ClearQueue(bool clearThemeCount)
    {
        Log.Warning("[RewardMgr] Clearing the Reward Queue.", isRoutine: true);
        if (clearThemeCount)
            ClearThemeCount();
    }

    public void ClearThemeCount()
    {
        RewardsForCurrentTheme = 0;
        SaveUtil.Rewards.CurrentThemeRewardCount = 0;
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Rewards, force: true);
    }

    /// <summary>Chooses the next prizes, then runs the action.</summary>
    public void FillRewardQueue(Action? end) => end?.Invoke();

    /// <summary>Takes in what a merge with the cloud copy has brought.</summary>
    /// <param name="refreshFill">Also shows it in the meter, when that is open.</param>
    public IEnumerator<Step> RefreshSaveData(bool refreshFill)
    {
        yield break;
    }

    public override void ShutDown(Action? onComplete = null)
    {
        InitState = InitState.Uninitialized;
        onComplete?.Invoke();
    }
}
