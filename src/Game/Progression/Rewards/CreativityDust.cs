namespace Pelmora.Progression.Rewards;

/// <summary>How much an activity was worth.</summary>
public enum CreativityRewardSize
{
    Small,
    Medium,
    Large,

    /// <summary>The rest of the meter.</summary>
    Fill,

    /// <summary>One short of the rest, so that twice fills the meter; for those who try the game out.</summary>
    TwoStepFill,
}

/// <summary>What came of some creativity dust.</summary>
public enum CreativityFillReturnType
{
    Fail,
    FillMeter,
    RewardContinue,

    /// <summary>The child has followed its prize to another place, so whoever has paid must not lead it anywhere.</summary>
    RewardLink,
}

public delegate void CreativityFillComplete(CreativityFillReturnType result);
