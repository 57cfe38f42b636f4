namespace Pelmora.Engagement;

/// <summary>Knows whether the child is being taken somewhere by a link from outside.</summary>
public sealed class DeepLinkManager : ManagerBase
{
    /// <summary>From the change of location until what the link shows has been shown.</summary>
    public bool OpeningDeepLink { get; private set; }
}
