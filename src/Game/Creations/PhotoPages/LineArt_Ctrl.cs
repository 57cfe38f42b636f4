/*
 * Runs a dialog with a scroll of unlocked pictures and a scroll of group tabs, in a container that
 * slides up from below. OnInitialize loads the data and fills both, OnEnter jumps to the picture
 * selected last and opens the drawer, and OnExit closes it. A tapped module calls SelectItem,
 * which hides the dialog; a pulled one calls DragOutLineArt, which only slides the drawer away,
 * and SelectItem once it is let go.
 */
namespace Pelmora.Creations.PhotoPages;

/// <summary>A drawer of pictures without colours. A tap puts one onto the page, and so does pulling it out.</summary>
public sealed class LineArt_Ctrl : DialogController
{
    private const float ItemDistance = 340;
    private const float Depth = 1000;
    private const float CoverAlpha = 0.25f;

    private StickerItem[] _items = [];
    private IReadOnlyList<InventoryGroupData> _groups = [];
    private LineArtData? _data;
    private BaseInventoryData? _startItem;
    private LineArt_ScrollMod? _selectedItem;
    private LineArt_ScrollMod? _focusedItem;
    private KivTween.Set? _drawerAnim;
    /// <summary>
    /// Set when the slide down starts, not when it ends, so CloseDrawer already does nothing while
    /// the drawer is on its way.
    /// </summary>
    private bool _hidden = true;

    public required InfiniteGroupScroll ItemsScroll { get; set; }

    /// <summary>The tabs of the groups.</summary>
    public required InfiniteScroll GroupsScroll { get; set; }
    public required Node DrawerContainer { get; set; }
    public new required Graphic Cover { get; set; }

    /// <summary>
    /// Null while no picture has the focus; the tabs compare it with their own group in each
    /// update.
    /// </summary>
    public string? GroupInMiddle => ItemsScroll.FocusedModule?.BaseData.Group;

    public void SelectGroup(InventoryGroupData group) => ItemsScroll.JumpToFirstInGroup(group.Id);

    public void SelectItem(LineArt_ScrollMod item)
    {
        _selectedItem = item;
        Managers.DialogManager.Hide(Name);
    }

    public void DragOutLineArt(LineArt_ScrollMod item)
    {
        _selectedItem = item;
        HideDrawer(null);
    }

    public void UnselectSelectedItem() => _selectedItem = null;
    public void FocusOnItem(LineArt_ScrollMod item) => _focusedItem = item;
    public void UnfocusPage() => _focusedItem = null;

    /// <summary>
    /// While a picture is carried out, another finger must not close what it comes from, nor press what lies below.
    /// </summary>
    public void CloseDrawer()
    {
        if (!_hidden)
            Managers.DialogManager.Hide(Name);
    }

    /// <summary>The first picture of a group, for its tab.</summary>
    public Picture? PictureOf(InventoryGroupData group) =>
        (Array.Find(_items, item => item.Name == group.Asset) ?? Array.Find(_items, item => item.Group == group.Id))?.Sticker;

    public void ShowDrawer(Action? end)
    {
        _hidden = false;
        Slide("AnimateIn", Depth, 0.8f, EaseType.EaseOutQuint, CoverAlpha, end);
    }

    public void HideDrawer(Action? end)
    {
        _hidden = true;
        Slide("AnimateOut", -Depth, 0.3f, EaseType.EaseInQuad, 0, end);
    }

    protected override void OnInitialize()
    {
        // Has to come first: the scrolls are filled from _items and _groups, and the tabs ask
        // PictureOf, which searches _items.
        LoadData();
        ItemsScroll.HorzSpacing = ItemDistance;
        if (_items.Length > 0)
            ItemsScroll.SetGroupedItems(_items, _groups, this, InvType.LineArt, "LineArt_Module", _startItem);
        if (_groups.Count > 0)
            GroupsScroll.SetItems(_groups, this, InvType.LineArt, "LineArtGroup_Module");
        DrawerContainer.UseBox().Place = new(0, -Depth);
    }

    protected override void OnEnter()
    {
        ChooseStartItem();
        Managers.Game.Surface?.StickerSurface?.DeselectSticker();
        if (_selectedItem.Exists())
        {
            // Jumps before Unselect, which can call back into UnselectSelectedItem and so set
            // _selectedItem to null.
            ItemsScroll.JumpToItem(_selectedItem.BaseData);
            // What is selected cannot be pulled out, and the child may want another one of it.
            _selectedItem.Unselect();
        }

        ShowDrawer(Entered);
    }

    protected override void OnExit()
    {
        // After a picture was pulled out the drawer is already down, and another slide would first
        // put it back up at 0.
        if (_hidden)
            Exited();
        else
            HideDrawer(Exited);
    }

    private void LoadData()
    {
        _items = Managers.Inventory.GetUnlockedItemList<StickerItem>(InvType.LineArt);
        _data = Managers.DataHub.GetData<LineArtData>();
        // A group without an unlocked picture gets no tab. Without LineArtData there are no tabs,
        // but the pictures are still shown.
        _groups = _data == null
            ? []
            : [.. _data.Groups.Where(group => Array.Exists(_items, item => item.Group == group.Id)).Order()];
        ChooseStartItem();
    }

    /// <summary>
    /// The first one found wins: the picture selected last, the featured one, the default that the
    /// data names, then the first unlocked one. Null when there is none of these.
    /// </summary>
    private void ChooseStartItem() => _startItem = _selectedItem.Exists() ? _selectedItem.BaseData
        : Managers.UnlocksManager.GetFeatureItem<StickerItem>(InvType.LineArt)
            ?? (_data is { Default.Length: > 0 } ? Managers.Inventory.GetItem<StickerItem>(InvType.LineArt, _data.Default) : null)
            ?? _items.FirstOrDefault();

    private void Slide(string tag, float way, float seconds, EaseType ease, float coverAlpha, Action? end)
    {
        _drawerAnim?.ForceEnd();
        // The move below is relative, so its start is set outright: showing runs from -1000 to 0,
        // hiding from 0 to -1000. The drawer then ends in the right place wherever it stood
        // before.
        DrawerContainer.UseBox().Place = new(0, way > 0 ? -Depth : 0);
        _drawerAnim = Tween.CreateSet(tag, end);
        _drawerAnim.AddTrack(0).AddUIMoveBy(DrawerContainer, new(0, way), seconds, ease);
        _drawerAnim.AddTrack(1).AddUIFadeTo(Cover, coverAlpha, 0.4f, EaseType.Linear);
        _drawerAnim.Play();
    }
}
