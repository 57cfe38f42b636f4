/*
 * Each menu choice is logged first; drawing then opens a further dialog, while making a page and
 * the library ask the location manager for another location. No state is kept between choices.
 */
namespace Pelmora.Coloring.Hub;

/// <summary>A plain menu of the colouring activities.</summary>
public sealed class ColoringMapDialog_Ctrl : SlidingDialog
{
    public void SelectColorActivity()
    {
        Log.Message("Selected Coloring Activity");
        Managers.DialogManager.ShowAsync("FreeDrawOptionsDialog", "Standard");
    }

    public void SelectCreateAPage()
    {
        Log.Message("Selected Create a Page");
        Managers.LocationManager.GoTo("CreateAPage");
    }

    public void SelectLibrary()
    {
        Log.Message("Selected Coloring Book Library");
        Managers.LocationManager.GoTo("BookBrowser");
    }

    public void SelectGallery() => Log.Message("Selected Gallery");
}
