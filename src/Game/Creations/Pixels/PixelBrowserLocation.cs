using Pelmora.Coloring.Library;

namespace Pelmora.Creations.Pixels;

/// <summary>The library of pages made of squares. It opens at the one that the child was at last.</summary>
public sealed class PixelBrowserLocation : BookBrowserLocation
{
    protected override void Enter() => ShowLibrary<PixelBrowser_Ctrl>("PixelBrowserDialog", SetUp);

    private void SetUp(PixelBrowser_Ctrl browser)
    {
        string[] wishes =
        [
            StartPage.TakeAsked(Managers.LocationManager.GetLocationStateSave(Name)),
            StartPage.TakeAsked(LocationStateInfo),
            StartPage.LastPage(LocationStateInfo),
        ];
        browser.SetStarters(StartPage.Or(Array.Find(wishes, page => page.Length > 0) ?? "", DefaultPage));
    }
}
