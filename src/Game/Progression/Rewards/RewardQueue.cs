namespace Pelmora.Progression.Rewards;

/// <summary>A schedule of prizes, how far the child has come in it, and the prizes that were picked ahead.</summary>
internal sealed class RewardQueue(bool isWorld)
{
    private int _nextIndex;

    public bool IsWorld => isWorld;
    public IReadOnlyList<InvType> Schedule { get; set; } = [];

    /// <summary>The place of the prize that was given last.</summary>
    public int LastIndex { get; set; }

    /// <summary>The next one to give comes first.</summary>
    public List<Reward> Picked { get; } = [];

    /// <summary>Picks for it now, or has done so last.</summary>
    public FrameTask? Filling { get; set; }

    /// <summary>The next pick follows the prize that was given last.</summary>
    public void AimAfterLast() => _nextIndex = LastIndex + 1;

    /// <summary>Gives the reward the next kind and moves on. Without a schedule there are only eggs.</summary>
    public void GetNextRewardType(Reward reward)
    {
        if (_nextIndex < 0 || _nextIndex >= Schedule.Count)
            _nextIndex = 0;
        reward.Type = Schedule.Count > 0 ? Schedule[_nextIndex] : InvType.Egg;
        (reward.ScheduleIndex, reward.UnlockSource) = (_nextIndex++, UnlockType.Chest);
    }

    public void MarkGiven(int index)
    {
        LastIndex = index;
        if (isWorld)
            SaveUtil.Rewards.LastWorldRewardIndex = index;
        else
            SaveUtil.Rewards.LastRewardIndex = index;
    }
}
