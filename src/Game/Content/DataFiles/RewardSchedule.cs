namespace Pelmora.Content.DataFiles;

/// <summary>The kinds of prizes, in an order that goes round for ever.</summary>
public sealed class RewardSchedule : DataFile
{
    /// <summary>For the chest of the meter.</summary>
    public List<InvType> RewardTypes = [];

    /// <summary>For the chests that are found in the world.</summary>
    public List<InvType> WorldRewardTypes = [];
    public List<RewardTypeAction> RewardActions = [];
}

/// <summary>Where prizes of a kind can be tried out.</summary>
public sealed class RewardTypeAction
{
    public InvType Type;
    [NamesLocation] public string Location = "";
    public string StateData = "";
}
