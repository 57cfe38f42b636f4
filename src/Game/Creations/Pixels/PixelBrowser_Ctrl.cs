/*
 * Fills a scrolling row with the unlocked pixel pages, set by set, and opens the colouring table
 * with the one chosen. The start page has to be given before initialisation, which builds the row;
 * entering then settles the row on it. After that, the page items report selection and focus here,
 * and those two fields decide whether a tap only selects a page or opens it.
 */
namespace Pelmora.Creations.Pixels;

/// <summary>
/// A row of the pages that the child has. The first tap brings one near, the second begins a new piece with it.
/// </summary>
public sealed class PixelBrowser_Ctrl : DialogController
{
    private const float PageDistance = 720;

    /// <summary>
    /// Read only while the row is built, so a later change does not move it.
    /// </summary>
    private string _startPageId = "";
    private PixelPage_ScrollMod? _selectedPage;
    private PixelPage_ScrollMod? _focusedPage;

    public required InfiniteGroupScroll PagesScroll { get; set; }

    /// <summary>The id of the item that the child means.</summary>
    public string FocusPage => (_selectedPage ?? _focusedPage)?.ScrollId ?? PagesScroll.CenterItemId;

    public void SetStarters(string pageId) => _startPageId = pageId;

    public void SelectPage(PixelPage_ScrollMod page)
    {
        // Either match is enough: a page that already has the focus opens on its first tap. Pages
        // are compared by ScrollId, not by object.
        if (page.ScrollId == _selectedPage?.ScrollId || page.ScrollId == _focusedPage?.ScrollId)
            ShowPageOptions(page);
        _selectedPage = page;
    }

    public void ShowPageOptions(PixelPage_ScrollMod page) => ColorPage(page.PixelPage, continueSaved: false);
    public void UnselectSelectedPage() => _selectedPage = null;
    public void FocusOnPage(PixelPage_ScrollMod page) => _focusedPage = page;
    public void UnfocusPage() => _focusedPage = null;

    /// <param name="continueSaved">makes no difference: saved pieces are opened from the gallery</param>
    public static void ColorPage(PixelPage page, bool continueSaved)
    {
        Managers.SoundManager.PlaySound("General_Button_Press");
        Log.Message("Go To coloring page...");
        Managers.LocationManager.GoTo("PixelColoring", success =>
        {
            // The page can only be handed over once the table is the current location; if the move
            // fails, nothing is set.
            if (success)
                Managers.LocationManager.GetCurrentLocation<PixelColoringLocation>()?.SetPixelData(page);
        });
    }

    protected override void OnInitialize()
    {
        Managers.AssetManager.Refresh();
        var (data, unlocks) = (Managers.AssetManager.PixelPagesData ?? new(), Managers.UnlocksManager);
        var (pages, groups) = (new List<PageScrollData>(), new List<InventoryGroupData>());
        foreach (var set in data.PageSets)
        {
            var unlocked = set.Pages.FindAll(page => unlocks.IsUnlocked(InvType.PixelArt, page.Id));
            pages.AddRange(unlocked.Select(page =>
                new PageScrollData("Pixel", page.Id,
                    ColoringType.Pixel) { New = unlocks.IsNewContent(InvType.PixelArt, page.Id) }));
            if (unlocked.Count > 0)
                groups.Add(new() { Id = set.Name, Name = set.Name });
        }

        if (pages.Count == 0)
            return;
        // An id that is missing or still locked finds nothing, so the next choice gets its turn:
        // the asked page, the featured one, the default, then the first unlocked.
        var start = Find(_startPageId) ?? Find(unlocks.GetFeatureItem<BaseInventoryData>(InvType.PixelArt)?.Id)
            ?? Find(data.Default) ?? pages[0];
        PagesScroll.HorzSpacing = PageDistance;
        PagesScroll.SetGroupedItems(pages, groups, this, InvType.Page, "PixelPage_Module", start);

        // If a page is in two sets, the later entry wins.
        PageScrollData? Find(string? id) => pages.FindLast(page => page.PageId == id);
    }

    protected override void OnEnter()
    {
        if (PagesScroll.Initialized)
            PagesScroll.SettleOnStartItem(1000, 2.5f);
        Entered();
    }
}
