namespace Pelmora.Coloring.Library;

/// <summary>
/// A row of books, and below it the pages of all of them. The first tap on a page brings it near, the second opens it. A page
/// that the child has coloured asks first what to do with the colouring.
/// </summary>
public sealed class BookBrowser_Ctrl : DialogController
{
    private const float PageDistance = 720;
    private const float BookDistance = 500;

    private BaseInventoryData[] _books = [];
    private List<PageScrollData> _pages = [];
    private List<InventoryGroupData> _groups = [];
    private BaseInventoryData? _startBook;
    private PageScrollData? _startPage;
    private string _startPageId = "";

    /// <summary>The pages are on their way to it, past those of other books.</summary>
    private string? _tappedBook;

    public required InfiniteGroupScroll PagesScroll { get; set; }
    public InfiniteScroll? BooksScroll { get; set; }

    /// <summary>The kinds of books that are listed.</summary>
    public IReadOnlyList<ColoringType> ColoringTypes { get; set; } =
    [ColoringType.Coloring, ColoringType.CYOP, ColoringType.Tracing];

    /// <summary>Where pages open, and as what.</summary>
    [NamesLocation] public string GoToLocation { get; set; } = "Coloring";
    public ColoringType DefaultColoringType { get; set; } = ColoringType.Coloring;

    /// <summary>A library that begins with this book goes to its last page.</summary>
    [NamesEntry<ColoringBooksData>(nameof(ColoringBooksData.Books))] public string DefaultBook { get; set; } = "Camping";

    public bool FromWorld { get; set; }
    public string WorldCanvasId { get; set; } = "";

    // The page that was tapped last, and the one in the middle.
    internal ColoringPage_ScrollMod? SelectedPage { get; set; }
    public ColoringPage_ScrollMod? FocusedPage { get; internal set; }

    /// <summary>The page to begin with. Its book follows from it.</summary>
    public void SetStarters(string bookId, string pageId) => _startPageId = pageId;

    public void SelectBook(ColoringBook book)
    {
        if (book.Pages.Count == 0)
            return;
        _tappedBook = book.Id;
        PagesScroll.JumpToLastInGroup(book.Id);
    }

    public void SelectPage(ColoringPage_ScrollMod page)
    {
        if (page.ScrollId == SelectedPage?.ScrollId || page.ScrollId == FocusedPage?.ScrollId)
            ShowPageOptions(page.ColorPage);
        SelectedPage = page;
    }

    public void FocusOnPage(ColoringPage_ScrollMod page) => FocusedPage = page;

    /// <summary>Opens a page.</summary>
    /// <param name="continueSaved">Without it the page is blank, and what was coloured on it is replaced.</param>
    public void ColorPage(ColoringPage page, bool continueSaved)
    {
        Log.Message("Go To coloring page...");
        // A colouring whose thumbnail was lost is not listed, and must not be lost as well.
        continueSaved |= !page.HasSave && ColoringSerialization.FindColoringSaveFile(page.Id) != null;
        Managers.LocationManager.GoTo(GoToLocation, success =>
        {
            if (!success || Managers.LocationManager.GetCurrentLocation<ColoringLocation>() is not { } table)
                return;
            table.FromWorld = FromWorld;
            table.SetColoringLines(page, DefaultColoringType);
            table.SetColoringSavePageId(page.Id, continueSaved);
            table.SetColoringPageId(page.Id);
            if (FromWorld && WorldCanvasId.Length > 0)
                Managers.ArtOrganizer.SetWorldCanvasInfo(WorldCanvasId, page.Id);
        }, destinationDetails: DefaultColoringType.ToString());
    }

    /// <summary>Makes the chosen page blank again.</summary>
    public void DeleteColoredPage(ColoringPage page)
    {
        if (SelectedPage is not { } selected || selected.ColorPage.Id != page.Id)
            return;
        Managers.ArtOrganizer.RemoveFromArtWorkSaveHistory(page.Id, ColoringType.Coloring, removeFromDisk: true);
        selected.ResetData();
    }

    protected override void OnInitialize()
    {
        LoadPagesData();
        if (_startBook != null && _startPage != null)
            Log.Message($"Start Book: {_startBook.Id} - StartPage: {_startPage.Id}");
        FillBooks(_startBook);
        if (_pages.Count == 0)
            return;
        PagesScroll.HorzSpacing = PageDistance;
        PagesScroll.SetGroupedItems(_pages, _groups, this, InvType.Page, "ColoringPage_Module", _startPage);
        Listen(SignalType.DeleteColoringPage, HandleDelete);
        if (DefaultBook.Length > 0 && DefaultBook == _startBook?.Id)
            BooksScroll?.SelectModule(BooksScroll.FindActiveModuleWithId(DefaultBook), allowSlide: true);
    }

    protected override void OnEnter()
    {
        PagesScroll.SettleOnStartItem(1000, 2.5f);
        Entered();
    }

