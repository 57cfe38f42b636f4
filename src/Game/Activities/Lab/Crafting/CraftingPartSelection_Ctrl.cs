namespace Pelmora.Activities.Lab.Crafting;

/// <summary>The tray with all parts that the child has for one craftable, sorted by where they belong.</summary>
public sealed class CraftingPartSelection_Ctrl : DialogController
{
    private const float Spacing = 700;

    public required InfiniteScroll Scroll { get; set; }

    /// <summary>The child has nothing to choose from.</summary>
    public bool IsEmpty { get; private set; }

    /// <summary>Fills the tray. In the middle lies something new, or else what changes the toy when it is taken.</summary>
    public void Setup(string craftableId, Craftable toy)
    {
        var items = GetItems(craftableId);
        Scroll.HorzSpacing = Spacing;
        IsEmpty = items.Length == 0;
        if (IsEmpty)
            return;
        var start = Array.Find(items, item => Managers.UnlocksManager.IsNewContent(InvType.CraftingUI, item.Id))
            ?? Array.Find(items, item => toy.GetSection(item.CraftableSectionId)?.CurrentPartId != item.Id)
            ?? items[0];
        Scroll.SetGroupedItems(GroupItems(items), this, InvType.CraftingUI, "CraftablePart_Swatch",
            "CraftablePartDividerModule", start);
    }

    public static CraftablePartUIItem[] GetItems(string craftableId) =>
        [.. Managers.Inventory.GetUnlockedItemList<CraftablePartUIItem>(InvType.CraftingUI)
            .Where(item => item.CraftableId == craftableId)];

    /// <summary>Named groups are in the order of their items; the parts of a section stay as they come.</summary>
    public static CraftablePartUIItem[][] GroupItems(IEnumerable<CraftablePartUIItem> items) =>
    [
        .. items.GroupBy(item => item.Group is { Length: > 0 } group ? group : item.CraftableSectionId)
            .Select(group => group.OrderBy(item => item.Group is { Length: > 0 } ? item.Order : 0).ToArray()),
    ];
}
