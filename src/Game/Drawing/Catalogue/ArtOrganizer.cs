using System.Diagnostics.CodeAnalysis;
using System.Text;

namespace Pelmora.Drawing.Catalogue;

/// <summary>
/// Knows the colouring books and their pages, those that the child has made among them, and all drawings that are saved. It is
/// put together from the released content and the files on the disk, and keeps nothing itself.
/// </summary>
public sealed partial class ArtOrganizer : ManagerBase
{
    /// <summary>Marks the books that take in sprayed words.</summary>
    public const string SprayedTag = "SpellAndSpray";

    /// <summary>Marks the books that take in pictures that a child has traced.</summary>
    private const string TracingTag = "TracingPage";

    /// <summary>Marks the books that take in pages made from photos.</summary>
    private const string CreatedTag = "CreateAPage";

    // The order of the data, in which books and pages are shown, must last when one of them goes.
    private readonly OrderedDictionary<string, ColoringBook> _books = [];
    private readonly OrderedDictionary<string, ColoringPage> _pages = [];
    private readonly OrderedDictionary<string, PixelPage> _pixelPages = [];
    private List<string> _featuredPages = [];

    public IReadOnlyDictionary<string, ColoringBook> Books => _books;
    public IReadOnlyDictionary<string, ColoringPage> Pages => _pages;
    public IReadOnlyDictionary<string, PixelPage> PixelPages => _pixelPages;

    /// <summary>The ids of the books, as they stand in the library.</summary>
    public IReadOnlyList<string> BookOrder => _books.Keys;

    /// <summary>The pages that have come out last, the latest first.</summary>
    public IReadOnlyList<string> NewReleases { get; private set; } = [];

    /// <summary>The pages that the child has coloured, the latest first.</summary>
    public IReadOnlyList<string> RecentPages { get; private set; } = [];

    public override IEnumerator<Step> RunInitialization()
    {
        Initialize();
        InitState = InitState.Initialized;
        yield return Step.NextFrame;
    }

    public override IEnumerator<Step> Reset(Action<string>? finished = null) => RunInitialization();

    /// <summary>Takes in what has come out or was earned since.</summary>
    public void Refresh() => Initialize();

    public ColoringBook? GetBook(string id) => _books.GetValueOrDefault(id);
    public ColoringPage? GetPage(string id) => _pages.GetValueOrDefault(id);
    public PixelPage? GetPixelPage(string id) => _pixelPages.GetValueOrDefault(id);
    public List<PixelPage> GetPixelPages() => [.. _pixelPages.Values];
    public IReadOnlyList<string> GetCurrentFeatures() => _featuredPages;
    public BaseInventoryData[] GetBookIdsInOrder() => [.. BookOrder.Select(id => new BaseInventoryData { Id = id })];

    /// <summary>The first book that holds a page; empty when none does.</summary>
    public string GetBookId(string pageId) => _books.Values.FirstOrDefault(book => book.Pages.Contains(pageId))?.Id ?? "";

    public IEnumerator<Step> LoadBookCovers()
    {
        var assets = Managers.AssetBundleHelperManager;
        yield return Step.AfterAll(
            [.. _books.Values.Select(book => Run(assets.LoadAssetAsyncFromMap<Texture>(book.AssetName, false, texture =>
            {
                if (texture == null)
                    Log.Error($"Coloring Book Cover not found: {book.AssetName}");
                else
                    book.Cover = Picture.Of(texture);
            })))]);
    }

    public void UnloadBookCovers()
    {
        foreach (var book in _books.Values.Where(book => book.Cover != null))
        {
            book.Cover = null;
            Managers.AssetBundleHelperManager.UnloadAssetFromMap<Texture>(book.AssetName);
        }
    }

    /// <summary>Puts a page that the child has just made first into all books with a tag.</summary>
    public void SaveUserColoringPage(string pageId, string name, string artPath, string thumbPath, ColoringType type)
    {
        var books = BooksWith(name);
        if (books.Count == 0)
            return;
        _pages[pageId] = new()
        {
            Id = pageId,
            Name = name,
            Thumb = thumbPath,
            Asset = artPath,
            Features = new HashSet<ColoringPageFeature> { ColoringPageFeature.Basic },
            UserGenerated = true,
            OriginType = type,
        };
        foreach (var book in books)
        {
            // A page that is made anew may have the id that it had before.
            book.Pages.Remove(pageId);
            book.Pages.Insert(0, pageId);
        }
    }

    /// <summary>Books and pages, for people who look for a fault.</summary>
    public override string ToString()
    {
        var text = new StringBuilder("----- ARTWORK ORGANIZER -----\nBook Content:\n");
        foreach (var page in _books.Values.SelectMany(book => book.Pages).Select(GetPage).OfType<ColoringPage>())
        {
            text.Append($"        Page: {page.Name} Released On: {page.Release}\n");
            if (page.HasSave)
                text.Append($"            Save Updated: {page.SaveDate}\n");
        }

        text.Append("\nNewest Page Releases:\n");
        foreach (var page in NewReleases.Select(GetPage).OfType<ColoringPage>())
            text.Append($"    Page: {page.Name} - Released On: {page.Release}\n");
        text.Append("\nMost Recently Updated Pages:\n");
        foreach (var page in RecentPages.Select(GetPage).OfType<ColoringPage>())
            text.Append($"    Page: {page.Name} - Updated On: {page.LastUpdate}\n");
        return text.ToString();
    }

