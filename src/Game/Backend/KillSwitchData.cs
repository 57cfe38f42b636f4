namespace Pelmora.Backend;

/// <summary>Versions of the game that are too old to play.</summary>
public sealed class KillSwitchData : DataFile;
