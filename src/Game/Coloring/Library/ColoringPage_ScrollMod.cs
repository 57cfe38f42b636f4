using Pelmora.Engine.Texts;
using Pelmora.Presentation.Carousels;

namespace Pelmora.Coloring.Library;

/// <summary>A page in the library, as the child has left it.</summary>
public sealed class ColoringPage_ScrollMod : InfiniteScrollModule
{
    private static readonly Vector2 DividerPlace = new(480, 0);

    private readonly PageThumbnail _thumbnail;
    private PageScrollData? _data;

    public ColoringPage_ScrollMod() => _thumbnail = new(this);

    /// <summary>For developers.</summary>
    public Text? PageName { get; set; }
    public required Image PageThumb { get; set; }
    public required Node LoadSpinner { get; set; }
    public required Node NewBadge { get; set; }
    public required Node PageContainer { get; set; }

    /// <summary>Show while the page is in the middle, where one tap opens it.</summary>
    public IReadOnlyList<Node> FocusMarks { get; set; } = [];

    /// <summary>Only on pages that the child has made.</summary>
    public required Node DeleteBtn { get; set; }
    public ColoringPage ColorPage { get; private set; } = new();

    private BookBrowser_Ctrl? Browser => Parent as BookBrowser_Ctrl;

    public override void SetData(BaseInventoryData data)
    {
        base.SetData(data);
        _data = data as PageScrollData;
        if (_data == null)
        {
            LoadSpinner.IsSwitchedOn = false;
            return;
        }

        if (Managers.ArtOrganizer.GetPage(_data.PageId) is not { } page)
        {
            ColorPage = new() { OriginType = ColoringType.Coloring };
            PageName?.Content = "Missing Page.";
            _thumbnail.Load(ColorPage, ShowThumb);
            return;
        }

        ColorPage = page;
        PageName?.Content = $"Page: {_data.Id} - {page.Name}";
        DeleteBtn.IsSwitchedOn = _data.Type is ColoringType.Tracing or ColoringType.CYOP;
        NewBadge.IsSwitchedOn = _data.New;
        if (page is { HasSave: true, SaveThumb: { } saved })
            ShowThumb(saved);
        else
            _thumbnail.Load(page, ShowThumb);
    }

    /// <summary>Shows the page as it is now.</summary>
    public void ResetData()
    {
        if (_data != null)
            SetData(_data);
    }

    public override void SetDivider(bool active, bool top)
    {
        base.SetDivider(active, top);
        if (!active || Divider == null)
            return;
        PageContainer.Box?.Place = default;
        Divider.Box?.Place = DividerPlace;
    }

    public override void Select()
    {
        Log.Message("Page Selected");
        IsSelected = true;
        PageName?.Color = new(0, 1, 0);
        NewBadge.IsSwitchedOn = false;
        if (_data != null)
        {
            _data.New = false;
            Managers.UnlocksManager.UseUnlockable(InvType.Page, _data.PageId);
        }

        Browser?.SelectPage(this);
    }

    public override void Unselect()
    {
        if (!IsSelected)
            return;
        PageName?.Color = Color.White;
        IsSelected = false;
        Browser?.SelectedPage = null;
    }

    public override void MarkSelected() { }

    public override void Focus()
    {
        MarkFocused(true);
        if (IsSelected || Browser is not { } browser)
            return;
        Log.Message($"Focused on: {ColorPage.Name}");
        browser.FocusOnPage(this);
        PageName?.Color = new(1, 0, 0);
    }

    public override void Unfocus()
    {
        MarkFocused(false);
        PageName?.Color = Color.White;
        Browser?.FocusedPage = null;
        Unselect();
    }

    public void SelectDelete()
    {
        if (_data is { } data)
            DeletePageConfirm_Ctrl.Ask(data.PageId, PageThumb.Picture, data.Type);
    }

    protected override void Initialize() => LoadSpinner.IsSwitchedOn = true;
    protected override void OnDestroyed() => _thumbnail.GiveBack();

    private void MarkFocused(bool isFocused)
    {
        foreach (var mark in FocusMarks)
            mark.IsSwitchedOn = isFocused;
    }

    private void ShowThumb(Picture picture)
    {
        PageThumb.Picture = picture;
        LoadSpinner.IsSwitchedOn = false;
    }
}
