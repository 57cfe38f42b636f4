using Pelmora.Activities;

namespace Pelmora.Coloring.Library;

/// <summary>The dark side of the library: drawings with glowing paint, and below them pages to colour with it.</summary>
public sealed class GlowBrowserLocation : ActivityLocation, IDrawingStarter, ICanvasLibrary
{
    [NamesDialog] private const string OptionsDialog = "FreeDrawGlowOptionsDialog";
    [NamesDialog] private const string BrowserDialog = "GlowBrowserDialog";

    /// <summary>What the library opens at when nobody asks for a page.</summary>
    [NamesEntry<ColoringPagesData>(nameof(ColoringPagesData.Pages))]
    public string DefaultPage { get; set; } = "Glow_Camping_Firefly";
    [NamesEntry<ColoringBooksData>(nameof(ColoringBooksData.Books))] public string DefaultBook { get; set; } = "Glow";

    /// <summary>The drawing is to hang on a canvas in the world.</summary>
    public bool FromWorld { get; set; }
    public string CanvasId { get; set; } = "";

    public override IReadOnlyList<string> SoundBundles => [DrawingContent.Sounds];
    protected override string Map => "ColoringMap";
    protected override IReadOnlyList<InvType> ItemKinds => DrawingContent.Kinds;

    /// <summary>Asks for a page for the next time that the library opens.</summary>
    public void SetStartPage(string page, string book)
    {
        LocationStateInfo.SetString(SaveFile.Destination, "SelectedPage", page);
        LocationStateInfo.SetString(SaveFile.Destination, "SelectedBook", book);
    }

    public void StartFreeDraw(bool newPage, string id)
    {
        Managers.DialogManager.Remove(OptionsDialog);
        DrawingStart.Go("GlowColoring", ColoringType.FreeDrawGlow, newPage, id, FromWorld ? CanvasId : null);
    }

    protected override void Enter() => ShowDialog(OptionsDialog, _ =>
        ShowDialog<BookBrowser_Ctrl>(BrowserDialog, SetUpBookBrowser, success =>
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
        Managers.ArtOrganizer.UnloadBookCovers();
        base.Terminate();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        Managers.NotificationManager.ScheduleArtActivityReminderNotification();
        yield return Step.Through(Managers.ArtOrganizer.LoadBookCovers());
        yield return Step.Through(LoadContent());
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
