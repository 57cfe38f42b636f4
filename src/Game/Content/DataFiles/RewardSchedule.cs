namespace Pelmora.Content.DataFiles;

/// <summary>The gifts, in their order.</summary>
public sealed class RewardSchedule : DataFile;
