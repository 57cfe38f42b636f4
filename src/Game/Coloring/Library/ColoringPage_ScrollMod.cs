using Pelmora.Engine.Texts;

namespace Pelmora.Coloring.Library;

/// <summary>A page in the library, as the child has left it.</summary>
public sealed class ColoringPage_ScrollMod : LibraryPage
{
    private readonly PageThumbnail _thumbnail;
    private PageScrollData? _data;

    public ColoringPage_ScrollMod() => _thumbnail = new(this);

    /// <summary>For developers.</summary>
    public Text? PageName { get; set; }

    /// <summary>Only on pages that the child has made.</summary>
    public required Node DeleteBtn { get; set; }
    public ColoringPage ColorPage { get; private set; } = new();

    public string ScrollId => _data?.Id ?? "";
    public string PageId => _data?.PageId ?? "";
    public string BookId => _data?.BookId ?? "";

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
            LoadSpinner.IsSwitchedOn = false;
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
            Managers.UnlocksManager.UseUnlockable(InvType.GlowArt, _data.PageId);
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

    public override void Focus()
    {
        base.Focus();
        if (IsSelected || Browser is not { } browser)
            return;
        Log.Message($"Focused on: {ColorPage.Name}");
        browser.FocusOnPage(this);
        PageName?.Color = new(1, 0, 0);
    }

    public override void Unfocus()
    {
        base.Unfocus();
        PageName?.Color = Color.White;
        Browser?.FocusedPage = null;
        Unselect();
    }

    public void SelectDelete()
    {
        if (_data is { } data)
            DeletePageConfirm_Ctrl.Ask(data.PageId, PageThumb.Picture, data.Type);
    }

    protected override void OnDestroyed() => UnloadPageAssets();

    private void UnloadPageAssets() => _thumbnail.GiveBack();

    private void ShowThumb(Picture picture)
    {
        PageThumb.Picture = picture;
        LoadSpinner.IsSwitchedOn = false;
    }
}
