using Pelmora.Activities;

namespace Pelmora.Coloring.Library;

/// <summary>
/// The colouring library. It opens at the page that the child was at last. A library of other pages derives from it, and shows a
/// dialog of its own in <see cref="Enter"/>.
/// </summary>
public class BookBrowserLocation : ActivityLocation
{
    [NamesDialog] private const string BrowserDialog = "BookBrowserDialog";

    /// <summary>What the library opens at when nobody asks for a page.</summary>
    [NamesEntry<ColoringPagesData>(nameof(ColoringPagesData.Pages))] public string DefaultPage { get; set; } = "Camping_Tree";
    [NamesEntry<ColoringBooksData>(nameof(ColoringBooksData.Books))] public string DefaultBook { get; set; } = "MothersDay";

    /// <summary>The chosen page is to hang on a canvas in the world.</summary>
    public bool FromWorld { get; set; }
    public string CanvasId { get; set; } = "";

    public override IReadOnlyList<string> SoundBundles => [DrawingContent.Sounds];
    protected override IReadOnlyList<InvType> ItemKinds => DrawingContent.Kinds;

    protected override void Enter() => ShowLibrary<BookBrowser_Ctrl>(BrowserDialog, SetUp);

    /// <summary>Shows the dialog of the library, or else says that it is sorry, and has entered then.</summary>
    protected void ShowLibrary<T>(string dialog, Action<T> setUp) where T : DialogController =>
        ShowDialog(dialog, setUp, success =>
        {
            Entered();
            if (!success)
                LibraryMessage.ShowFailure("Coloring Book");
        });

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
        Managers.AssetManager.Refresh();
        yield return Step.Through(Managers.ArtOrganizer.LoadBookCovers());
        yield return Step.Through(LoadContent());
    }

    private void SetUp(BookBrowser_Ctrl browser)
    {
        (browser.FromWorld, browser.WorldCanvasId) = (FromWorld, CanvasId);
        var (page, book) = ("", "");
        foreach (var store in new[] { LocationStateInfo, Managers.LocationManager.GetCurrentLocationStateSave() })
        {
            if (StartPage.TakeAsked(store) is { Length: > 0 } asked)
                page = asked;
            if (page.Length == 0)
                (page, book) = (StartPage.LastPage(store), StartPage.LastBook(store));
            if (page.Length > 0 && book.Length > 0)
                break;
        }

        (page, book) = StartPage.Or(page, book, DefaultPage, DefaultBook);
        browser.SetStarters(book, page);
    }
}
