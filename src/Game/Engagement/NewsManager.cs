namespace Pelmora.Engagement;

/// <summary>Tells of what is new in the game.</summary>
public sealed class NewsManager : ManagerBase
{
    public bool IsShowingNews { get; private set; }

    /// <summary>Queues an alert for each news that was not seen yet, or long ago.</summary>
    public void EvaluateForNewNews() { }

    /// <summary>Shows the next alert that is due.</summary>
    public IEnumerator<Step> EvaluateShowAlert()
    {
        yield break;
    }

    public void StartNewSession() { }
}
