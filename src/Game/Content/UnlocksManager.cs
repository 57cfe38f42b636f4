using Pelmora.Presentation;
using Pelmora.Save;

namespace Pelmora.Content;

/// <summary>Knows which content items the child has.</summary>
public sealed class UnlocksManager : ManagerBase
{
    /// <summary>Gives the child an item; false when it has it already.</summary>
    public bool UnlockItem(string id, InvType type, UnlockType unlock, bool save, Date? expirationDate = null)
    {
        var key = new InventoryKey(type, id);
        if (SaveUtil.Rewards.GetPlayerUnlocked().Exists(item => item.Key == key))
            return false;
        SaveUtil.Rewards.UnlockItem(new(key, unlock, isNew: true, expirationDate));
        if (save)
            Managers.SaveManager?.StartSavePlayerRecordCoroutine(SaveRecordType.Rewards, force: true);
        return true;
    }

    /// <summary>Takes in what a merge with the cloud copy has brought.</summary>
    public IEnumerator<Step> RefreshSaveData()
    {
        yield break;
    }
}