    private void Initialize()
    {
        LoadBooks();
        LoadPages();
        LoadCraftables();
        LoadPixelPages();
        LoadUserPages(ColoringType.CYOP, CreatedTag);
        LoadUserPages(ColoringType.Tracing, TracingTag);
        LoadSprayedPages();
        RecentPages = [.. _pages.Values.Where(page => page.SaveDate > 0).OrderByDescending(page => page.LastUpdate)
            .Select(page => page.Id)];
        _freeDrawPages.Read(ColoringSerialization.GetFreeDrawFiles);
        _freeDrawGlowPages.Read(ColoringSerialization.GetFreeDrawGlowFiles);
    }

    private static bool Has([NotNullWhen(true)] DataFile? file, int? entries, string problem)
    {
        if (entries is not > 0)
            Log.Error(problem);
        return entries > 0;
    }

    private void LoadBooks()
    {
        // A library that is open still shows the covers that were loaded for it.
        var before = _books.Values.ToArray();
        _books.Clear();
        var data = Managers.AssetManager.ColoringBooksData;
        if (!Has(data, data?.Books.Count, "Could not find Books Data."))
            return;

        var isBritish = Managers.RemoteManager.IsUKLanguage;
        foreach (var book in data.Books.Where(book => book.Active))
        {
            var cover = isBritish && book.AlternateCover.Length > 0 ? book.AlternateCover : book.Cover;
            _books[book.Id] = new(book, cover) { Cover = Array.Find(before, old => old.AssetName == cover)?.Cover };
        }
    }

    private void LoadPages()
    {
        _pages.Clear();
        (NewReleases, _featuredPages) = ([], []);
        var data = Managers.AssetManager.ColoringPagesData;
        if (!Has(data, data?.Pages.Count, "Could not find Pages Data."))
            return;

        foreach (var entry in data.Pages)
        {
            AddPage(new(entry) { OriginType = ColoringType.Coloring });
            foreach (var book in entry.Tags.SelectMany(BooksWith).Where(book => !book.Pages.Contains(entry.Id)))
                book.Pages.Add(entry.Id);
        }

        NewReleases =
            [.. data.Pages.OrderByDescending(page => page.ReleaseDay).Take(data.NewReleaseMinBalance).Select(page => page.Id)];
        _featuredPages = [.. data.FeaturedPages];
    }

    private void LoadCraftables()
    {
        _craftableDrawingPages.Clear();
        var data = Managers.DataHub.GetData<CraftingData>();
        if (Has(data, data?.Craftables.Count, "Could not find CraftingData."))
            _craftableDrawingPages.Read(ColoringSerialization.GetCraftableDrawingPageFiles);
    }

    private void LoadPixelPages()
    {
        _pixelPages.Clear();
        _createdPixelPages.Clear();
        var data = Managers.AssetManager.PixelPagesData;
        if (!Has(data, data?.PageSets.Count, "Could not find PixelPages Data."))
            return;
        _createdPixelPages.Read(ColoringSerialization.GetPixelFiles);
        foreach (var page in data.PageSets.SelectMany(set => set.Pages))
            _pixelPages[page.Id] = new(page);
    }

    private void LoadUserPages(ColoringType type, string tag)
    {
        var pictures = new List<string>();
        ColoringSerialization.GetUserCreatedPageFiles(pictures, type);
        foreach (var picture in pictures)
            AddUserPage(picture, type, tag);
    }

    private void LoadSprayedPages()
    {
        _spellAndSprayPages.Read(ColoringSerialization.GetSpellAndSprayFiles);
        foreach (var art in _spellAndSprayPages)
            AddUserPage(ColoringSerialization.GetUserCreatedPagePath(art.PageId, ColoringType.SpellAndSpray),
                ColoringType.SpellAndSpray, SprayedTag);
    }

    private void AddUserPage(string picture, ColoringType type, string tag)
    {
        var id = Path.GetFileNameWithoutExtension(picture);
        AddPage(new()
        {
            Id = id,
            Asset = picture,
            Thumb = ColoringSerialization.GetUserCreatedPageThumbnailPath(id, type),
            UserGenerated = true,
            OriginType = type,
        });
        BooksWith(tag).ForEach(book => book.Pages.Add(id));
    }

    private void AddPage(ColoringPage page)
    {
        _pages[page.Id] = page;
        if (ColoringSerialization.FindColoringSaveFile(page.Id) is { } file)
            AddColoring(page, file, ColoringSerialization.FindColoringThumbnail(page.Id));
    }

    private void RemovePage(string id)
    {
        foreach (var book in _books.Values)
            book.Pages.Remove(id);
        _pages.Remove(id);
    }

    private List<ColoringBook> BooksWith(string tag) => [.. _books.Values.Where(book => book.PageTags.Contains(tag))];
}
