namespace Pelmora.Content;

/// <summary>How the child came by an item. Saves hold the numbers.</summary>
public enum UnlockType
{
    None,
    Default,
    Chest,
    Theme,
    Debug,
    Event,
}

/// <summary>One content item that the child has.</summary>
public sealed class UnlockItem
{
    public string Id = "";
    public InvType InvType;
    public UnlockType Unlock;

    /// <summary>Not used yet, so a badge points to it.</summary>
    public bool IsNew;

    /// <summary>The day from which the child has it no more; for good when it is not valid.</summary>
    public Date ExpirationDate = new();

    public UnlockItem() { }

    /// <summary>For an item that the child has not.</summary>
    public UnlockItem(InventoryKey key) => (InvType, Id) = key;

    public UnlockItem(InventoryKey key, UnlockType unlock, bool isNew, Date? expirationDate) : this(key)
    {
        (Unlock, IsNew, ExpirationDate) = (unlock, isNew, expirationDate ?? new());
    }

    public UnlockItem(UnlockItem other) : this(other.Key, other.Unlock, other.IsNew, other.ExpirationDate) { }

    public InventoryKey Key => new(InvType, Id);
    public bool DefaultUnlocked => Unlock == UnlockType.Default;
    public bool RewardUnlocked => Unlock == UnlockType.Chest;
    public bool ThemeUnlocked => Unlock == UnlockType.Theme;
    public bool EventUnlocked => Unlock == UnlockType.Event;
}
