/*
 * Ties a card to its page and reports selection and focus to the BookBrowser_Ctrl that holds it;
 * under any other parent the reports are dropped.
 */
namespace Pelmora.Coloring.Library;

/// <summary>A page of a colouring book in the library.</summary>
public sealed class ColoringPage_ScrollMod : CataloguePageCard
{
    public ColoringPage ColorPage { get; private set; } = new();

    protected override CataloguePage Page => ColorPage;
    protected override IReadOnlyList<InvType> UnlockedAs => [InvType.Page, InvType.GlowArt];

    private BookBrowser_Ctrl? Browser => Parent as BookBrowser_Ctrl;

    protected override bool TakePage(string id)
    {
        var page = Managers.ArtOrganizer.GetPage(id);
        // An unknown id gets an empty page, so ColorPage is never null, and the false result tells
        // the base class that none was found.
        ColorPage = page ?? new() { OriginType = ColoringType.Coloring };
        return page != null;
    }

    protected override void TellSelected() => Browser?.SelectPage(this);
    protected override void TellUnselected() => Browser?.SelectedPage = null;
    protected override void TellFocused() => Browser?.FocusOnPage(this);
    protected override void TellUnfocused() => Browser?.FocusedPage = null;
}
