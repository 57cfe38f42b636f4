namespace Pelmora.Content.DataFiles;

/// <summary>What every child has from the start.</summary>
[DataAsset("DefaultUnlocksData")]
public sealed class UnlocksData : DataFile
{
    public List<UnlockData> Unlocks = [];

    /// <summary>Only items of these kinds can be locked.</summary>
    public List<InvType> UnlockableTypes = [];
}
