namespace Pelmora.Guidance;

/// <summary>Leads the child through what is new to it.</summary>
public sealed class TutorialManager : ManagerBase
{
    /// <summary>True while the tutorial of a freshly loaded location is being chosen.</summary>
    public bool TutorialInitializing { get; private set; }

    /// <summary>The id of the tutorial that leads the child right now; empty for none.</summary>
    public string CurrentRunningTutorial { get; private set; } = "";
}