    /// <summary>The shelf follows the pages: what stands in its light is the book of the page below.</summary>
    protected override void Update()
    {
        if (PagesScroll.IsResting || FocusedPage?.BookId == _tappedBook)
            _tappedBook = null;
        if (_tappedBook != null || BooksScroll is not { IsResting: true, ScrollingIsEnabled: true } books
            || FocusedPage is not { } page || page.BookId == books.CenterItemId)
            return;
        var book = books.GetDataItemById(page.BookId);
        books.SetSelected(book);
        books.JumpToItem(book);
    }

    private static bool IsUserGeneratedBook(string id) => id is "1" or "Tracings";

    /// <summary>A page that was only lent for a season stays with the child who has coloured it.</summary>
    private static bool IsUnlocked(string page) =>
        Managers.UnlocksManager.IsUnlocked(InvType.Page, page) || Managers.UnlocksManager.IsUnlocked(InvType.GlowArt, page)
        || ColoringSerialization.FindColoringSaveFile(page) != null;

    private static bool IsNew(string page) =>
        Managers.UnlocksManager.IsNewContent(InvType.Page, page) || Managers.UnlocksManager.IsNewContent(InvType.GlowArt, page);

    private static BaseInventoryData[] VerifyBookList(IEnumerable<BaseInventoryData> books) =>
        [.. books.Where(entry => Managers.ArtOrganizer.GetBook(entry.Id) is { Pages.Count: > 0 })];

    private void LoadPagesData()
    {
        (_pages, _groups) = ([], []);
        var art = Managers.ArtOrganizer;
        var books = VerifyBookList(art.GetBookIdsInOrder());
        foreach (var (sort, entry) in books.Index())
        {
            var book = art.GetBook(entry.Id)!;
            if (!ColoringTypes.Contains(book.Type))
                continue;
            var pages = book.Pages.Where(page => IsUserGeneratedBook(book.Id) || IsUnlocked(page))
                .Select(page => new PageScrollData(book.Id, page, book.Type) { New = IsNew(page) })
                .ToArray();
            if (pages.Length == 0)
                continue;
            _pages.AddRange(pages);
            _groups.Add(new() { Id = book.Id, Name = book.Name, Sort = sort });
        }

        _books = Array.FindAll(books, entry => _groups.Exists(group => group.Id == entry.Id));
        _startPage = FindStartPage();
        _startBook = Array.Find(_books, book => book.Id == _startPage?.BookId);
    }

    private void FillBooks(BaseInventoryData? middle)
    {
        if (BooksScroll is not { } books || _books.Length == 0)
            return;
        books.HorzSpacing = BookDistance;
        if (books.Width > _books.Length)
            books.Width = _books.Length == 6 && Managers.Game.ScreenType != ScreenAspectType.Tablet ? 8 : _books.Length;
        books.SetItems(_books, this, InvType.Book, "ColoringBook_Module", middle);
        books.SetSelected(middle);
    }

    private PageScrollData? FindStartPage()
    {
        var defaultPage = Managers.DataHub.GetData<ColoringPagesData>()?.Default ?? "";
        // Those of the other library are among them.
        var featured = new[] { InvType.Page, InvType.GlowArt }
            .SelectMany(Managers.UnlocksManager.GetFeatureItems<BaseInventoryData>)
            .Select(item => Find(item?.Id)).OfType<PageScrollData>().ToArray();
        return Find(_startPageId) ?? Array.Find(featured, entry => entry.PageId == defaultPage) ?? featured.FirstOrDefault()
            ?? Find(defaultPage) ?? _pages.FirstOrDefault();
    }

    private PageScrollData? Find(string? page) =>
        string.IsNullOrEmpty(page) ? null : _pages.FindLast(entry => entry.PageId == page);

    private void ShowPageOptions(ColoringPage page)
    {
        // Between two blank pictures there is nothing to choose.
        if (page.HasSave && !ColoringSerialization.IsBlank(page.Id))
            Managers.DialogManager.ShowAsync<ColoringPagePreview_Ctrl>("ColoringPagePreviewDialog", "Standard",
                preview => preview.SetUp(this, page));
        else
            ColorPage(page, continueSaved: false);
    }

    private void HandleDelete(string pageId, ColoringType type)
    {
        Log.Message($"[TEST] Delete Page: {pageId} of type {type}");
        if (Find(pageId) is not { } entry)
        {
            Log.Warning($"WARNING: Attempting to delete a page that does not exist: {pageId}", isRoutine: true);
            return;
        }

        PagesScroll.DeleteModule(entry, _ =>
        {
            _pages.Remove(entry);
            Managers.ArtOrganizer.RemoveFromArtWorkSaveHistory(entry.PageId, entry.Type, removeFromDisk: true);
            if (_pages.Exists(page => page.BookId == entry.BookId))
                return;
            // A book goes with its last page.
            _books = Array.FindAll(_books, book => book.Id != entry.BookId);
            FillBooks(Array.Find(_books, book => book.Id == FocusedPage?.BookId));
        });
    }
}
