/*
 * Keeps the browser and page given to SetUp and hands the child's choice back to that browser,
 * which does the colouring or deleting. Until SetUp has run, a choice only closes the dialog. The
 * choices that would lose a picture go through Ask, which passes the action on to a confirmation
 * dialog.
 */
namespace Pelmora.Coloring.Library;

/// <summary>Asks whether to go on with a coloured page, to begin anew, or to make it blank again.</summary>
public sealed class ColoringPagePreview_Ctrl : CoveringDialog
{
    private readonly PageThumbnail _thumbnail;
    private BookBrowser_Ctrl? _browser;
    private ColoringPage? _page;

    public ColoringPagePreview_Ctrl() => _thumbnail = new(this);

    public required Image SaveThumb { get; set; }
    public required Image NewThumb { get; set; }
    public required Node OptionsContainer { get; set; }

    protected override Node Panel => OptionsContainer;

    public void SetUp(BookBrowser_Ctrl browser, ColoringPage page)
    {
        (_browser, _page) = (browser, page);
        SaveThumb.Picture = page.SaveThumb;
        _thumbnail.Load(page, picture => NewThumb.Picture = picture);
    }

    public void SelectSaved() => Open(continueSaved: true);
    public void SelectNew() => Open(continueSaved: false);

    // Both ask first, since what the child has coloured is lost.
    public void AskToBeginAnew() => Ask(SelectNew);
    public void AskToDelete() => Ask(DeleteColoredPage);

    public void DeleteColoredPage()
    {
        if (_page != null)
            _browser?.DeleteColoredPage(_page);
        Cancel();
    }

    protected override void OnExit()
    {
        base.OnExit();
        SlideDown(Panel, SlideWay, 0.25f, ease: EaseType.EaseInQuad);
        // The fade outlasts the slide, 0.4 seconds against 0.25, so Exited waits until the panel
        // has gone down.
        FadeContents(Background, 0, 0.4f, Exited);
    }

    protected override void OnTerminate() => _thumbnail.GiveBack();

    private void Ask(Action confirmed)
    {
        if (IsEntered)
            DeletePageConfirm_Ctrl.Ask(SaveThumb.Picture, confirmed);
    }

    private void Open(bool continueSaved) => Managers.DialogManager.Remove(Name, _ =>
    {
        // Runs only after the removal of this dialog, and the browser may have gone by then, so it
        // is checked here.
        if (_page != null && _browser.Exists())
            _browser.ColorPage(_page, continueSaved);
    });
}
