namespace Pelmora.Progression;

/// <summary>The gifts, in their order.</summary>
public sealed class RewardSchedule : DataFile;
