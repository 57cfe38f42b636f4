/*
 * On entering, puts up the options for free drawing and, from that dialog's callback, the library,
 * which SetUpBookBrowser points at a starting page and book. When the visit comes from the world,
 * CanvasId goes along both to a new drawing and to the library.
 */
namespace Pelmora.Coloring.Library;

/// <summary>The dark side of the library: drawings with glowing paint, and below them pages to colour with it.</summary>
public sealed class GlowBrowserLocation : BookBrowserLocation, IDrawingStarter, ICanvasLibrary
{
    [NamesDialog] private const string OptionsDialog = "FreeDrawGlowOptionsDialog";
    [NamesDialog] private const string BrowserDialog = "GlowBrowserDialog";

    public GlowBrowserLocation() => (DefaultPage, DefaultBook) = ("Glow_Camping_Firefly", "Glow");

    /// <summary>Asks for a page for the next time that the library opens.</summary>
    public void SetStartPage(string page, string book)
    {
        LocationStateInfo.Set(DestinationKey.SelectedPage, page);
        LocationStateInfo.Set(DestinationKey.SelectedBook, book);
    }

    public void StartFreeDraw(bool newPage, string id)
    {
        Managers.DialogManager.Remove(OptionsDialog);
        DrawingStart.Go("GlowColoring", ColoringType.FreeDrawGlow, newPage, id, FromWorld ? CanvasId : null);
    }

    protected override void Enter() =>
        ShowDialog(OptionsDialog, _ => ShowLibrary<BookBrowser_Ctrl>(BrowserDialog, SetUpBookBrowser));

    private void SetUpBookBrowser(BookBrowser_Ctrl library)
    {
        (library.FromWorld, library.WorldCanvasId) = (FromWorld, CanvasId);
        // A page asked for in this location's own state wins over one in LocationStateInfo, and
        // the last page counts only when both are empty. Both requests are taken before the
        // choice: with "A" here and "B" there, "A" is shown and "B" has been taken as well.
        var own = StartPage.TakeAsked(Managers.LocationManager.GetCurrentLocationStateSave());
        var received = StartPage.TakeAsked(LocationStateInfo);
        var asked = own.Length > 0 ? own : received.Length > 0 ? received : StartPage.LastPage(LocationStateInfo);
        var (page, book) = StartPage.Or(asked, StartPage.LastBook(LocationStateInfo), DefaultPage, DefaultBook);
        library.SetStarters(book, page);
    }
}
