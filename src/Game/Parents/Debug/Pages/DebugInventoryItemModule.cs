/*
 * Shows one item with marks for how it was unlocked, and lets a touch flip that. The page fills it
 * through SetUp; a touch changes the row at once and then tells the page, which does the real
 * unlocking or locking.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Debug.Pages;

/// <summary>An item of the inventory. A touch gives it to the child or takes it away.</summary>
public sealed class DebugInventoryItemModule : DialogModule
{
    private DebugInventoryContent? _ctrl;
    private InvType _type;
    private string _id = "";

    public required Image Icon { get; set; }
    public required Text ItemName { get; set; }
    public required Text Id { get; set; }
    public required Node Check { get; set; }

    /// <summary>It came out of a chest.</summary>
    public required Node RewardCheck { get; set; }

    /// <summary>It came with a season.</summary>
    public required Node ThemeCheck { get; set; }
    public required Node NewMarker { get; set; }
    public bool Unlock { get; private set; }

    public void SetUp(
        string id, string displayName, Picture? icon, bool isUnlocked, DebugInventoryContent page, InvType type,
        UnlockType unlock, bool isNew)
    {
        (_ctrl, _type, _id, Unlock) = (page, type, id, isUnlocked);
        (Icon.Picture, ItemName.Content, Id.Content) = (icon, displayName, id);
        Check.IsSwitchedOn = isUnlocked;
        // At most one of the chest and theme marks is on, as they test the same value; for other
        // sources both are off.
        RewardCheck.IsSwitchedOn = unlock == UnlockType.Chest;
        ThemeCheck.IsSwitchedOn = unlock == UnlockType.Theme;
        NewMarker.IsSwitchedOn = isNew;
    }

    public void ToggleDefaultUnlock()
    {
        // Unlock is flipped first and the check takes the new value, so the two stay equal. The
        // page gets the state wanted, not a request to flip.
        Check.IsSwitchedOn = Unlock = !Unlock;
        _ctrl?.ToggleDefaultUnlock(_type, _id, Unlock);
    }
}
