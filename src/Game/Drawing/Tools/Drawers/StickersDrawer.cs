namespace Pelmora.Drawing.Tools.Drawers;

/// <summary>
/// The stickers. While the drawer is open, the canvas keeps the sticker that was being moved: it is drawn onto the page when the
/// child takes something else, and given back when it does not.
/// </summary>
public sealed class StickersDrawer : ColoringDrawer
{
    private StickerItem? _selectedSticker;
    private bool _stickerOrToolChosen;

    public required InfiniteGroupScroll GroupScroll { get; set; }

    protected override InfiniteScroll? MainScroll => GroupScroll;

    /// <summary>The tool box has heard of a chosen sticker.</summary>
    public void HandleStickerSelect(StickerItem sticker)
    {
        (_selectedSticker, _stickerOrToolChosen) = (sticker, true);
        ToolBox.SetSelected(sticker.Id);
    }

    /// <summary>The tool box has heard of another tool.</summary>
    public void HandleToolSelect()
    {
        _stickerOrToolChosen = true;
        Surface?.StickerSurface?.DrawSticker();
    }

    protected override void Activate()
    {
        var inventory = Managers.Inventory;
        _selectedSticker =
            inventory.GetItem<StickerItem>(InvType.Sticker, SelectedId.Length > 0 ? SelectedId : Hud?.SelectedSticker ?? "");
        var stickers = inventory.GetUnlockedItemList<StickerItem>(InvType.Sticker);
        Array.Sort(stickers, new StickerComparer());
        GroupScroll.HorzSpacing = 130;
        GroupScroll.SetGroupedItems(
            stickers, Managers.DataHub.GetData<StickersData>()?.Groups ?? [], ToolBox, InvType.Sticker,
            "Sticker_Swatch", _selectedSticker);
        GroupScroll.SetSelected(_selectedSticker);
    }

    protected override void HandleClose()
    {
        base.HandleClose();
        if (!_stickerOrToolChosen && _selectedSticker != null)
            Surface?.StickerSurface?.HandleReselectSticker();
    }
}
