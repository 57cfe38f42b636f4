namespace Pelmora.Content.DataFiles;

/// <summary>Items that are taken back from every child.</summary>
[DataAsset("RemovedRewardsData")]
public sealed class RemoveRewardsData : DataFile
{
    public List<RewardedData> Rewards = [];
}

public sealed class RewardedData : BaseData
{
    public InvType Type;
    public List<string> Items = [];
}
