namespace Pelmora.Coloring.Library;

/// <summary>The dark side of the library: drawings with glowing paint, and below them pages to colour with it.</summary>
public sealed class GlowBrowserLocation : LocationController, IDrawingStarter
{
    /// <summary>What the library opens at when nobody asks for a page.</summary>
    [NamesEntry<ColoringPagesData>(nameof(ColoringPagesData.Pages))]
    public string DefaultPage { get; set; } = "Glow_Camping_Firefly";
    [NamesEntry<ColoringBooksData>(nameof(ColoringBooksData.Books))] public string DefaultBook { get; set; } = "Glow";

    /// <summary>The drawing is to hang on a canvas in the world.</summary>
    public bool FromWorld { get; set; }
    public string CanvasId { get; set; } = "";

    public override bool ShowBars => false;
    public override IReadOnlyList<string> SoundBundles => [DrawingContent.Sounds];

    public override string Parent => "World";

    /// <summary>Asks for a page for the next time that the library opens.</summary>
    public void SetStartPage(string page, string book)
    {
        LocationStateInfo.SetString(SaveFile.Destination, "SelectedPage", page);
        LocationStateInfo.SetString(SaveFile.Destination, "SelectedBook", book);
    }

    public void StartFreeDraw(bool newPage, string id)
    {
        Managers.DialogManager.Remove("FreeDrawGlowOptionsDialog");
        DrawingStart.Go("GlowColoring", ColoringType.FreeDrawGlow, newPage, id, FromWorld ? CanvasId : null);
    }

    protected override void Enter() => Managers.DialogManager.ShowAsync("FreeDrawGlowOptionsDialog", "Standard", _ =>
        Managers.DialogManager.ShowAsync<BookBrowser_Ctrl>("GlowBrowserDialog", "Standard", SetUpBookBrowser, success =>
        {
            Entered();
            if (!success)
                LibraryMessage.ShowFailure("Coloring Book");
        }));

    protected override void Exit(bool back)
    {
        Managers.DialogManager.Remove("ColoringPagePreviewDialog");
        Exited();
    }

    public override void Terminate()
    {
        Managers.DialogManager.Remove("GlowBrowserDialog");
        Managers.DialogManager.Remove("FreeDrawGlowOptionsDialog");
        Managers.ArtOrganizer.UnloadBookCovers();
        DrawingContent.Unload();
        base.Terminate();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.Through(Managers.ArtOrganizer.LoadBookCovers());
        yield return Step.Through(DrawingContent.Load(this));
    }

    private void SetUpBookBrowser(BookBrowser_Ctrl library)
    {
        (library.FromWorld, library.WorldCanvasId) = (FromWorld, CanvasId);
        var own = StartPage.TakeAsked(Managers.LocationManager.GetCurrentLocationStateSave());
        var received = StartPage.TakeAsked(LocationStateInfo);
        var asked = own.Length > 0 ? own : received.Length > 0 ? received : StartPage.LastPage(LocationStateInfo);
        var (page, book) = StartPage.Or(asked, StartPage.LastBook(LocationStateInfo), DefaultPage, DefaultBook);
        library.SetStarters(book, page);
    }
}
