namespace Pelmora.Content.DataFiles;

/// <summary>Settings of the whole game; there are none yet.</summary>
public sealed class GameConfigData : DataFile;
