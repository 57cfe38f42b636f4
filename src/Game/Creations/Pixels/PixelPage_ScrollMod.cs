/*
 * Shows one pixel page as a card and passes selection and focus on to the browser it lies in; with
 * another kind of parent, those calls do nothing.
 */
namespace Pelmora.Creations.Pixels;

/// <summary>A page of squares in the library.</summary>
public sealed class PixelPage_ScrollMod : CataloguePageCard
{
    public PixelPage PixelPage { get; private set; } = new();

    protected override CataloguePage Page => PixelPage;
    protected override IReadOnlyList<InvType> UnlockedAs => [InvType.PixelArt];

    private PixelBrowser_Ctrl? Browser => Parent as PixelBrowser_Ctrl;

    public override void Reset() { }

    protected override bool TakePage(string id)
    {
        var page = Managers.ArtOrganizer.GetPixelPage(id);
        // An unknown id still leaves an empty page here, so Page is never null, and the result
        // tells the caller.
        PixelPage = page ?? new() { OriginType = ColoringType.Pixel };
        return page != null;
    }

    protected override void TellSelected() => Browser?.SelectPage(this);
    protected override void TellUnselected() => Browser?.UnselectSelectedPage();
    protected override void TellFocused() => Browser?.FocusOnPage(this);
    protected override void TellUnfocused() => Browser?.UnfocusPage();
}
