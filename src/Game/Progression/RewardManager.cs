using Pelmora.Save;

namespace Pelmora.Progression;

/// <summary>Fills the reward meter and pays out what it earns.</summary>
public sealed class RewardManager : ManagerBase
{
    /// <summary>Eggs that were won and have not hatched.</summary>
    public int NewEggs => SaveUtil.Rewards.Eggs;

    /// <summary>Gives the child all prizes that were chosen ahead.</summary>
    public void UnlockQueue() { }

    /// <summary>How many prizes of the current season were chosen.</summary>
    public int RewardsForCurrentTheme { get; private set; }

    /// <summary>Forgets the prizes that were chosen ahead.</summary>
    public void ClearQueue(bool clearThemeCount)
    {
        Log.Warning("[RewardMgr] Clearing the Reward Queue.");
        if (clearThemeCount)
            ClearThemeCount();
    }

    public void ClearThemeCount()
    {
        RewardsForCurrentTheme = 0;
        SaveUtil.Rewards.CurrentThemeRewardCount = 0;
        Managers.SaveManager?.StartSavePlayerRecordCoroutine(SaveRecordType.Rewards, force: true);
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
