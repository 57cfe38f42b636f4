namespace Pelmora.Guidance;

/// <summary>Shows with a moving hand what can be done.</summary>
public sealed class OnboardingManager : ManagerBase
{
    public void Stop() { }

    /// <summary>Takes in what a merge with the cloud copy has brought.</summary>
    public IEnumerator<Step> RefreshSaveData()
    {
        yield break;
    }
}
