namespace Pelmora.Activities.Pet.DressUp;

/// <summary>The row of all that the child has for its pets to wear, sorted by where it is worn.</summary>
public sealed class PetCostume_Ctrl : DialogController
{
    private const float Spacing = 410;

    private string _itemFocusID = "";

    public required InfiniteScroll Scroll { get; set; }

    /// <summary>The row begins with this thing in the middle, unless only others are new.</summary>
    public void SetFocus(string accessoryId) => _itemFocusID = accessoryId;

    protected override void OnInitialize()
    {
        var items = Managers.Inventory.GetUnlockedItemList<AccessoryUIItem>(InvType.AccessoryUI);
        var wanted = Array.Find(items, item => item.Id == _itemFocusID);
        var start = wanted != null && IsNew(wanted) ? wanted : Array.Find(items, IsNew) ?? wanted ?? items.FirstOrDefault();
        Scroll.HorzSpacing = Spacing;
        Scroll.SetGroupedItems(GroupItems(items), this, InvType.AccessoryUI, "Costume_Swatch", "CostumeDividerModule", start);
    }

    private static bool IsNew(AccessoryUIItem item) => Managers.UnlocksManager.IsNewContent(InvType.AccessoryUI, item.Id);

    private static AccessoryUIItem[][] GroupItems(AccessoryUIItem[] items) =>
        [.. items.GroupBy(item => item.Type).Select(group => group.ToArray())];
}
