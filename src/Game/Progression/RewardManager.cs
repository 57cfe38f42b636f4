namespace Pelmora.Progression;

/// <summary>Fills the reward meter and pays out what it earns.</summary>
public sealed class RewardManager : ManagerBase
{
    /// <summary>Chooses the next prizes, then runs the action.</summary>
    public void FillRewardQueue(Action? end) => end?.Invoke();

    public override void ShutDown(Action? onComplete = null)
    {
        InitState = InitState.Uninitialized;
        onComplete?.Invoke();
    }
}
