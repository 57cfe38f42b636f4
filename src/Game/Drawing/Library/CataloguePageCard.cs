/*
 * Fills a library card from its scroll data and passes the child's choices on to the library.
 * SetData comes first: it has the subclass find the page through TakePage, then shows either the
 * saved picture or one that the thumbnail loader hands to ShowThumb. Focus and selection are
 * separate states, and subclasses carry the news of both through the Tell methods. The card gives
 * its thumbnail back when it is destroyed.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Drawing.Library;

/// <summary>A page of the catalogue in a library, as the child has left it.</summary>
public abstract class CataloguePageCard : LibraryPage
{
    private readonly PageThumbnail _thumbnail;
    private PageScrollData? _data;

    protected CataloguePageCard() => _thumbnail = new(this);

    /// <summary>For developers.</summary>
    public Text? PageName { get; set; }

    /// <summary>Only on pages that the child has made.</summary>
    public required Node DeleteBtn { get; set; }

    /// <summary>
    /// Empty until SetData has brought a PageScrollData, and again after data of another kind.
    /// </summary>
    public string ScrollId => _data?.Id ?? "";
    public string PageId => _data?.PageId ?? "";
    public string BookId => _data?.BookId ?? "";

    protected abstract CataloguePage Page { get; }
    protected abstract IReadOnlyList<InvType> UnlockedAs { get; }

    public override void SetData(BaseInventoryData data)
    {
        base.SetData(data);
        _data = data as PageScrollData;
        if (_data == null)
        {
            LoadSpinner.IsSwitchedOn = false;
            return;
        }

        if (!TakePage(_data.PageId))
        {
            PageName?.Content = "Missing Page.";
            _thumbnail.Load(Page, ShowThumb);
            LoadSpinner.IsSwitchedOn = false;
            return;
        }

        PageName?.Content = $"Page: {_data.Id} - {Page.Name}";
        DeleteBtn.IsSwitchedOn = _data.Type is ColoringType.Tracing or ColoringType.CYOP;
        NewBadge.IsSwitchedOn = _data.New;
        // A saved picture is at hand and goes up at once; without one, the spinner stays until the
        // loader calls ShowThumb.
        if (Page is { HasSave: true, SaveThumb: { } saved })
            ShowThumb(saved);
        else
            _thumbnail.Load(Page, ShowThumb);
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
            // Cleared in the data too, or ResetData would bring the badge back.
            _data.New = false;
            foreach (var kind in UnlockedAs)
                Managers.UnlocksManager.UseUnlockable(kind, _data.PageId);
        }

        TellSelected();
    }

    public override void Unselect()
    {
        // Unfocus calls this for unselected cards as well, and the library must not hear of those.
        if (!IsSelected)
            return;
        PageName?.Color = Color.White;
        IsSelected = false;
        TellUnselected();
    }

    public override void Focus()
    {
        base.Focus();
        // A selected card keeps its green name, and its library is not told of the focus.
        if (IsSelected)
            return;
        Log.Message($"Focused on: {Page.Name}");
        TellFocused();
        PageName?.Color = new(1, 0, 0);
    }

    public override void Unfocus()
    {
        base.Unfocus();
        PageName?.Color = Color.White;
        TellUnfocused();
        // Losing focus also ends a selection, so the library hears of the unfocusing first and the
        // unselecting second.
        Unselect();
    }

    public void SelectDelete()
    {
        // Only asks; once the child agrees, the dialog sends DeleteColoringPage with this id and
        // type.
        if (_data is { } data)
            DeletePageConfirm_Ctrl.Ask(data.PageId, PageThumb.Picture, data.Type);
    }

    /// <summary>Makes it the <see cref="Page"/>; false when there is none of that id, and a stand-in takes its place.</summary>
    protected abstract bool TakePage(string id);

    // Each kind of page has a library of its own to tell.
    protected abstract void TellSelected();
    protected abstract void TellUnselected();
    protected abstract void TellFocused();
    protected abstract void TellUnfocused();

    protected override void OnDestroyed() => UnloadPageAssets();

    private void UnloadPageAssets() => _thumbnail.GiveBack();

    private void ShowThumb(Picture picture)
    {
        PageThumb.Picture = picture;
        LoadSpinner.IsSwitchedOn = false;
    }
}
