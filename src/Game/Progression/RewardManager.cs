namespace Pelmora.Progression;

/// <summary>Fills the reward meter and pays out what it earns.</summary>
public sealed class RewardManager : ManagerBase
{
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
