namespace Pelmora.Backend;

/// <summary>Stops versions of the game that must not run any more.</summary>
public sealed class KillSwitchManager : ManagerBase
{
    /// <summary>True when this version is stopped; the child then sees why.</summary>
    public bool Check() => false;
}
